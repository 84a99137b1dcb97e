/*
 * Shows a quest before it is fought and hands the battle's plan to a callback when the player sets
 * out. Setup stores the quest, the plan and the callbacks, then fills the sections from them, so
 * it has to come before anything else that reads mapInfo or plan; isSetup guards the redraws that
 * events trigger. The switches for automatic play are read from ClientConfig on Setup and written
 * back when the screen is set up again or hides.
 */
#include "features/quests/preparation/QuestPrepareUI.h"

#include <algorithm>
#include <utility>

#include "core/Ports.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "features/quests/entry/PlaysLeft.h"
#include "features/quests/preparation/PrepareBattleObject.h"
#include "features/quests/team/BattlePreviewAtLobby.h"
#include "features/quests/team/UITeamForNormal.h"
#include "lobby/buttons/TutorialButtonEvent.h"
#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/bound/ConditionUI.h"

REGISTER_COMPONENT(QuestPrepareUI);

using std::to_string;

namespace {
using Setting = ClientConfigKey::ForBool;

// The copy is switched on whatever the model's own state, so a hidden model still gives visible
// rows.
template <typename Row>
Row& AddCopy(const Row& model, Arrangement& list) {
  Object& copy = Object::Copy(
      model.GetObject(), {.parent = &list.GetObject(), .active = Object::CopyOptions::Active::Yes});
  return *copy.Get<Row>();
}

// Rows are kept from quest to quest; what is left over hides.
template <typename Row, typename Fill>
void ShowRows(const Ref<Arrangement>& list, const Ref<Row>& model, std::vector<Ref<Row>>& rows,
              size_t count, const Fill& fill) {
  if (!list || !model) return;
  while (rows.size() < count) rows.emplace_back(AddCopy(*model.Get(), *list.Get()));
  // After a quest with five rows, a count of 3 fills rows 0 to 2 and hides 3 and 4. `fill` must
  // not run for the hidden ones, because the callers use the index on lists of just `count`
  // entries.
  for (size_t i = 0; i < rows.size(); ++i) {
    rows[i]->SetActive(i < count);
    if (i < count) fill(*rows[i].Get(), static_cast<int>(i));
  }
  list->RepositionLater();
}

// Its neighbours close up, or make room.
void RearrangeAround(const Object& part) {
  if (auto* row = part.GetInParents<Arrangement>()) row->RepositionLater();
}

// Compares ids alone and keeps the first of each in its place: ids 7, 3, 7 give 7, 3, and whatever
// else the second 7 carries is dropped.
std::vector<Stuff> EachOnce(const std::vector<Stuff>& loots) {
  std::vector<Stuff> kinds;
  for (const Stuff& loot : loots) {
    if (std::ranges::find(kinds, loot.id, &Stuff::id) == kinds.end()) kinds.push_back(loot);
  }
  return kinds;
}

// The comparison leans on the order of PointType: a type placed before Enemy is not listed, one
// placed after it is.
bool IsSeenOpponent(const BattleMapPoint& point) {
  return point.id >= 0 && point.type >= BattleMapPoint::PointType::Enemy && !point.isInvisible;
}

void Load(const Ref<Toggle>& toggle, std::string_view setting) {
  if (toggle) toggle->SetValue(ClientConfig::Get<bool>(setting));
}

void Save(const Ref<Toggle>& toggle, std::string_view setting) {
  if (!toggle || toggle->Value() == ClientConfig::Get<bool>(setting)) return;
  ClientConfig::Set(setting, toggle->Value());
}
}  // namespace

// The order matters: the switches and the supporter are taken over while the old plan is still
// here, and the sections are filled only after the members hold the new quest.
bool QuestPrepareUI::Setup(Quest quest, BattlePlan chosen, SetOut cb, Opposition against) {
  // Set up again while it shows: what the player has switched stays, and so does who helps.
  if (isSetup) {
    // ShowToggles reloads the switches from the settings further down, which would undo a change
    // not yet saved.
    SaveToggles();
    const bool isSame = plan->areaID == chosen.areaID && plan->questID == chosen.questID;
    if (isSame && quest->canSupport) chosen.supporterUID = plan->supporterUID;
  }
  plan = std::make_shared<BattlePlan>(std::move(chosen));
  mapInfo = std::move(quest);
  opposition = std::move(against);
  goCB = std::move(cb);
  const bool takesTeam = !mapInfo->IsRolePlay();

  SetText(questTitle, mapInfo->GetName());
  SetText(subQuest, mapInfo->GetSubName());
  SetText(questInfo, mapInfo->GetInfo());
  SetText(maxTurn, mapInfo->maxTurn == -1 ? Caption::Get("2_lobby_btSettle_noTurn")
                                          : to_string(mapInfo->maxTurn));
  SetShown(cannotRetreat, mapInfo->cantRetreat);
  SetShown(editTeamBtn, takesTeam);
  // Set once mapInfo and plan are in place, since the event handlers take it as leave to read
  // them.
  isSetup = true;
  SetActive(true);
  ShowConditions();
  ShowRewards();
  SetupEnemyUI();
  ShowToggles();
  // Comes after ShowConditions, because an override may need the new starCounter, as the one for
  // normal quests does.
  UpdateAP();
  return takesTeam;
}

void QuestPrepareUI::ShowConditions() {
  ShowRows(winCondTable, winCondModule, winList, mapInfo->winType.size(),
           [this](ConditionUIWin& row, int i) { row.Setup(i, *mapInfo); });
  ShowRows(starCondTable, starCondModule, starList, mapInfo->starType.size(),
           [this](ConditionUIStar& row, int i) { row.Setup(i, *mapInfo, mapInfo->IsGotStar(i)); });
  starCounter = 0;
  for (int i = 0; i < std::ssize(mapInfo->starType); ++i) starCounter += mapInfo->IsGotStar(i);
}

void QuestPrepareUI::ShowRewards() {
  const std::vector<Stuff>& gifts = mapInfo->gift;
  ShowRows(ItemGrid, ItemObject, giftList, gifts.size(), [&](PrepareBattleObject& row, int i) {
    // Gift i belongs to star i, but the number shown starts at 1: gifts[0] is marked complete by
    // star 0 and labelled 1.
    row.Setup(gifts[i], mapInfo->IsGotStar(i), i + 1);
  });
  SetShown(giftUIRoot, !giftUIInvisableWhenEmpty || !gifts.empty());

  const std::vector<Stuff> loots = EachOnce(mapInfo->loots);
  ShowRows(LootsGrid, ItemObject, lootList, loots.size(),
           [&](PrepareBattleObject& row, int i) { row.Setup(loots[i], false); });
  SetShown(lootsUIRoot, !lootsUIInvisableWhenEmpty || !loots.empty());
  if (lootsUIRoot) RearrangeAround(*lootsUIRoot);
}

// Unlike ShowRows, this rebuilds its list each time, with headings and cells mixed in the order of
// the map's points.
void QuestPrepareUI::SetupEnemyUI() {
  if (!EnemyGrid) return;
  for (const Ref<Object>& old : std::exchange(enemyList, {})) {
    old->SetActive(false);
    old->Destroy();
  }
  const bool hasBattles = mapInfo->IsGvGBattle(), hasWaves = mapInfo->IsEnemyWave();
  // Index of the last heading, -1 before the first. Waves 0, 0, 1 give "WAVE 1", two cells, "WAVE
  // 2" and one cell. The number rises by one per heading, so this relies on points whose waves or
  // battles ascend from 0 without gaps.
  int headed = -1;
  for (const BattleMapPoint& point : mapInfo->pointObject) {
    if (!IsSeenOpponent(point)) continue;
    const bool isNext = (hasBattles && headed < point.battle) || (hasWaves && headed < point.wave);
    if (battleHintObject && isNext) {
      Label& heading = AddCopy(*battleHintObject.Get(), *EnemyGrid.Get());
      heading.SetText((hasBattles ? "BATTLE " : "WAVE ") + to_string(++headed + 1));
      enemyList.emplace_back(heading.GetObject());
    }
    PrepareBattleObject& row = AddCopy(*EnemyObject.Get(), *EnemyGrid.Get());
    row.Setup(*mapInfo, point, CardData::GetInstance().GetDataInfo(point.id).get(),
              opposition.targetData.get());
    enemyList.emplace_back(row.GetObject());
  }
  SetShown(unnumberedHint, headed < 0 && !enemyList.empty());
  // Laid out at once, not with RepositionLater, so that the scroll view is reset with the new rows
  // in place.
  EnemyGrid->Reposition();
  if (EnemyScrollView) EnemyScrollView->ResetPosition();
}

// ---- Automatic play

void QuestPrepareUI::ShowToggles() {
  SetShown(autoNextToggle, mapInfo->canAutoNext);
  SetShown(AutoLoopToggle, OffersLoop());
  // A hidden one too, so that saving it changes nothing.
  Load(autoNextToggle, Setting::battle_autoNextQuest);
  Load(autoBattleToggle, Setting::battle_autoMode);
  Load(AutoLoopToggle, Setting::battle_loopMode);
  if (AutoGrid) AutoGrid->RepositionLater();
}

void QuestPrepareUI::SaveToggles() {
  Save(autoNextToggle, Setting::battle_autoNextQuest);
  Save(autoBattleToggle, Setting::battle_autoMode);
  Save(AutoLoopToggle, Setting::battle_loopMode);
}

// ---- What it costs

void QuestPrepareUI::UpdateAP() {
  bool hasBenefit = false;
  // The call also fills hasBenefit, which picks the caption below, so it has to come first.
  const int cost = mapInfo->GetCost(&hasBenefit);
  SetShown(apCost, cost > 0);
  SetShown(apNow, cost > 0);
  SetText(apCost,
          Caption::Get(hasBenefit ? "2_lobby_btSettle_ap_hasBenefit" : "2_lobby_btSettle_ap_normal",
                       to_string(cost)));
  // Remembered so that UpdateUserDataCB can tell a change of points from other news about the
  // user.
  shownPoints = UserInfo::GetNowActionPoint();
  SetText(apNow, CountText(shownPoints));
  if (apCost) RearrangeAround(apCost->GetObject());
  UpdateRestTime();
}

void QuestPrepareUI::UpdateRestTime() {
  const int left = PlaysLeft(*mapInfo);
  SetShown(restTimes, left != kNoPlayLimit);
  SetText(restTimes, Caption::Get("2_lobby_btSettle_restQuestTimes", to_string(left)));
}

// ---- The team

void QuestPrepareUI::UpdateGoBattleState() {
  if (previewBattleScene) previewBattleScene->Setup(mapInfo, plan);
}

void QuestPrepareUI::EditTeam() {
  // The editor may report back after this screen is gone or hidden; the Ref and the IsActive check
  // then make the call do nothing.
  UITeamForNormal* editor = UITeamForNormal::OpenForQuest(mapInfo, plan, [self = Ref(this)] {
    if (self && self->IsActive()) self->UpdateGoBattleState();
  });
  if (editor && opposition.teamRules) opposition.teamRules(*editor);
}

// ---- Leaving

void QuestPrepareUI::GoBattle() {
  if (CorePorts::Current().inTutorial()) {
    CorePorts::Current().tellTutorial(TutorialButtonEvent::START_QUEST);
  }
  SetOutFor(0);
}

// A series of 0 is the single battle that GoBattle asks for.
void QuestPrepareUI::SetOutFor(int series) {
  plan->series = series;
  // Called through a copy, since the callback may set this screen up again and so replace goCB
  // while it runs. The opener likewise gets its own copy of the plan.
  if (const SetOut go = goCB) go(*plan);
}

void QuestPrepareUI::Close() {
  // The base would call it as well, and its opener may want this screen again.
  const Action closed = std::exchange(closeCB, {});
  UIViewFlow::Close();
  // Comes last, so that an opener which shows this screen again does not have it closed by the
  // steps above.
  if (closed) closed();
}

// Unlike Close, this leaves closeCB in place and calls it before the base does its part.
void QuestPrepareUI::TemperateClose() {
  if (const Action closed = closeCB) closed();
  UIViewFlow::TemperateClose();
}

// Other changes to the user's data redraw nothing. PointsChanged leads to UpdateAP, which stores
// the new number, so the same points do not redraw twice.
void QuestPrepareUI::UpdateUserDataCB(const EventNote::IEventData*) {
  if (isSetup && UserInfo::GetNowActionPoint() != shownPoints) PointsChanged();
}

void QuestPrepareUI::enabled() {
  UIViewFlow::enabled();
  isReOpen = false;
  EventNote::EventNote::RegisterEvent(EventNote::EventName::UpdateUserData,
                                      EventNote::Handler<&QuestPrepareUI::UpdateUserDataCB>(this));
}

void QuestPrepareUI::disabled() {
  UIViewFlow::disabled();
  // Undoes the registration in enabled; the handler holds `this`, so the two must stay paired.
  EventNote::EventNote::RemoveEvent(EventNote::EventName::UpdateUserData,
                                    EventNote::Handler<&QuestPrepareUI::UpdateUserDataCB>(this));
  // The exchange saves once per Setup, and a screen that was never set up writes no settings.
  if (std::exchange(isSetup, false)) SaveToggles();
}
