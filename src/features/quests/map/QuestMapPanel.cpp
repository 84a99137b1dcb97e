/*
 * Shows one area of the story as a node map, with a menu of areas and a strip for the idle game.
 * SetupArea fills the menu and chooses its entry through StartingArea; an entry leads to
 * SelectArea, which rebuilds the map, centres it and refreshes the strip. selectAreaID is the area
 * shown, while specifyArea and specifyQuest hold a request until SelectArea clears it. While
 * isFirstTime is true, the shown area wins over both the request and the idle game.
 */
#include "features/quests/map/QuestMapPanel.h"

#include <algorithm>
#include <any>

#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/quests/entry/QuestEntry.h"
#include "features/quests/selection/QuestSelectorRows.h"
#include "features/quests/selection/ShownQuests.h"
#include "lobby/IdleGamePanel.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "masterdata/quests/ExpeditionAreaData.h"
#include "ui/framework/lists/UIDropdown.h"

REGISTER_COMPONENT(QuestMapPanel);

namespace {
using Data = NodeMap::QuestMapIconNodeData;

IdleGamePanel* IdleGame() {
  return LobbyMode::instance ? LobbyMode::instance->idleGameUI.Get() : nullptr;
}

// Won battles leave the chart, and what is still locked is not on it yet.
std::vector<NodeMap::NodeData> NodesOf(const BattleMapData::Infos& quests) {
  std::vector<NodeMap::NodeData> nodes;
  for (const auto& quest : quests) {
    // The sort order counts only the nodes kept so far. If the first of three quests is dropped,
    // the other two get 0 and 1.
    auto node = std::make_shared<Data>(quest, static_cast<int>(nodes.size()));
    // The constructor tests the lock before the pass, so a passed quest that can no longer be
    // opened arrives here as kLocked.
    if (quest->IsPassedThisQuest()) node->state = Data::kPassed;
    const bool isStoryTold = node->state == Data::kPassed && !quest->hasBattle();
    if (node->state == Data::kOpen || isStoryTold) nodes.push_back(std::move(node));
  }
  return nodes;
}
}  // namespace

void QuestMapPanel::PresetData(int areaID, int questID) {
  specifyArea = areaID;
  specifyQuest = questID;
}

void QuestMapPanel::RefreshUI(int areaID, int questID) {
  PresetData(areaID, questID);
  SetupArea();
}

void QuestMapPanel::enabled() {
  UIViewFlow::enabled();
  SetupArea();
}

void QuestMapPanel::disabled() {
  UIViewFlow::disabled();
  // Lets the next opening start from a preset or the idle game instead of the area last shown. A
  // preset for that opening has to be set after this point, as it is cleared here too.
  isFirstTime = false;
  ClearPreset();
}

// ---- Areas

std::vector<int> QuestMapPanel::AvailableAreas() const {
  const BattleAreaData& table = BattleAreaData::GetInstance();
  std::vector<int> areas;
  for (const auto& area : table.GetDataInfo(battleAreaCategory)) {
    if (table.IsAvailableArea(area->id)) areas.push_back(area->id);
  }
  std::ranges::sort(areas);
  return areas;
}

int QuestMapPanel::StartingArea() const {
  // With isFirstTime true, selectAreaID 4 beats a specifyArea of 7. With it false, 7 is taken, and
  // the idle game is asked only when the result is below 1.
  int wanted = isFirstTime && selectAreaID != -1 ? selectAreaID : specifyArea;
  if (wanted < 1 && IdleGame()) wanted = IdleGame()->main_playerAreaID();
  return wanted < 1 ? -1 : wanted;
}

void QuestMapPanel::SetupArea() {
  if (!menuDropdown) return;
  const std::vector<int> areas = AvailableAreas();
  std::vector<UIDropdownItem::Data> entries;
  for (int areaID : areas) {
    entries.push_back({BattleAreaData::GetInstance().GetAreaName(areaID), areaID,
                       [this](const std::any& id) { SelectArea(std::any_cast<int>(id)); }});
  }
  const int wanted = StartingArea();
  // With areas {1, 2, 5}, a wanted 2 gives index 1, an unlisted 9 gives index 0, and -1 falls back
  // to the highest id, 5, at index 2. With no areas, back() is not reached.
  const bool isGuess = wanted == -1 && !areas.empty();
  const auto found = std::ranges::find(areas, isGuess ? areas.back() : wanted);
  menuDropdown->Setup(std::move(entries),
                      found == areas.end() ? 0 : static_cast<int>(found - areas.begin()));
  // It gives way to the idle game, which may still be searching.
  if (isGuess) isFirstTime = false;
}

void QuestMapPanel::SelectArea(int areaID) {
  selectAreaID = areaID;
  isFirstTime = true;
  const BattleMapData::Infos quests = QuestsOf(areaID);
  mapController->Setup(NodesOf(quests),
                       [this](const NodeMap::NodeData& data) { NodeClickCB(data); });
  if (!quests.empty() && IsActive()) {
    // A requested quest counts only in its own area. CenterOn takes the id by value, so
    // ClearPreset below does not disturb the waiting routine.
    const bool isPreset = areaID == specifyArea && specifyQuest != -1;
    StartRoutine(CenterOn(isPreset ? specifyQuest : quests.front()->questID));
  }
  UpdateUI();
  ClearPreset();
}

Routine QuestMapPanel::CenterOn(int questID) {
  co_await EndOfFrame();
  // Looked up after the wait, because the map may have been set up again meanwhile. A quest that
  // NodesOf left out has no node, and the view then stays where it is.
  if (auto* node = mapController->GetNode(questID)) node->CenterOnThis();
}

// ---- Quests

void QuestMapPanel::NodeClickCB(const NodeMap::NodeData& data) {
  const auto quest = static_cast<const Data&>(*data).info;
  const auto enter = [self = Ref(this)](BattlePlan plan) {
    const auto after = [self] {
      if (self && self->IsActive()) self->AfterStory();
    };
    LobbyMode::instance->Battle().EnterBattleInit(std::move(plan), after, after);
  };
  QuestEntry::ForceIntoQuest(quest->areaID, quest->questID, {.prepareDone = enter});
  const bool endsArea = QuestsOf(quest->areaID).back()->questID == quest->questID;
  // Finishing an area for the first time releases the hold on it, so that the next SetupArea can
  // follow the idle game into another one.
  if (endsArea && !quest->IsPassedThisQuest()) isFirstTime = false;
}

// In the main story the idle game moves the chart on, where there is one.
void QuestMapPanel::AfterStory() {
  if (battleAreaCategory != BattleAreaData::Category::MAIN) return RefreshUI(selectAreaID, -1);
  // With an idle game only the strip is refreshed and the nodes stay; without one the menu is set
  // up again.
  IdleGame() ? UpdateUI() : SetupArea();
}

// ---- The idle game

void QuestMapPanel::UpdateUI() {
  if (areaInfoController) areaInfoController->Initialize(selectAreaID, {});
  const IdleGamePanel* idle = IdleGame();
  const bool isBlocked = idle && idle->cannotExploreNext();
  SetShown(statusStrip, idle);
  SetShown(goNextStage, true);
  if (goNextStage) goNextStage->SetInteractable(!isBlocked);
  SetShown(cantGoNextStageHint, isBlocked);

  // Without an idle game, or when it is blocked, the lookup uses -1 and both names end up blank.
  // The quest lookup reads idle only once an area was found, so -1 must not be the id of a real
  // area.
  const int areaID = idle && !isBlocked ? idle->main_playerAreaID() : -1;
  const auto area = BattleAreaData::GetInstance().GetDataInfo(areaID);
  const auto quest =
      area ? BattleMapData::GetInstance().GetDataInfo(areaID, idle->main_playerLatestQuestID())
           : nullptr;
  SetText(latestAreaName, quest ? area->GetName() : "");
  SetText(latestQuestName, quest ? quest->GetName() : "");
}

void QuestMapPanel::OpenIdleGameMap() {
  Close();
  if (IdleGame()) IdleGame()->SelectAreaByQuestArea(selectAreaID);
}

void QuestMapPanel::GoCollection() {
  auto* access = idleGameQuickAccess ? idleGameQuickAccess->Get<IdleCollectionAccess>() : nullptr;
  if (!access) return;
  access->GoCollection(selectAreaID, [self = Ref(this)](int idleAreaID) {
    const auto area = ExpeditionAreaData::GetInstance().GetDataInfo(idleAreaID);
    if (!self || !area) return;
    // Set before RefreshUI because StartingArea prefers selectAreaID to the preset while
    // isFirstTime is true.
    self->selectAreaID = area->questAreaID;
    self->RefreshUI(area->questAreaID, -1);
  });
}

void QuestMapPanel::GoNextStage() {
  if (IdleGame()) IdleGame()->GoNextStage();
  isFirstTime = false;
}
