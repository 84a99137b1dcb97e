// Where the player picks an area, and in it a quest. It has a view for each, and asks the server
// for the player's progress whenever it comes to the front. After a battle it goes on by itself:
// see QuestChoice::Return.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "features/quests/selection/QuestSelectorRows.h"
#include "lobby/LobbyStories.h"
#include "lobby/commands/Destinations.h"
#include "ui/framework/lists/ListRows.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class QuestMap;
class UITab;
class UITimePeriod;
struct BattlePlan;
namespace APIData {
struct AreaListAndProgress;
}

class QuestSelector : public UIViewFlow, public QuestScreen, public ScreenWithMusic {
 public:
  using Category = BattleAreaData::Category;
  using By = QuestSelectorArea::By;

  // Before it is shown.
  void PresetSelect(int areaID, int questID) override;
  void PresetSelect(Category category) override;
  bool PlayBGM() override;

  // ---- Its buttons.
  void EnterArea();
  void EnterQuest();
  void BackArea();
  void EnterMopup();
  void EnterMopupBySpecificArea();
  void CheckPlayLogLimitInfo();
  void OpenQuestMap();
  void Close_ForUI();

  void Close() override;
  void OnFocus() override;
  void created() override;
  void enabled() override;
  void AccountFetched() override;
  void disabled() override;

  // The screen above closes without anything having changed that the server would have to tell.
  bool skipFocusOnce = false;

 protected:
  virtual void GetProgressCB(const APIData::AreaListAndProgress& reply);
  // Shows the view that `specifyArea` and `specifyQuest` call for.
  virtual Routine ProcessSelectorUI();
  // Highlights it; the highlighted one is entered.
  virtual void SelectArea(int areaID, By by);
  virtual Routine SetupQuestList();
  virtual void SortNFilterCB_quest();
  virtual void SelectQuest(int areaID, int questID);
  virtual void PrepareAskOk(BattlePlan plan);
  virtual void ExitBattleCB();

  // Each takes the place of one that still runs.
  void Rebuild();
  void RefillQuests();
  // Its music, and the lobby out of sight.
  void CoverLobby();
  void ShowAreas(std::vector<RecordPtr<BattleAreaInformation>> areas, ListPlace place);
  void ShowQuests(BattleMapData::Infos quests, ListPlace place);
  void MarkArea(int areaID);
  void RefreshAreaUI(const BattleAreaInformation* area);
  // Shows that one alone, and keeps it for the next time. Null when there is none.
  Object* TriggerPrefab(const std::string& bundle, const std::string& asset);
  void CloseAllPrefab();

  int specifyArea = -1;
  // 0 also stands for an area that was entered and has none.
  int specifyQuest = -1;
  // The list of areas is all that a layout must have.
  Ref<::BaseScrollView> areaScrollView, questScrollView;

 private:
  enum class View { Areas, Quests };

  Routine FetchProgress();
  void DropUnavailableChoice();
  Routine ShowQuestView();
  void ShowAreaView();
  void SwitchTab(View view);
  Category GetNowCategory();
  void ShowEmptyPiece();

  void SetupAreaList(std::vector<RecordPtr<BattleAreaInformation>> areas);
  void SortNFilterCB_area();
  void HighlightArea(int areaID);
  void EnterSpecifiedArea();

  void SetupQuestTabs(const BattleMapData::Infos& quests);
  void ShowMapPiece(const BattleAreaInformation& area);
  BattleMapData::Infos ListQuests(const BattleMapData::Infos& quests);
  void LockQuestTabs(const BattleMapData::Infos& quests);
  void CenterOnQuest(const BattleMapData::Infos& listed, int questCount);
  void CenterMapOn(int questID);
  void AfterSweep();
  void PlayVideo(const std::string& bundle, const std::string& asset);

  // ---- The highlighted area.
  Ref<Object> infoRoot;
  Ref<Label> nameLabel, infoLabel;
  // The area's name again, for the quest view.
  Ref<Label> titleLabel;
  Ref<UITimePeriod> timeHint;
  Ref<Label> playLogLimit;
  Ref<Object> playLogInfoBtn;
  // Holds its intro and map pieces.
  Ref<Object> prefabRoot;
  bool directlyEnterAreaWhenSelect = false;

  Ref<UITab> areaUItab, questUItab;
  Ref<Object> enterArea, backAreaBtn, backMenuBtn, mopupBtn;
  // A tower's top shows once no more than so many of its quests are unlisted, else the fog.
  Ref<Object> towerTop, towerFog;
  int towerFogExploreCount = 1;

  std::vector<int> openArea;
  std::map<std::string, Ref<Object>> prefabList;
  Ref<QuestMap> mapPrefab;
  Category specifyCategory = Category::NONE;
  // The next build opens the quest view.
  bool isPreSelect = false;
  int lastSelectQusetID = -1;
  bool resetViewToTop_area = false;
  bool isFirstTimeSetupQuest = true;
  RoutineHandle request_, build_, fill_;

  FIELDS(QuestSelector, UIViewFlow, infoRoot, nameLabel, infoLabel, titleLabel, timeHint,
         prefabRoot, playLogLimit, playLogInfoBtn, directlyEnterAreaWhenSelect, areaUItab,
         areaScrollView, enterArea, questUItab, questScrollView, towerTop, towerFog,
         towerFogExploreCount, backAreaBtn, backMenuBtn, mopupBtn)
  OPERATIONS(QuestSelector, EnterArea, EnterQuest, BackArea, EnterMopup, EnterMopupBySpecificArea,
             CheckPlayLogLimitInfo, OpenQuestMap, Close_ForUI)
};
