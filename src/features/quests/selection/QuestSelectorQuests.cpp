// The quest screen's view of one area's quests.
#include <algorithm>
#include <set>
#include <utility>

#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/quests/entry/QuestEntry.h"
#include "features/quests/map/QuestNodes.h"
#include "features/quests/selection/QuestChoice.h"
#include "features/quests/selection/QuestSelector.h"
#include "features/quests/selection/ShownQuests.h"
#include "features/quests/sweep/QuestPrepareUIForMopup.h"
#include "lobby/AfterBattle.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "lobby/gating/Locker.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/tabs/UITabObject.h"

namespace {
using Quests = BattleMapData::Infos;

// So many fit the list.
constexpr size_t kRowsInView = 5;

// Filter 3 gives "tab_3". The tabs are created with these keys, and quests are matched to them by
// the same text, so both sides must go through here.
std::string TabOf(int filter) { return "tab_" + std::to_string(filter); }

bool IsDisplayed(const BattleMapInformation& quest) {
  return quest.displayRule != DisplayRule::FORCE_DISABLE;
}

void ShowLoseHint(const BattleMapInformation& quest) {
  // The quest's own hint comes first, then the general caption; only when both are empty does the
  // configured screen open instead.
  std::string hint = quest.GetStrategyHint();
  if (hint.empty()) hint = Caption::Get("2_lobby_quest_recover_hintLoseMsg");
  if (hint.empty()) {
    LobbyMode::instance->Screens().OpenByConfig("2_lobby_questLoseHint", true);
  } else {
    UIPopUp_::Open(Caption::Get("2_lobby_quest_recover_hintLose"), hint, [] {});
  }
}
}  // namespace

// Runs inside the build, after DropUnavailableChoice has checked both ids. If the battle just
// fought was this very quest, QuestChoice::AfterBattleIn decides what follows: leave the area,
// reopen the quest or show a hint after defeat. Otherwise the quests are simply listed.
Routine QuestSelector::ShowQuestView() {
  const auto quest = BattleMapData::GetInstance().GetDataInfo(specifyArea, specifyQuest);
  const auto fought = AfterBattle::TakeLast();
  const bool isBack = fought.areaID == specifyArea && fought.questID == specifyQuest;
  // Must come before AfterBattleIn, which is handed `*quest`.
  if (isBack && !quest) {
    LogWarning(Format("原關卡資料已消失!? 區域/關卡：{0}/{1}", specifyArea, specifyQuest));
    co_return Close();
  }
  const QuestChoice::Return next =
      isBack ? QuestChoice::AfterBattleIn(*quest, fought.wasPassedBefore) : QuestChoice::Return();

  if (next.leavesArea) {
    if (next.nextArea != -1) specifyArea = next.nextArea;
    // With the quest cleared, DropUnavailableChoice tests the area alone and cannot raise its
    // message about missing quests. The test is needed again because `nextArea` may not be open
    // yet; in that case ShowAreaView picks a default.
    specifyQuest = -1;
    DropUnavailableChoice();
    ShowAreaView();
    if (next.endCaption.empty()) co_return;
    UIPopUp_::Open(Caption::Get("uipop_Story"), Caption::Get(next.endCaption), [] {});
    co_return;
  }
  SwitchTab(View::Quests);
  RefreshAreaUI(BattleAreaData::GetInstance().GetDataInfo(specifyArea).get());
  // Awaited, so that tabs and rows are finished before a quest or a hint opens over them.
  co_await SetupQuestList();
  if (next.reopensQuest && !quest->isPureStory) SelectQuest(quest->areaID, quest->questID);
  // Last, so that it lies on top.
  if (next.isDefeat) ShowLoseHint(*quest);
}

// ---- The list

void QuestSelector::RefillQuests() {
  // Stops a fill that still waits for its rows, so that two never work on the same list. The
  // callbacks of a sweep may come when the screen is no longer active, and then nothing is
  // started.
  fill_.Stop();
  if (IsActive()) fill_ = StartRoutine(SetupQuestList());
}

void QuestSelector::SortNFilterCB_quest() {
  // `lastSelectQusetID` is left as it is: when it holds a quest, SetupQuestTabs keeps the tab the
  // player picked and only looks for a new quest to mark.
  specifyQuest = -1;
  isFirstTimeSetupQuest = true;
  RefreshAreaUI(BattleAreaData::GetInstance().GetDataInfo(specifyArea).get());
  RefillQuests();
}

// Everything up to the wait runs in one go; at the wait, Rebuild or RefillQuests may stop it. The
// tabs come first because ListQuests filters by the active one, and the map piece comes before
// ListQuests because the icons are added to it.
Routine QuestSelector::SetupQuestList() {
  const auto area = BattleAreaData::GetInstance().GetDataInfo(specifyArea);
  if (!questUItab || !area) co_return;
  const Quests quests = QuestsOf(specifyArea);
  SetupQuestTabs(quests);
  ShowMapPiece(*area);

  const Quests listed = ListQuests(quests);
  // Only this copy is sorted for display. `listed` keeps the order of the data, from which
  // CenterOnQuest takes its position.
  Quests rows = listed;
  const bool ascends = questUItab->order == SortOrder::ASCENDING;
  StableSort(rows, [ascends](const auto& a, const auto& b) {
    return ascends ? a->questID < b->questID : a->questID > b->questID;
  });
  const bool isFirst = std::exchange(isFirstTimeSetupQuest, false);
  // Four rows always go to the start; five or more keep their place unless this is the first fill
  // for the area or tab.
  ShowQuests(rows, isFirst || rows.size() < kRowsInView ? kListToStart : kListStays);
  if (listed.empty()) ShowEmptyPiece();
  if (towerTop && towerFog) {
    // With the default of 1, 10 quests of which 9 are listed leave 1 out and show the top; with 8
    // listed, 2 are left out and the fog shows.
    const bool isTopNear = towerFogExploreCount >= std::ssize(quests) - std::ssize(listed);
    towerTop->SetActive(isTopNear);
    towerFog->SetActive(!isTopNear);
  }

  while (!questUItab->IsInitializeFinished() || questScrollView->refreshing) co_await NextFrame();
  // These two go through the tab objects and the rows themselves, hence the wait above.
  LockQuestTabs(quests);
  CenterOnQuest(listed, static_cast<int>(quests.size()));
}

void QuestSelector::SetupQuestTabs(const Quests& quests) {
  questUItab->SetActive(true);
  // -1 means that no quest of this area has been selected or found in the list yet.
  const bool isNewArea = lastSelectQusetID == -1;
  if (isNewArea) {
    std::vector<std::string> tabs;
    for (int filter : BattleMapData::GetMapFilterList(quests)) tabs.push_back(TabOf(filter));
    // An area whose quests give no filter still gets one tab, "tab_0".
    if (tabs.empty()) tabs.push_back(TabOf(0));
    questUItab->SetForceInitialize();
    questUItab->Initialize("BattleQuest", tabs, false, [this] { SortNFilterCB_quest(); });
  }
  const bool wasSet = specifyQuest != -1;
  if (!wasSet) {
    using QuestChoice::Tabs;
    specifyQuest = QuestChoice::LatestOpenQuest(quests, isNewArea ? Tabs::First : Tabs::All);
  }
  const auto quest = std::ranges::find(quests, specifyQuest, &BattleMapInformation::questID);
  // A quest that was already specified, or the one picked for a new area, brings its own tab to
  // the front. After a change of tab neither holds, and the player's tab stays even if the quest
  // found belongs to another.
  if ((wasSet || isNewArea) && quest != quests.end()) {
    questUItab->activeTab = TabOf((*quest)->filter);
    questUItab->RefreshTabSelection();
  }
}

void QuestSelector::ShowMapPiece(const BattleAreaInformation& area) {
  // Cleared first, since a video or a piece without a QuestMap leaves none, and the icons of the
  // previous area must not be used.
  mapPrefab = nullptr;
  if (area.isVideo_map) return PlayVideo(area.mapPrefabBundle, area.mapPrefabAsset);
  Object* piece = TriggerPrefab(area.mapPrefabBundle, area.mapPrefabAsset);
  if (piece) mapPrefab = piece->Get<QuestMap>();
  // TriggerPrefab keeps its pieces, so this one may still carry the nodes of an earlier fill.
  if (mapPrefab) mapPrefab->ClearNode();
}

// Those of the tab all get an icon on the map; those that can be opened get a row too.
Quests QuestSelector::ListQuests(const Quests& quests) {
  Quests listed;
  std::set<int> seen;
  for (const auto& quest : quests) {
    // A hidden quest does not claim its id, so a displayed one with the same id can still follow.
    // A quest of another tab does claim it, because the tab is tested only afterwards.
    if (!IsDisplayed(*quest) || !seen.insert(quest->questID).second) continue;
    if (TabOf(quest->filter) != questUItab->activeTab) continue;
    if (mapPrefab) {
      mapPrefab->AddNode(quest, [this](int areaID, int questID) { SelectQuest(areaID, questID); });
    }
    if (quest->CanOpenQuest(nullptr, true)) listed.push_back(quest);
  }
  return listed;
}

void QuestSelector::ShowQuests(Quests quests, ListPlace place) {
  const auto fill = [this](QuestSelectorQuest& row, const auto& quest) {
    row.Initialize(quest, [this](int areaID, int questID) { SelectQuest(areaID, questID); });
    // Has to follow Initialize, which ends by taking the mark off.
    row.SetSelected(quest->questID == specifyQuest);
  };
  questScrollView->Show<QuestSelectorQuest>(std::move(quests), fill, place);
}

void QuestSelector::LockQuestTabs(const Quests& quests) {
  const std::vector<std::string>& keys = questUItab->tabList;
  for (UITabObject* tab : questUItab->GetObject().GetAllInChildren<UITabObject>()) {
    const bool isOpen = std::ranges::any_of(quests, [tab](const auto& quest) {
      return TabOf(quest->filter) == tab->key && IsDisplayed(*quest) &&
             quest->CanOpenQuest(nullptr, true);
    });
    tab->btn->SetInteractable(isOpen);
    // The place among the tabs is passed on, not the filter: with "tab_0" and "tab_2", the second
    // gives 1.
    const auto position = static_cast<int>(std::ranges::find(keys, tab->key) - keys.begin());
    const auto first = isOpen ? nullptr : BattleMapData::GetFirstMatchFilterQuest(position, quests);
    // Hidden for every tab first, so that a tab opened since the last fill loses its lock. A
    // closed one then shows the lock of its first matching quest.
    SetShown(tab->locker, false);
    if (first && tab->locker) ShowLockFor(tab->locker->Get<Locker>(), *first);
  }
}

void QuestSelector::CenterOnQuest(const Quests& listed, int questCount) {
  const auto found = std::ranges::find(listed, specifyQuest, &BattleMapInformation::questID);
  if (found == listed.end()) return;
  // Remembered even if the list is not moved. From here on the area no longer counts as new, and
  // later fills keep its tabs.
  lastSelectQusetID = specifyQuest;
  CenterMapOn(specifyQuest);
  if (!QuestChoice::IsCentered({.position = static_cast<int>(found - listed.begin()),
                                .questID = specifyQuest,
                                .rows = static_cast<int>(listed.size()),
                                .quests = questCount})) {
    return;
  }
  for (QuestSelectorQuest* row : questScrollView->Rows<QuestSelectorQuest>()) {
    if (row->GetMapInfo() == *found) row->CenterOnThis();
  }
}

void QuestSelector::CenterMapOn(int questID) {
  if (auto* icon = mapPrefab ? mapPrefab->GetNode(questID) : nullptr) icon->CenterOnThis();
}

// ---- Setting out

void QuestSelector::EnterQuest() {
  LogInfo(Format("Enter {0}-{1}", specifyArea, specifyQuest));
  SelectQuest(specifyArea, specifyQuest);
}

void QuestSelector::SelectQuest(int areaID, int questID) {
  specifyArea = areaID;
  specifyQuest = lastSelectQusetID = questID;
  CenterMapOn(questID);
  // The callbacks outlast this call. Recovering starts the list afresh with no quest chosen, a
  // sweep refreshes it around the same quest, and a finished preparation goes on to the battle.
  const Ref<QuestSelector> self(this);
  QuestEntry::ForceIntoQuest(
      areaID, questID,
      {.recoverDone = [self] { self->SortNFilterCB_quest(); },
       .endMopUp = [self] { self->AfterSweep(); },
       .prepareDone = [self](BattlePlan plan) { self->PrepareAskOk(std::move(plan)); }});
}

void QuestSelector::PrepareAskOk(BattlePlan plan) {
  const Ref<QuestSelector> self(this);
  LobbyMode::instance->Battle().EnterBattleInit(
      std::move(plan), [self] { self->ExitBattleCB(); },
      [self, areaID = specifyArea, questID = specifyQuest] { self->SelectQuest(areaID, questID); });
}

// ---- Sweeping

void QuestSelector::AfterSweep() {
  // The plays left may have changed. The chosen quest is kept, so the fill returns to its tab.
  RefreshAreaUI(BattleAreaData::GetInstance().GetDataInfo(specifyArea).get());
  RefillQuests();
}

void QuestSelector::AccountFetched() {
  // While the areas are showing there is no quest list to refresh.
  if (questScrollView && questScrollView->IsActive()) AfterSweep();
}

void QuestSelector::EnterMopup() { QuestEntry::ForceIntoMopUp({}); }

void QuestSelector::EnterMopupBySpecificArea() {
  // Unlike EnterMopup, this limits the sweep to the chosen area and passes a callback that
  // refreshes its quests.
  QuestEntry::ForceIntoMopUp({.specificArea = specifyArea},
                             [self = Ref(this)] { self->AfterSweep(); });
}
