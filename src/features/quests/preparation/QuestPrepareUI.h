// What stands between choosing a quest and fighting it: conditions, rewards, opponents, cost, and
// the switches for automatic play. It owns the plan of the battle, which its team editor shares,
// and sends nothing; what setting out means is its opener's.
//
//   page->closeCB = ...;
//   page->Setup(quest, PlanFor(*quest), QuestEntry::SetOut);
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "battle/rules/BattlePlan.h"
#include "core/scenes/EventNote.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "ui/framework/screens/UIViewFlow.h"

class BattlePreviewAtLobby;
class Arrangement;
class ConditionUIStar;
class ConditionUIWin;
class Label;
class PrepareBattleObject;
class ScrollView;
class Toggle;
class UITeam;
struct PlayerData;
struct Ranking;

class QuestPrepareUI : public UIViewFlow {
 public:
  using Action = std::function<void()>;
  using Quest = std::shared_ptr<const BattleMapInformation>;
  using SetOut = std::function<void(BattlePlan plan)>;
  // Beyond the map, in an arena or an event.
  struct Opposition {
    // Whose cards the opponents are.
    std::shared_ptr<const PlayerData> targetData;
    // The player's own place there.
    std::shared_ptr<const Ranking> ranking;
    // Gives the team editor rules of its own.
    std::function<void(UITeam& editor)> teamRules;
  };

  // Shows itself. False for a quest that takes no team of the player's.
  virtual bool Setup(Quest quest, BattlePlan plan, SetOut cb, Opposition opposition = {});
  virtual void UpdateAP();
  void UpdateRestTime();
  // After each change of the team.
  virtual void UpdateGoBattleState();
  virtual void GoBattle();
  // Shows the team editor for this quest.
  virtual void EditTeam();

  void Close() override;
  void TemperateClose() override;
  void enabled() override;
  void AccountFetched() override {
    if (isSetup) UpdateAP();
  }
  void disabled() override;

 protected:
  virtual void SetupEnemyUI();
  // A spark came in, or was bought, while the player was choosing.
  virtual void PointsChanged() { UpdateAP(); }
  // Whether the player may have the fight repeat itself.
  virtual bool OffersLoop() const { return mapInfo->IsBossQuest(); }

  // Hands the plan to the opener, for one battle or for a series.
  void SetOutFor(int series);

  Quest mapInfo;
  std::shared_ptr<BattlePlan> plan;
  Opposition opposition;
  // How many of its stars the player has.
  int starCounter = 0;

 private:
  void ShowConditions();
  void ShowRewards();
  void ShowToggles();
  void SaveToggles();
  void UpdateUserDataCB(const EventNote::IEventData*);

  // ---- The layout. Any of these may be missing, but for the rows of a list that is there.
  Ref<Label> questTitle, subQuest, questInfo;
  Ref<Label> apCost, apNow, maxTurn, restTimes;
  Ref<Arrangement> winCondTable, starCondTable;
  Ref<ConditionUIWin> winCondModule;
  Ref<ConditionUIStar> starCondModule;
  Ref<ScrollView> EnemyScrollView;
  Ref<Arrangement> EnemyGrid;
  Ref<PrepareBattleObject> EnemyObject;
  // Heads a wave or a battle.
  Ref<Label> battleHintObject;
  // Heads them where there is but one.
  Ref<Object> unnumberedHint;
  Ref<Object> giftUIRoot, lootsUIRoot;
  bool giftUIInvisableWhenEmpty = false, lootsUIInvisableWhenEmpty = false;
  Ref<Arrangement> ItemGrid, LootsGrid;
  Ref<PrepareBattleObject> ItemObject;
  Ref<Object> cannotRetreat;
  Ref<Arrangement> AutoGrid;
  Ref<Toggle> autoNextToggle, autoBattleToggle, AutoLoopToggle;
  // Hidden where the quest brings its own crew.
  Ref<Object> editTeamBtn;
  Ref<BattlePreviewAtLobby> previewBattleScene;

  std::vector<Ref<ConditionUIWin>> winList;
  std::vector<Ref<ConditionUIStar>> starList;
  std::vector<Ref<PrepareBattleObject>> giftList, lootList;
  std::vector<Ref<Object>> enemyList;
  SetOut goCB;
  // From Setup until it hides.
  bool isSetup = false;
  int shownPoints = 0;

  FIELDS(QuestPrepareUI, UIViewFlow, questTitle, subQuest, questInfo, apCost, apNow, maxTurn,
         restTimes, winCondTable, winCondModule, starCondTable, starCondModule, EnemyScrollView,
         EnemyGrid, EnemyObject, battleHintObject, unnumberedHint, giftUIRoot,
         giftUIInvisableWhenEmpty, ItemGrid, lootsUIRoot, lootsUIInvisableWhenEmpty, LootsGrid,
         ItemObject, cannotRetreat, AutoGrid, autoNextToggle, autoBattleToggle, AutoLoopToggle,
         editTeamBtn, previewBattleScene)
  OPERATIONS(QuestPrepareUI, GoBattle, EditTeam)
};
