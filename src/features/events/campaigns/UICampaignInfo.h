// The front page of one campaign, whose key is its `displayType`. It fetches the record whenever it
// is shown and draws what its layout has room for: any widget may be missing. The pages of the boss
// and of the arenas derive from it; they have their own `Fetch`, `FindRecord` and `RefreshUI`.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "lobby/LobbyStories.h"
#include "lobby/commands/Destinations.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIViewFlow.h"

class Arrangement;
class BaseUITable;
class Button;
class HelpAndInfoSystem;
class Label;
class Localizer_Widget2D;
class Picture;
class RefreshButton;
class TutorialPage;
class UICampaignQuest;
class UICard;
class UIItem;
class UIPlayLogConsumeButton;
class UIRecoverPointButton;
class UIShopPanel_direct;
class UITaskGroupViewer;
class UITemplateCard;
struct BattleMapInformation;
struct CampaignInfo;
struct Ranking;
struct RankingKnight;

class UICampaignInfo : public UIViewFlow, public CampaignPage, public ScreenWithMusic {
 public:
  void Setup(std::string key) { displayType = std::move(key); }
  // Fetches the record and draws it. The page closes when there is none.
  void UpdateCampaign();
  // From the request until the page is drawn or has given up.
  bool IsRefreshing() const { return update_.IsRunning(); }
  bool PlayBGM() override;
  // Shows or hides what gives way to the quests.
  void SwitchActive(bool isShown);
  // Asks the server for that quest of the campaign, and lets the player prepare for it.
  void EnterPVE(int questID);

  // ---- Its buttons.
  void ClickBtnShop(int position);
  void ClickBtnGacha(int position);
  void ClickBtnTask();
  void ClickBtnTaskGroup();
  void ClickBtnExtraArea();
  void ClickActivityRankReward();
  void ClickCampaignRankReward_knight();

  void Close() override;
  void enabled() override;
  void AccountFetched() override {
    if (campaignInfo && !IsRefreshing()) RefreshUI();
  }
  void frame() override;

  // Null until it has been fetched.
  std::shared_ptr<CampaignInfo> campaignInfo;
  // The screen around it, where the campaign has quests. The two close together.
  Ref<UICampaignQuest> uICampaignQuest;

 protected:
  // Brings the account up to date. A failure is not shown yet: that is done under `FetchFailed`.
  virtual RoutineOf<Answer> Fetch();
  virtual std::string_view FetchFailed() const { return "2a_worldboss_GetWorldBossInfo_failed"; }
  virtual std::shared_ptr<CampaignInfo> FindRecord() const;
  // Draws `campaignInfo`.
  virtual void RefreshUI();
  // What happens between the drawing and the lifting of the cover.
  virtual Routine BeforeUncovering() { co_return; }
  virtual void SetupHelperAndInfo();
  // Every `autoUpdateTime` seconds.
  virtual void AutoUpdate() {}

  void SwitchFadeObject(bool isShown);
  bool IsCovered() const { return enterFadeObject && enterFadeObject->IsActive(); }
  bool IsEnterFadeOutOfDuration() const { return enterFadeActiveDuration >= enterFadeDuration; }

  std::shared_ptr<Ranking> myRanking;
  std::shared_ptr<RankingKnight> knightRanking;

  Ref<Label> title;
  // Carries a RankBlock.
  Ref<Object> rankInfo;
  Ref<HelpAndInfoSystem> helperAndInfo;
  // These three are for the derived pages.
  Ref<RefreshButton> refreshThings;
  Ref<UIPlayLogConsumeButton> uiRefreshBtn;
  Ref<Object> refreshFreeHint;
  // Off: it draws what the account has.
  bool queryWhenEnable = true;

 private:
  enum class Source { Server, Account };
  using Quest = std::shared_ptr<const BattleMapInformation>;

  void Update(Source source);
  Routine Draw(Source source);
  Routine Uncover();
  Routine GiveUp(Outcome failure);

  void ShowScenery();
  void ShowWays();
  void ShowItems();
  void ShowExtras();
  void ShowRankings();
  void ShowPoints();
  void ShowBonusCards();
  void ShowIntroductions();

  Routine Enter(int questID);
  Routine MopUp(Quest quest, int count, std::function<void()> done);
  Routine EnterAfterMopUp(int questID);

  // Covers the page while it loads, for at least so many seconds where the page waits for that.
  Ref<Object> enterFadeObject;
  float enterFadeDuration = 0;
  // Seconds; off below 0.
  float autoUpdateTime = -1;
  std::vector<Ref<Object>> switchActiveRoot;

  // ---- The scenery. A logo takes the place of the banner.
  Ref<Localizer_Widget2D> logo;
  Ref<Object> bannerTransform, bgCGRoot, bgParticleRoot;
  Ref<Picture> bannerTexture, bgTex;
  int bgCGSortOrder = 0, bgParticleSortOrder = 0;

  // ---- The ways on. Each shop and gacha has the button of its position.
  Ref<Arrangement> btnGrid, btnTable;
  std::vector<Ref<Button>> btn_shop, btn_gacha;
  Ref<Button> btn_enterBattle, btn_activityRankReward, btn_campaignRankReward_knight;
  Ref<Object> entrance_task, entrance_taskGroup, btn_extraArea;
  // Empty for the lobby's own screens.
  std::string task_uiBundle, task_uiAsset, taskGroup_uiBundle, taskGroup_uiAsset;

  // ---- What it shows.
  std::vector<Ref<UITemplateCard>> displayItem;
  std::vector<Ref<UIItem>> displayItem_updateSelfVer;
  Ref<UICard> displayCard;
  Ref<UIShopPanel_direct> extraShop;
  Ref<UITaskGroupViewer> extraTaskGroupViewer;
  Ref<UIRecoverPointButton> btn_addPointScript;
  Ref<Button> btn_addPoint;
  Ref<Label> activityTime, bonusHint;
  Ref<Object> bonusCard_entrance;
  Ref<BaseUITable> bonusCard_table;
  std::vector<Ref<Object>> intro_entrance;
  std::vector<Ref<TutorialPage>> intro_page;

  Ref<Object> banner;
  float enterFadeActiveDuration = 0, counter = 0;
  RoutineHandle update_, uncovering_, entry_;

  FIELDS(UICampaignInfo, UIViewFlow, enterFadeObject, enterFadeDuration, autoUpdateTime,
         queryWhenEnable, switchActiveRoot, title, logo, bannerTransform, bannerTexture, bgTex,
         bgCGRoot, bgParticleRoot, bgCGSortOrder, bgParticleSortOrder, btnGrid, btnTable, btn_shop,
         btn_gacha, btn_enterBattle, btn_activityRankReward, btn_campaignRankReward_knight,
         entrance_task, entrance_taskGroup, btn_extraArea, task_uiBundle, task_uiAsset,
         taskGroup_uiBundle, taskGroup_uiAsset, displayItem, displayItem_updateSelfVer, displayCard,
         extraShop, extraTaskGroupViewer, rankInfo, btn_addPointScript, btn_addPoint, activityTime,
         refreshThings, uiRefreshBtn, refreshFreeHint, bonusCard_entrance, bonusCard_table,
         bonusHint, helperAndInfo, intro_entrance, intro_page)
  OPERATIONS(UICampaignInfo, ClickBtnShop, ClickBtnGacha, ClickBtnTask, ClickBtnTaskGroup,
             ClickBtnExtraArea, ClickActivityRankReward, ClickCampaignRankReward_knight)
};
