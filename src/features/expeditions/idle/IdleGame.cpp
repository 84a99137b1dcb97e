/*
 * Shows the idle expedition that is under way and keeps the next main story quest in `progress_`.
 * InitializeData finds the running record, Setup draws what is fixed for that expedition, and
 * UpdateExpdStatus redraws what changes with time, going back to Setup when another expedition
 * runs. The frame loop does the latter once a second and now and then asks the server for new
 * data. Collecting, changing over and searching the story are routines on the lobby; flags keep a
 * second collection or search from starting beside the first.
 */
#include "features/expeditions/idle/IdleGame.h"

#include <algorithm>
#include <utility>

#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/loop/Called.h"
#include "engine/loop/Time.h"
#include "engine/particles/ParticleEffect.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "features/cards/list/CardFill.h"
#include "features/expeditions/ExpeditionAPI.h"
#include "features/expeditions/ExpeditionRewards.h"
#include "features/expeditions/idle/QuickIdleGamePanel.h"
#include "features/expeditions/idle/UIIdleGameMapPanel.h"
#include "features/gacha_shop/draw/GachaMode.h"
#include "features/quests/entry/QuestEntry.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/ScreenName.h"
#include "lobby/buttons/TutorialButtonEvent.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/ExpeditionAreaData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/battle/Team.h"
#include "net/CollectionName.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(IdleGame);

namespace {
// Both askings leave the failure unshown, because the routines that use them report it through
// TellFailure.
constexpr Asking kSettle{.captions = {"2_lobby_expedition_settleResultFailed"},
                         .showsFailure = false};
constexpr Asking kChange{
    .captions = {"2_lobby_expedition_startFailed", "2_lobby_expedition_startFailed"},
    .followsUp = true,
    .showsFailure = false};

LobbyMode& Lobby() { return *LobbyMode::instance; }
int Config(std::string_view key, int otherwise = -1) {
  return ConfigIntData::GetInstance().GetConfig(key, otherwise);
}

// They outlive the lobby, so that a day which began during a battle is noticed after it.
struct DayChecks {
  // MinValue stands for "not checked yet".
  DateTime lastCheckTime = DateTime::MinValue, lastCheckServerTime = DateTime::MinValue;
};

// Stores `now` at each call, so a new day is reported only once. The first call just sets the
// mark, as there is no earlier time to compare with.
bool HasDayBegun(DateTime& last, DateTime now, std::string_view timeZoneKey) {
  const DateTime before = std::exchange(last, now);
  return before != DateTime::MinValue && ServerUtil::isCrossDays(before, now, Config(timeZoneKey));
}

// Accepts a missing tween. Starting also rewinds it, so a call for a tween that already runs makes
// it jump back.
void Run(Tweener* tween, bool isRunning) {
  if (!tween) return;
  tween->SetEnabled(isRunning);
  if (isRunning) tween->ResetToBeginning();
}

// A dropped outcome stays silent.
void TellFailure(const Asking& asking, const Outcome& outcome) {
  if (!outcome.isDropped) UIPopUpNoReply::Quick(outcome.Explain(asking.captions));
}
}  // namespace

// Also null when the lobby's idle panel is of another class.
IdleGame* IdleGame::OfLobby() {
  return LobbyMode::instance ? dynamic_cast<IdleGame*>(Lobby().idleGameUI.Get()) : nullptr;
}

// ---- Drawing

void IdleGame::InitializeData() {
  // No running record gives the ID -1, which UpdateExpdStatus uses in the same way when it
  // compares.
  const auto record = FindRunningExpedition(main_Group);
  main_expeditionID = record ? record->id : -1;
  selectInfo = ExpeditionData::GetInstance().Find(main_expeditionID);
  clock_ = ExpeditionClock::OfIdle(main_expeditionID);
  // The exchange is reached only without a record, so the warning comes once per component,
  // however often Setup runs.
  if (!record && !std::exchange(hasWarned_, true)) LogWarning("Why cannot find expedition!?");
}

void IdleGame::Setup() {
  InitializeData();
  goNextStage->SetInteractable(!cannotExploreNext());
  ::SetShown(canGoNextStageHint, !cannotExploreNext());
  ::SetShown(cantGoNextStageHint, cannotExploreNext());
  questBG->SetActive(selectInfo != nullptr);
  if (selectInfo) {
    questNameCache = ExpeditionAreaData::GetInstance().GetAreaName(selectInfo->areaID) + " " +
                     selectInfo->GetName();
    questBG->SetTexture(FileManager::LoadBG(selectInfo->BattleBG));
  }
  ShowNextQuest();
  ShowTeammates();
  // Makes UpdateExpdStatus set the crew going or resting afresh, even if `isResting_` would not
  // change. ShowTeammates may just have put other characters in place, which have no animation
  // from Walk yet.
  isStartCounting = false;
  // This calls Setup again only if the running ID differs from `main_expeditionID`. InitializeData
  // has just set that from the same lookup, so the two do not call each other without end.
  UpdateExpdStatus();
}

void IdleGame::ShowNextQuest() {
  const auto [areaID, questID] = progress_.next;
  // At the end of the story, or without a quest ID, the general hint takes the place of a quest
  // name.
  const bool goesOn = questID != -1 && !progress_.isAtEnd;
  const auto quest = goesOn ? BattleMapData::GetInstance().GetDataInfo(areaID, questID) : nullptr;
  SetText(nextQuest, quest ? quest->GetName() : Caption::Get("lobby_setOut_hint"));
}

void IdleGame::ShowTeammates() {
  ClientData& account = ClientData::instance();
  std::vector<std::string> members =
      account.GetTeam(useTeamType, account.GetTeamStatus(useTeamType))->member;
  // Works on a copy, so the account's team keeps its gaps. The list is first cut or padded to the
  // number of sprites, then the empty places are closed: with four sprites, {"a", "", "b"} becomes
  // {"a", "", "b", ""} and then {"a", "b"}. The first two sprites are shown and the rest hidden.
  members.resize(teammates.size());
  std::erase(members, "");
  for (size_t slot = 0; slot < teammates.size(); ++slot) {
    const auto card = slot < members.size() ? CardFill::Owned(members[slot]) : nullptr;
    // An ID without an owned card hides its sprite and leaves a gap; an unused sprite is hidden
    // without a warning.
    if (!card && slot < members.size()) LogWarning("Invalid card asset ID: " + members[slot]);
    teammates[slot]->SetActive(card != nullptr);
    if (card) teammates[slot]->Setup_btChar_spine(card->GetSkinInfo(), nullptr);
  }
}

void IdleGame::UpdateExpdStatus() {
  const auto record = FindRunningExpedition(main_Group);
  // The record may have changed since the last drawing, for instance through a server update.
  // Setup then loads the new expedition and comes back here with matching IDs.
  if ((record ? record->id : -1) != main_expeditionID) return Setup();
  receivedReward->SetActive(record != nullptr);
  if (!record) {
    cumulativeTime->SetText("");
    return Walk(false);
  }
  // Until the account has the tutorial's flag, the time shown is a fixed number from the settings
  // and not the time since the start.
  const bool hasLearned = ClientData::instance().HasFlag(
      ConfigStringData::GetInstance().GetConfig("flag_tutorial_settleExpedition"));
  const int seconds = hasLearned ? clock_.Elapsed(record->startDateTime())
                                 : Config("expedition_tutorial_cumulativeTime", 0);
  const bool isFull = seconds >= clock_.cap;
  cumulativeTime->SetText(ExpeditionClock::Text(seconds));
  findBox->SetActive(seconds >= clock_.step);
  if (auto* sparkle = findBox->GetInChildren<ParticleEffect>()) {
    sparkle->maxParticles = std::min(seconds / 60, clock_.cap);
  }
  // Walk rewinds the tweens, so it is called only on the first pass after Setup or a collection
  // and when the crew reaches or leaves the full state. Calling it every second would throw the
  // crew back each time.
  if (!isStartCounting || isFull != isResting_) Walk(!isFull);
  const std::string title = Caption::Get(isFull ? "2_lobby_idleGame_autoExplore_reached"
                                                : "2_lobby_idleGame_autoExplore");
  questName->SetText(Format(title, questNameCache, selectInfo->GetName()));
  ::SetShown(idleGameReachHint, isFull);
  isStartCounting = true;
}

void IdleGame::Walk(bool isWalking) {
  isResting_ = !isWalking;
  Run(exploring_pos.Get(), isWalking);
  Run(exploring_u.Get(), isWalking);
  for (const Ref<MyUnitSprite>& member : teammates) {
    // Hidden sprites and those without a loaded character have nothing to animate.
    if (!member->GetObject().IsActiveSelf() || !member->spineBattleChar) continue;
    isWalking ? member->WalkAnimation() : member->IdleAnimation();
    Run(member->GetComponent<TweenPosition>(), isWalking);
  }
}

// ---- Time

void IdleGame::frame() {
  // Gathers frame times until a second is full. What exceeds it is dropped, so two passes are
  // never less than a second of frame time apart.
  if ((secondsTimer += Time::Delta()) < 1) return;
  secondsTimer = 0;
  const DateTime now = ServerUtil::serverTime();
  DayChecks& checks = Singleton<DayChecks>();
  // Both checks are made before the condition below. Inside it, a true first check would skip the
  // second, whose mark would stay on the old day and set off another request a second later.
  const bool isServerDay = HasDayBegun(checks.lastCheckServerTime, now, "_timeZone");
  const bool isClientDay = Config("crossDay_timeZone_active") == 1 &&
                           HasDayBegun(checks.lastCheckTime, now, "crossDay_timeZone");
  if (isServerDay || isClientDay || now >= nextUpdateExpdTime) {
    // At least a minute passes before the next timed request: a step of 30 gives 60 seconds, a
    // step of 300 gives 300. As the field starts at MinValue, the first pass always counts as due.
    nextUpdateExpdTime = now + TimeSpan::FromSeconds(std::max(clock_.step, 60));
    // Only a new server day asks for the daily collections. Otherwise the list starts empty and
    // RequestUpdate adds the expeditions to it.
    RequestUpdate(isServerDay ? APIData::CollectionName::GetDailyUpdateCollection()
                              : std::vector<std::string>(),
                  isClientDay);
  }
  UpdateExpdStatus();
}

// What the hall has to say, such as a lesson that closes all screens, waits while one is open.
void IdleGame::RequestUpdate(std::vector<std::string> collections, bool isClientCrossDay) {
  // Without this setting the window still counts on by the clock but sends no request from here.
  if (!AutoUpdateUserData) return;
  collections.emplace_back(APIData::CollectionName::EXPEDITION);
  ServerAPI::GetUserData(std::move(collections),
                         {.needRetryWhenFailed = true,
                          .triggerLobbyThings = !UIViewFlow::GetTop(),
                          .isClientCrossDay = isClientCrossDay},
                         [self = Ref(this)] {
                           // The component may be gone by the time the answer comes.
                           if (self) self->UpdateExpdStatus();
                         });
}

// ---- Collecting and changing over

bool IdleGame::CanReceive() const {
  const auto record = FindRunningExpedition(main_Group);
  return record && record->accumulateCount > 0;
}

void IdleGame::ReceivedGift() {
  // The flag is set at the start of Collect and cleared when the reply is there, so repeated
  // clicks send one request at a time.
  if (!GachaMode::IsOpen() && !isReceivingGift) Lobby().StartRoutine(Collect());
}

Routine IdleGame::Collect() {
  isReceivingGift = true;
  const ExpeditionAnswer answer = co_await AskExpedition(
      kSettle, ServerAPI::SettleExpedition, ServerAPI::Numbers{main_expeditionID}, true);
  // Cleared before the outcome is looked at, so that a failure does not block later attempts.
  isReceivingGift = false;
  if (!answer) {
    TellFailure(kSettle, answer);
    // After a failure the lobby is refreshed, as the window's own data may no longer match the
    // server's.
    co_return Lobby().Refresh().MustTriggerAfterEveryGetUserData();
  }
  // Makes the next update restart the walk, since the count begins anew. Window and map are
  // redrawn before the rewards, whose presentation is waited for.
  isStartCounting = false;
  UpdateExpdStatus();
  RefreshMap();
  co_await ExpeditionRewards::Present(answer->finalRewards, {.key = "IdleGame"});
}

void IdleGame::SelectCallback(int expeditionID) {
  // The ID is read afresh first, because it decides between collecting and changing over, and a
  // hidden window does not keep it up to date by itself.
  InitializeData();
  if (expeditionID == main_expeditionID) return ReceivedGift();
  const auto info = ExpeditionData::GetInstance().GetDataInfo(expeditionID);
  if (!info || !info->CanOpenExpedition()) return LogError("無通關紀錄，無法進行掛機");
  Lobby().StartRoutine(ChangeExpedition(expeditionID));
}

Routine IdleGame::ChangeExpedition(int expeditionID) {
  const ExpeditionAnswer answer =
      co_await AskExpedition(kChange, ServerAPI::StartExpedition, expeditionID, ServerAPI::Texts());
  // A failed change leaves the window and the map as they were.
  if (!answer) co_return TellFailure(kChange, answer);
  AutoCheckProgress();
  // Reads the running record again, so that RefreshMap gets the new ID. The story search is
  // started separately and is not waited for.
  Setup();
  RefreshMap();
  // The reply to a start may come without rewards; then there is nothing to present.
  if (answer->finalRewards) {
    co_await ExpeditionRewards::Present(answer->finalRewards, {.key = "IdleGame"});
  }
}

// ---- Its screens

UIIdleGameMapPanel* IdleGame::GetMap() {
  return Lobby().Screens().OpenUIByConfig<UIIdleGameMapPanel>("2_lobby_IdleGameMapPanel", false);
}

// Commands open the map too.
void IdleGame::RefreshMap() {
  // Looks for a map that already exists and does not open one. A hidden map is left alone.
  const ScreenName name = ScreenName::ByKey("2_lobby_IdleGameMapPanel");
  Object* screen = Lobby().Screens().GetUI(name.bundle, name.asset);
  auto* map = screen && screen->IsActive() ? screen->Get<UIIdleGameMapPanel>() : nullptr;
  if (map) map->Refresh(main_expeditionID);
}

void IdleGame::SelectArea() {
  if (UIIdleGameMapPanel* map = GetMap()) {
    // The map is filled first, and the result of its setup decides whether it is shown.
    map->SetActive(map->Setup(main_expeditionID, UIIdleGameMapPanel::Opening()));
  }
}

void IdleGame::SelectAreaByQuestArea(int areaID) {
  if (UIIdleGameMapPanel* map = GetMap()) map->SetActive(map->SetupByQuestArea(areaID));
}

void IdleGame::GoQuickIdleGame() {
  // Needs `selectInfo` for the group, so nothing opens while there is no expedition.
  if (selectInfo) QuickIdleGamePanel::Open({}, selectInfo->group, main_expeditionID);
}

// ---- The main story

// A search that waits for a forced quest goes on by itself after it.
void IdleGame::AutoCheckProgress() {
  // Search sets the flag and clears it at its end, so calls made meanwhile are ignored.
  if (!isCheckingProgress) Lobby().StartRoutine(Search());
}

Routine IdleGame::Search() {
  isCheckingProgress = true;
  // A local copy, so that giving up on forced quests lasts for this search only.
  bool mayEnter = entersForcedQuests;
  while (StoryProgress::CanSearch()) {
    // A forced birthday goes before a forced story quest, which is found again on a later pass.
    const auto birthday = mayEnter ? StoryProgress::FindForcedBirthday() : std::nullopt;
    const StoryProgress found = StoryProgress::Find();
    if (mayEnter && (birthday || found.isForced)) {
      // After true the loop looks again, since the finished quest may have moved the story on.
      // After false the next pass may not enter anything, so it takes one of the two branches
      // below and ends the loop.
      mayEnter = co_await EnterForced(birthday.value_or(found.next));
    } else if (found.isBroken) {
      // Only the area is taken over; the quest ID and the end mark keep their former values and
      // nothing is redrawn.
      progress_.next.areaID = found.next.areaID;
      break;
    } else {
      progress_ = found;
      Lobby().Panels().RefreshQuestMap();
      // An active window is redrawn directly. A hidden one is shown, and enabled() then calls
      // Setup.
      IsActive() ? Setup() : SetActive(true);
      break;
    }
  }
  // If searching is not possible, the loop ends at once and `progress_` stays as it was.
  isCheckingProgress = false;
}

// True after a quest that is only a story; a battle ends the lobby. An entry that does not go ahead
// drops its callback at once, so that the lobby is seen behind what the player is told.
RoutineOf<bool> IdleGame::EnterForced(StoryProgress::Quest quest) {
  return Called([this, quest](std::function<void()> done) {
    Lobby().Battle().EnterBattleInit(
        {.areaID = quest.areaID, .questID = quest.questID, .type = useTeamType}, std::move(done));
  });
}

void IdleGame::GoNextStage() {
  const auto [areaID, questID] = progress_.next;
  // An area of 0 counts as having no quest to go to yet.
  if (GachaMode::IsOpen() || areaID == 0 || cannotExploreNext()) return;
  if (CorePorts::Current().inTutorial()) {
    // The tutorial is told of the click, and the way into the quest goes on as usual.
    CorePorts::Current().tellTutorial(TutorialButtonEvent::GO_BATTLE);
  }
  const auto quest = BattleMapData::GetInstance().GetDataInfo(areaID, questID);
  if (!quest) return LogError(Format("找不到主線關卡資料({0},{1})", areaID, questID));
  // Runs only after the preparations, so it holds a copy of the team type and a checked reference
  // instead of relying on this window. A plan that names its own team type keeps it. The callback
  // given to the battle searches the story again, as the quest may have moved it on.
  const auto enter = [usual = useTeamType, self = Ref(this)](BattlePlan plan) {
    if (plan.type.empty()) plan.type = usual;
    Lobby().Battle().EnterBattleInit(std::move(plan), [self] {
      if (self) self->AutoCheckProgress();
    });
  };
  QuestEntry::ForceIntoQuest(areaID, questID, {.prepareDone = enter});
}
