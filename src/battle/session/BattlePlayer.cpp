// The clock, the waves and the player's commands.
#include "battle/session/BattlePlayer.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/rules/BattleReplayLog.h"
#include "battle/rules/lane/IBattleSystem.h"
#include "core/files/FileManager.h"
#include "core/scenes/EventNote.h"
#include "core/settings/ConfigStringData.h"
#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "masterdata/quests/BattleMapInformation.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(BattlePlayer);
REGISTER_INTERFACE(IBattleSceneSystem);
REGISTER_INTERFACE(IBattleUISystem);

namespace {
using Display = IBattleUISystem;
using Type = Data::BattleActionType;

// These numbers go into the replay log as the command type, so whatever reads the log must use the
// same ones.
constexpr int kUltimateCommand = 1, kHeroineSkillCommand = 2;
constexpr auto kModifyMP = EventNote::EventName::Tutorial_BattleModifyUnitMP;
}  // namespace

// Rounds down to the tick already begun: 1.99 s times 60 is 119.4, which gives 119. Either
// infinity gives the lowest int, and a walk of the log up to that tick plays nothing.
int BattlePlayer::ConvertToTimeStamp(float seconds) {
  const float ticks = seconds * kTicksPerSecond;
  if (std::isinf(ticks)) return std::numeric_limits<int>::min();
  return SaturatingCast<int>(std::floor(ticks));
}

void BattlePlayer::created() {
  // The countdown follows from the clock and is never counted separately. The limit is in ticks:
  // 5400 ticks are 90 s, so at 30.5 s the display hears 59.5. Past the limit it stays at 0.
  playbackTime.OnValueChangedTo.Add([this](float seconds) {
    if (!initBattleData) return;
    countdownTime.Set(std::max(0.f, ConvertToSec(initBattleData->timeLimit) - seconds));
  });
  countdownTime.OnValueChangedTo.Add(
      [this](float left) { Tell(battleUISystem, &Display::CountdownUpdateCallback, left); });
  paused.OnValueChangedTo.Add([this](bool isPaused) {
    Tell(battleSceneSystem, &IBattleSceneSystem::SetPause, isPaused);
    Tell(battleUISystem, &Display::SetHideWorldSpaceHPBar, isPaused);
  });
}

void BattlePlayer::enabled() {
  EventNote::EventNote::RegisterEvent(kModifyMP,
                                      EventNote::Handler<&BattlePlayer::ModifyUnitMP>(this));
}

void BattlePlayer::disabled() {
  EventNote::EventNote::RemoveEvent(kModifyMP,
                                    EventNote::Handler<&BattlePlayer::ModifyUnitMP>(this));
}

void BattlePlayer::ModifyUnitMP(const EventNote::IEventData* data) {
  auto* change = dynamic_cast<const EventNote::Tutorial_BattleModifyUnitMPEventData*>(data);
  // An event of another type leaves the cast null and is ignored. An index without a unit is
  // harmless too, since AddUnitMP skips null.
  if (change && battleStatus) AddUnitMP(battleStatus->GetUnit(change->actorIndex), change->value);
}

// ---- Setting up

void BattlePlayer::SetMapData(std::shared_ptr<const BattleMapInformation> map) {
  mapInfo = std::move(map);
  if (!mapInfo) return;
  std::string path = mapInfo->BG;
  if (path.empty()) path = ConfigStringData::GetInstance().GetConfig("4_battle_default_bg");
  // A path without a slash cannot be split into package and asset, so the background stays as it
  // is.
  if (path.find('/') == std::string::npos) return;
  const auto [package, asset] = FileManager::AnalysisPath(path);
  if (package.empty() || asset.empty()) return;
  Tell(battleSceneSystem, &IBattleSceneSystem::SetupBackground, package, asset);
}

void BattlePlayer::SetInitBattleData(std::shared_ptr<const Data::BattleData> data) {
  initBattleData = std::move(data);
  if (battleUISystem) {
    // The callback holds the display itself and not the player, and Tell checks that reference at
    // the time of the call.
    Tell(battleSceneSystem, &IBattleSceneSystem::SetPopEffectResultEvent,
         [display = battleUISystem](Vec3 position, int number, EffectResultType type, float size) {
           Tell(display, &Display::PopEffectResultText, position, number, type, size);
         });
  }
  Tell(battleUISystem, &Display::SetBattleDataRef, initBattleData);
  Tell(battleSceneSystem, &IBattleSceneSystem::SetBattleDataRef, initBattleData);
  battleStatus = std::make_unique<ObservableBattleState>();
  // Allies come before the first wave because indexes are given in order of arrival, and the log
  // names units by them. The battlefield and the display already have the battle data when the
  // first unit is created.
  EnlistAllies();
  SetupWave(0);
}

void BattlePlayer::EnlistAllies() {
  const Ref<BattlePlayer> self = this;
  // While her skill is shown it is not asked for again: that is the second touch of a quick player.
  auto useUltimate = [self](int index) {
    // Without this test a second touch that the simulation refuses would reach the switch in
    // UnitUseUltSkillEvent and arm her by accident.
    if (index != self->shownCaster_) self->UnitUseUltSkillEvent(index);
  };
  for (const auto& ally : initBattleData->units) {
    const int index = static_cast<int>(battleStatus->units.size());
    battleStatus->units.push_back(EnlistNewUnit(ally, index, 0));
    Tell(battleUISystem, &Display::SetupUIForUnit, battleStatus->units.back(), useUltimate);
  }
  std::vector<int> skillIDs;
  const auto& heroine = initBattleData->heroineUnit;
  // The heroine stays outside the list of units, under an index of her own. One without skills is
  // not enlisted at all: the skill list is then set up empty, and points meant for her are
  // dropped.
  if (heroine && !heroine->data->SkillList.empty()) {
    battleStatus->heroine = EnlistNewUnit(heroine, kHeroineIndex, 0);
    Tell(battleUISystem, &Display::SetupUIForUnit, battleStatus->heroine, useUltimate);
    for (const auto& skill : heroine->data->SkillList) skillIDs.push_back(skill->ID);
  }
  Tell(battleUISystem, &Display::SetupPlayerSkillListUI, skillIDs,
       [self](int index) { self->SetHeroineSkillIndex(index); });
}

void BattlePlayer::EnlistEnemies() {
  const int wave = battleStatus->wave;
  if (wave >= TotalWave()) return;
  for (const auto& enemy : initBattleData->enemyGroups[wave]) {
    // Beaten units and earlier waves keep their places. With three allies and waves of two and
    // four, the first wave gets 3 and 4, the second 5 to 8.
    const int index = static_cast<int>(battleStatus->units.size());
    const ShownUnit unit = battleStatus->units.emplace_back(EnlistNewUnit(enemy, index, wave));
    if (unit->isBoss) Tell(battleUISystem, &Display::SetupUIForBoss, unit);
  }
}

ShownUnit BattlePlayer::EnlistNewUnit(std::shared_ptr<const Data::BattleUnit> unit, int index,
                                      int wave) {
  auto shown = std::make_shared<ObservableBattleUnitData>(std::move(unit));
  shown->idx = index;
  shown->wave = wave;
  shown->mp.Set(0);
  if (index == kHeroineIndex) shown->id = ObservableBattleUnitData::kHeroineID;
  // The unit is shared with the display and may outlive the player, hence the check of self. The
  // caller adds the unit to the state after this method returns, so hp must not fall below 1
  // before then: HandleFall looks the unit up by index.
  shown->hp.OnValueChangedTo.Add([self = Ref(this), index](int hp) {
    if (self && hp < 1) self->HandleFall(index);
  });
  // Without a battlefield the player's own object stands in for the head to which the HP bar is
  // tied.
  Object& head = battleSceneSystem ? battleSceneSystem->CreateNewUnit(shown) : GetObject();
  if (shown->faction != 0 && !IsHeroineIndex(index)) {
    Tell(battleUISystem, &Display::SetupWorldSpaceHPBar, shown, head);
  }
  return shown;
}

// ---- Waves

int BattlePlayer::TotalWave() const {
  return initBattleData ? static_cast<int>(initBattleData->enemyGroups.size()) : -1;
}

void BattlePlayer::SetupWave(int wave) {
  battleStatus->wave = wave;
  if (wave == 0) {
    playbackTime.Set(0);
    return EnlistEnemies();
  }
  // Stops the clock until the fade has covered the lane, so that no entry of the new wave is
  // played before its enemies exist.
  isPlaying = false;
  // The simulation drops the fields of a wave without logging their ends.
  EndFields([](int, uint32_t) { return true; });
  if (!battleUISystem) return WaveTransitionFadeInEnd();
  battleUISystem->WaveTransitionFadeIn([self = Ref(this)] {
    if (self) self->WaveTransitionFadeInEnd();
  });
}

void BattlePlayer::WaveTransitionFadeInEnd() {
  Tell(battleUISystem, &Display::WaveTransitionFadeOut);
  // The battle may have ended during the fade. The cover is still lifted, but the clock must not
  // start again.
  if (hasEnded_) return;
  isPlaying = true;
  playbackTime.Set(0);
  Tell(battleSceneSystem, &IBattleSceneSystem::ResetCount);
  EnlistEnemies();
}

// ---- The clock

void BattlePlayer::StartPlayback() {
  // Both SetBattleSystem and SetInitBattleData must have been called. Otherwise isPlaying stays
  // false and frame does nothing.
  if (!battleSystem || !battleStatus) return;
  Camera* camera = battleUISystem ? battleUISystem->GetUICamera() : nullptr;
  Tell(battleSceneSystem, &IBattleSceneSystem::SetUICamera, camera);
  playbackTime.Set(0);
  countdownTime.Set(std::max(0.f, ConvertToSec(initBattleData->timeLimit)));
  currentLogIdx = allowedWave_ = allowedTick_ = 0;
  isPlaying = true;
}

void BattlePlayer::frame() {
  if (!isPlaying || paused.Value()) return;
  playbackTime.Set(playbackTime.Value() + Time::Delta() * playbackTimeScale);
  // Both are read before the walk, because a NextWave entry changes the wave and may reset the
  // clock. The simulation is thus given a wave and a tick that belong together.
  const int wave = battleStatus->wave, tick = ConvertToTimeStamp(playbackTime.Value());
  PlayTillTime(currentLogIdx, tick);
  currentTimeStamp.Set(tick);
  if (isReplay || hasEnded_) return;
  // Only now: a command given during the walk belongs where the simulation still stands.
  battleSystem->SetSimulateWave(allowedWave_ = wave);
  battleSystem->SetSimulateTillTime(allowedTick_ = tick);
}

bool BattlePlayer::PlayTillTime(int start, int tick) {
  const Data::BattleLogList& battleLog = battleSystem->GetBattleLog();
  auto hasMore = [&] { return currentLogIdx < static_cast<int>(battleLog.size()); };
  // The comparison is strict: an entry of tick 120 waits until the clock reaches 121.
  for (currentLogIdx = start; hasMore() && battleLog[currentLogIdx]->time < tick;) {
    // The index moves on before the entry is handled, so a walk that breaks off resumes behind it
    // and does not handle it twice.
    const Entry& entry = *battleLog[currentLogIdx++];
    currentTimeStamp.Set(entry.time);
    HandleAction(entry);
    // An ultimate pauses the clock while it is shown. After NextWave the times start again from 0,
    // and the old tick no longer fits: at 600 it would let an entry of tick 30 in the new wave
    // through at once.
    if (entry.actType == Type::UltimateSkill || entry.actType == Type::NextWave) break;
  }
  return hasMore();
}

void BattlePlayer::EndBattle(bool isWin) {
  if (std::exchange(hasEnded_, true)) return;
  isPlaying = false;
  // Whatever an ultimate skill still had to show.
  StopAllRoutines();
  Tell(battleSceneSystem, &IBattleSceneSystem::Shutdown);
  Tell(battleUISystem, &Display::Shutdown);
  // hasEnded_ is already set, so a callback that calls EndBattle again returns at once.
  if (endCB) endCB(isWin);
  SetEnabled(false);
}

ShownUnit BattlePlayer::GetUnit(int index) const {
  // The heroine counts as a bad index here. Code that may meet her asks battleStatus directly.
  ShownUnit unit = battleStatus && !IsHeroineIndex(index) ? battleStatus->GetUnit(index) : nullptr;
  if (!unit) LogError(Format("Bad unit index: {0}", index));
  return unit;
}

// ---- Commands

// The first tick that the simulation has not computed. An earlier one would put the command behind
// what has already happened, and no replay could do the same.
int BattlePlayer::CommandTick() const {
  // The simulation may already stand in wave 1 while the last limit was wave 0, tick 600. That 600
  // would be counted in the wrong wave, so the command takes tick 0.
  const bool isInNewWave = battleSystem->GetCurrentBattleState().wave > allowedWave_;
  return isInNewWave ? 0 : allowedTick_;
}

void BattlePlayer::UnitUseUltSkillEvent(int index) {
  if (!battleSystem || isReplay || hasEnded_) return;
  const int tick = CommandTick();
  // The record carries the very tick that the simulation accepted, so a replay can put the command
  // in the same place. A refused command is not recorded.
  if (battleSystem->AddUltimateSkill(index, tick)) return Record(kUltimateCommand, index, tick);
  const bool isArmed = battleSystem->SwitchAutoImmediatelyUltimateSkill(index);
  if (ShownUnit unit = battleStatus->GetUnit(index)) unit->autoImmediately.Set(isArmed);
  LogWarning(Format("Unit {0} failed to use ult! ", index));
}

bool BattlePlayer::IsReadyForUltimateSkill(int index) const {
  return battleSystem && battleSystem->IsReadyForUltimateSkill(index);
}

void BattlePlayer::SetHeroineSkillIndex(int index) {
  if (!battleSystem || isReplay || hasEnded_) return;
  battleSystem->SetHeroineSkillIndex(index);
  // The simulation takes the choice without a tick, so the record notes where a command would take
  // effect at this moment.
  Record(kHeroineSkillCommand, index, CommandTick());
}

void BattlePlayer::Record(int type, int param, int tick) {
  // The replay log must exist before the first command, and commands stay in the order in which
  // they were given.
  BattleDataCache::battleReplayLog->rbattleCommands.push_back(
      {.time = tick, .type = type, .param = param});
}

}  // namespace RBattleSystem::Client
