/*
 * Takes a battle from its setup to its report. StartBattle either picks up a finished replay
 * simulation or sets up a new one, and hands it to battlePlayer. When the player reports the end,
 * OnBattleEnd starts a delayed exit, and ExitBattle writes result, points and ultimate skills into
 * the shared BattleDataCache before settlement reports them. Once that is settled, the callback
 * from created tracks the milestone and hides the controls. Replays branch off to ExitReplay, and
 * in lobby mode a callback replaces the exit.
 */
#include "battle/session/BattleController.h"

#include <exception>
#include <utility>

#include "battle/rules/BattleReplayLog.h"
#include "battle/rules/lane/BattleSystemVer2.h"
#include "battle/session/BattlePlayer.h"
#include "battle/session/BattleSettlement.h"
#include "battle/session/ReplayCheck.h"
#include "battle/session/UltimateLog.h"
#include "core/scenes/EventNote.h"
#include "core/scenes/TrackLogController.h"
#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Camera.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/framework/animated/FadeController.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(BattleController);

namespace {
using Cache = BattleDataCache;
constexpr float kCurtainSeconds = 0.25f;
constexpr auto kModifyMP = EventNote::EventName::Tutorial_BattleModifyUnitMP;
}  // namespace

void BattleController::created() {
  const Ref<BattleController> self = this;
  if (battlePlayer) battlePlayer->RegisterEndCallBack([self](bool won) { self->OnBattleEnd(won); });
  settlement->onSettled.Add([self] {
    self->TrackLog();
    self->CloseControllUI();
  });
}

void BattleController::enabled() {
  EventNote::EventNote::RegisterEvent(kModifyMP,
                                      EventNote::Handler<&BattleController::ModifyUnitMP>(this));
}

// Removes the handler with the same method and object that enabled registered, so the two calls
// have to change together.
void BattleController::disabled() {
  EventNote::EventNote::RemoveEvent(kModifyMP,
                                    EventNote::Handler<&BattleController::ModifyUnitMP>(this));
}

void BattleController::ModifyUnitMP(const EventNote::IEventData* data) {
  auto* change = dynamic_cast<const EventNote::Tutorial_BattleModifyUnitMPEventData*>(data);
  // An event of another type makes the cast null and is ignored, as is one that comes before there
  // is a simulation.
  if (change && battleSystem) battleSystem->ModifyUnitMP(change->actorIndex, change->value);
}

// ---- The start

void BattleController::StartBattle() {
  if (setup_.isReplay) {
    // The tool has computed it already.
    battleSystem = std::exchange(Cache::replayBattleSystem, nullptr);
    // The exchange has emptied the cache, so a computed replay serves a single start.
    if (!battleSystem) return ExitReplay(true);
  } else {
    battleSystem = std::make_shared<BattleSystemVer2>();
  }
  // Emptied before the units are added, or points of the previous battle would remain in it.
  Cache::restPoint.clear();
  for (const auto& unit : setup_.unitDataList) BattleSettlement::AddPoint(*unit);
  const std::shared_ptr<const Data::BattleData> input = setup_.MakeLaneInput();
  // Stays -1 unless RecordLog finds a BattleResult entry.
  Cache::battleTurn = -1;
  // A time stamp for now; ExitBattle turns it into a duration. Unscaled time keeps pauses and
  // changes of speed from distorting it.
  Cache::battleTime = Time::UnscaledNow();
  // A replay brings its computed log along, so only a new battle is initialized here. Enemies cast
  // ultimate skills by themselves except in lobby mode, while the player's side starts with that
  // switched off.
  if (!setup_.isReplay) {
    battleSystem->Initialize(input);
    battleSystem->SetSimulateTillTime(0);
    battleSystem->SetSimulateWave(0);
    battleSystem->SetEnemyAutoUseUltimateSkill(!Cache::isLobbyMode);
    battleSystem->SetAutoUseUltimateSkill(false);
    battleSystem->GenerateBattleLog();
  }
  // The player gets the simulation, map, input and replay flag before playback starts.
  if (battlePlayer) {
    battlePlayer->SetBattleSystem(battleSystem);
    battlePlayer->SetMapData(setup_.map);
    battlePlayer->SetInitBattleData(input);
    battlePlayer->SetReplay(setup_.isReplay);
    battlePlayer->StartPlayback();
  }
  if (curtain) curtain->FadeIn(kCurtainSeconds);
  if (battleStartPanelObject) StartRoutine(PlayStartOverlay());
  PlayBGM();
}

// Runs only if there is an overlay panel; without one the controls are left as they are. If the
// battle ends during the wait, StopAllRoutines in OnBattleEnd stops this too, and the controls are
// not opened late.
Routine BattleController::PlayStartOverlay() {
  battleStartPanelObject->SetActive(true);
  CloseControllUI();
  co_await Seconds(battleStartAnimationTime);
  OpenControllUI();
}

// ---- For the display

const Data::BattleState* BattleController::GetCurrentBattleState() const {
  return battleSystem ? &battleSystem->GetCurrentBattleState() : nullptr;
}

std::string BattleController::areaName() const { return setup_.area ? setup_.area->GetName() : ""; }

Camera* BattleController::GetCamera() const {
  const bool hasScene = battlePlayer && battlePlayer->battleSceneSystem;
  return hasScene ? battlePlayer->battleSceneSystem->GetCamera() : Camera::ForLayer(0);
}

void BattleController::OpenControllUI() {
  if (controllUI) controllUI->SetActive(true);
}

void BattleController::CloseControllUI() {
  if (controllUI) controllUI->SetActive(false);
}

void BattleController::SetBattlePause(bool pause) { battlePlayer->SetPause(pause); }

BattleController::StartAnimation BattleController::GetBattleStartAnimation() const {
  return {battleStartAnimationTime, battleStartPanelObject};
}

// ---- The end

void BattleController::TriggerBattleEnd(bool isWin) { battlePlayer->EndBattle(isWin); }

void BattleController::TriggerBattleEndWin() {
  isRetreat = false;
  TriggerBattleEnd(true);
}

void BattleController::TriggerBattleEndLose() {
  isRetreat = false;
  TriggerBattleEnd(false);
}

// The end callback carries only won or not won, so isRetreat remembers the difference until
// OnBattleEnd chooses between RETREAT and LOSE. The two triggers above reset it for the same
// reason.
void BattleController::TriggerBattleEndRetreat() {
  isRetreat = true;
  TriggerBattleEnd(false);
}

void BattleController::OnBattleEnd(bool isWin) {
  if (Cache::isLobbyMode) {
    if (lobbyModeCallback) lobbyModeCallback();
    return;
  }
  // Also drops an exit that is still waiting, so a second end replaces the first instead of
  // reporting twice.
  StopAllRoutines();
  const BATTLE_RESULT loss = isRetreat ? BATTLE_RESULT::RETREAT : BATTLE_RESULT::LOSE;
  StartRoutine(DelayExitBattleCoroutine(isWin ? BATTLE_RESULT::WIN : loss,
                                        isRetreat ? 0 : battleEndDelayTime));
}

Routine BattleController::DelayExitBattleCoroutine(BATTLE_RESULT result, float delay) {
  // A menu may have stopped the time, and the wait would never end.
  if (Time::Scale() == 0) Time::SetScale(1);
  co_await Seconds(delay);
  ExitBattle(result);
}

void BattleController::ExitBattle(BATTLE_RESULT result) {
  // The speed chosen during the battle must not carry over into the screens that follow.
  Time::SetScale(1);
  if (setup_.isReplay) return ExitReplay(true);
  // If settlement leaves by itself, nothing below is recorded or reported.
  if (settlement->LeaveUnreported()) return;

  const Data::BattleState& state = battleSystem->GetCurrentBattleState();
  // The finished result is preferred for the time; without one, the current state has to do.
  const Data::BattleState* last = battleSystem->GetBattleResult();
  BattleSettlement::RecordOutcome(result, *setup_.map, (last ? *last : state).timeMS);
  MusicManager::play(
      result == BATTLE_RESULT::WIN ? ProjectConfig::BATTLE_WIN_BGM : ProjectConfig::BATTLE_LOSE_BGM,
      0.5f, 3.5f);
  // Each point index is translated through the setup's actor indices, and a unit that is not in
  // the state yields null.
  BattleSettlement::RecordPoints([&, actors = setup_.LaneActorIndices()](size_t point) {
    const Data::BattleUnit* unit = state.GetUnit(actors[point]);
    return unit ? unit->data.get() : nullptr;
  });
  RecordLog();
  Cache::battleTime = Time::UnscaledNow() - Cache::battleTime;
  settlement->Report(setup_.map, setup_.supporterData);
}

// The log itself is not written down: the report goes out without it.
void BattleController::RecordLog() {
  // Merged first, so that the collection and the search below run over the shortened log.
  battleSystem->MergeAllMovingLog();
  const Data::BattleLogList& battleLog = battleSystem->GetBattleLog();
  // Both flags of the map must be set for all effects; otherwise only those of immediate skills
  // are collected.
  const bool wantsAll =
      setup_.map->saveDetailBattleLog && setup_.map->saveDetailBattleLogWithAllEffect;
  UltimateLog ultimates = UltimateLog::Collect(
      battleLog, wantsAll ? UltimateLog::Effects::All : UltimateLog::Effects::Immediate);
  Cache::battleReplayLog->rbattleUltLogs = std::move(ultimates.commands);
  Cache::battleReplayLog->rbattleUltEffects = std::move(ultimates.effects);
  for (const Data::BattleLogEntry* entry : battleLog) {
    // Despite its name, battleTurn receives the time of the result entry; with several such
    // entries the last one counts.
    if (entry->actType == Data::BattleActionType::BattleResult) Cache::battleTurn = entry->time;
  }
}

void BattleController::TrackLog() const {
  constexpr int kTutorialArea = 90000;
  constexpr std::pair<int, TrackLogType> kMilestones[] = {
      {1, TrackLogType::battle01}, {3, TrackLogType::battle02}, {12, TrackLogType::battle03}};
  // Cache::result must already hold the outcome, which is why this waits for onSettled.
  if (Cache::areaID != kTutorialArea || Cache::result != BATTLE_RESULT::WIN) return;
  for (const auto& [quest, milestone] : kMilestones) {
    if (quest == Cache::questID) TrackLogController::GetInstance().LogEvent({milestone});
  }
}

// False skips the comparison and goes straight to saving the failed replay. An exception while
// reading the stored data switches the flag to false and so ends the same way. Either way the
// lobby follows.
void BattleController::ExitReplay(bool isCheckSucceed) {
  if (isCheckSucceed) {
    try {
      ReplayCheck::PrintUltimates(battleSystem.get(), setup_.map.get());
      ReplayCheck::CompareBattleLog(setup_.DecompressBattleLog);
    } catch (const std::exception& damage) {
      LogWarning(std::string("The stored ultimate skills cannot be read: ") + damage.what());
      isCheckSucceed = false;
    }
  }
  if (!isCheckSucceed) ReplayCheckPort::Current().SaveFailedReplay();
  BackToLobby();
}

}  // namespace RBattleSystem::Client
