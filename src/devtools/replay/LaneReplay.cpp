#include "devtools/replay/LaneReplay.h"

#include <algorithm>
#include <exception>
#include <limits>
#include <string>

#include "battle/rules/lane/BattleSystemVer2.h"
#include "battle/session/BattleScene.h"
#include "battle/session/ObservableBattleState.h"
#include "core/files/GZip.h"
#include "devtools/replay/ReplayBatch.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "masterdata/quests/BattleMapInformation.h"

namespace {
using Cache = BattleDataCache;
using Entry = RBattleSystem::Data::BattleLogEntry;
using RBattleSystem::Client::kHeroineIndex;

constexpr int kAutomatic = 1;
constexpr int kEnd = std::numeric_limits<int>::max();
// The simulation is fastest without one, for it merges the steps of a walk as it goes.
constexpr int kNoLimit = -1;

template <typename Record>
void ReadTexts(const std::vector<std::string>& texts, std::vector<Record>& records) {
  records.clear();
  for (const std::string& text : texts) records.emplace_back().FromDBString(text);
}

const std::vector<RBattleReplayLogCommand>& Recorded() {
  return Cache::battleReplayLog->rbattleUltLogs;
}

// Those of one tick stand side by side in the log, but for what ends or lands with them. By the
// same tick of the next wave it has grown by all of its steps.
bool AreApart(const RBattleReplayLogCommand& one, const RBattleReplayLogCommand& next) {
  constexpr int kMostBetween = 32;
  return one.time != next.time || next.logIndex - one.logIndex > kMostBetween;
}

std::vector<RBattleReplayLogCommand> UltimatesIn(const RBattleSystem::Data::BattleLogList& log) {
  std::vector<RBattleReplayLogCommand> ultimates;
  for (const Entry* entry : log) {
    if (entry->actType != RBattleSystem::Data::BattleActionType::UltimateSkill) continue;
    ultimates.push_back({.uniqueActionID = entry->uniqueActionID,
                         .time = entry->time,
                         .type = entry->isAutoUlt ? kAutomatic : 0,
                         .param = entry->actorIdx,
                         .skillIndex = entry->skillIndex});
  }
  return ultimates;
}
}  // namespace

// ---- The input

bool LaneReplay::InitializeSettings() {
  BattleSetup setup;
  if (!ReplayBatch::Current().Rebuild(setup)) return false;
  if (BattleScene::IsFoughtInTurns(*setup.map)) {
    LogInfo("Passed over: it was fought in turns.");
    return false;
  }
  if (!setup.map->saveDetailBattleLog) {
    LogInfo("Passed over: its map does not record ultimate skills.");
    return false;
  }
  if (!ReadUltimates()) return false;
  if (!battleSystem) battleSystem = std::make_shared<RBattleSystem::BattleSystemVer2>();
  map = setup.map;
  battleData = setup.MakeLaneInput();
  return true;
}

bool LaneReplay::ReadUltimates() {
  BattleReplayLog& log = *Cache::battleReplayLog;
  try {
    ReadTexts(log.rbattleUltEffectStrings, log.rbattleUltEffects);
    ReadTexts(log.rbattleUltLogStrings, log.rbattleUltLogs);
    return true;
  } catch (const std::exception& damage) {
    ReplayBatch& batch = ReplayBatch::Current();
    batch.checkProblem = Format("The stored ultimate skills cannot be read: {0}", damage.what());
    LogWarning(batch.checkProblem);
    batch.SaveFailedReplay();
    return false;
  }
}

// ---- The run

void LaneReplay::Run() { Simulate(kEnd); }

void LaneReplay::Simulate(int lastLimit) {
  battleSystem->Initialize(battleData);
  battleSystem->SetSimulateTillTime(0);
  battleSystem->SetSimulateWave(0);
  battleSystem->SetEnemyAutoUseUltimateSkill(true);
  battleSystem->SetAutoUseUltimateSkill(false);
  battleSystem->GenerateBattleLog();

  for (auto first = Recorded().begin(); first != Recorded().end();) {
    auto end = std::adjacent_find(first, Recorded().end(), AreApart);
    if (end != Recorded().end()) ++end;
    PlayTick({first, end});
    first = end;
  }
  AdvanceTo(kEnd, lastLimit);
  battleSystem->MergeAllMovingLog();
}

// Ticks begin anew with each wave, and the record does not name the wave. It is the one in whose
// tick the log grows to where the group stood.
void LaneReplay::PlayTick(TickGroup group) {
  const int tick = group.front().time;
  if (tick < 0 || tick == kEnd) return;
  if (std::ranges::none_of(group, [this](const Ultimate& used) { return IsPlayers(used); })) return;
  while (battleSystem->IsGeneratingBattleLog()) {
    const int wave = Wave();
    AdvanceTo(wave, tick);
    if (Wave() == wave && TryTickOfThisWave(group)) return;
    if (Wave() == wave) AdvanceTo(wave, kEnd);
  }
}

bool LaneReplay::TryTickOfThisWave(TickGroup group) {
  bool isGiven = false;
  // One entry early: that is the blow which fills the gauge of somebody who is armed.
  const auto giveWhenDue = [&](int logLength) {
    if (isGiven || logLength + 1 < group.front().logIndex) return;
    isGiven = true;
    GiveCommands(group);
  };
  giveWhenDue(static_cast<int>(battleSystem->GetBattleLog().size()));
  const int listener = battleSystem->AddOnAddLogCB(giveWhenDue);
  AdvanceTo(Wave(), group.front().time + 1);
  battleSystem->RemoveOnAddLogCB(listener);
  for (const Ultimate& used : group) Arm(used.param, false);
  return isGiven;
}

// Opponents use theirs by themselves. A command that the simulation refuses is missed afterwards.
void LaneReplay::GiveCommands(TickGroup group) {
  for (const Ultimate& used : group) {
    if (!IsPlayers(used)) continue;
    if (used.param == kHeroineIndex) battleSystem->SetHeroineSkillIndex(used.skillIndex);
    if (used.type == kAutomatic) {
      Arm(used.param, true);
    } else {
      battleSystem->AddUltimateSkill(used.param, used.time);
    }
  }
}

void LaneReplay::Arm(int actor, bool isArmed) {
  if (battleSystem->GetAutoImmediatelyUltimateSkill(actor) == isArmed) return;
  battleSystem->SwitchAutoImmediatelyUltimateSkill(actor);
}

bool LaneReplay::IsPlayers(const Ultimate& ultimate) const {
  return ultimate.param == kHeroineIndex ||
         (ultimate.param >= 0 && ultimate.param < std::ssize(battleData->units));
}

void LaneReplay::AdvanceTo(int wave, int tick) {
  battleSystem->SetSimulateWave(wave);
  battleSystem->SetSimulateTillTime(tick);
  battleSystem->Advance();
}

int LaneReplay::Wave() const { return battleSystem->GetCurrentBattleState().wave; }

// ---- The check

void LaneReplay::BattleSimulationByLog() {
  Simulate(kNoLimit);
  CompareUltimates();
  // Alone this is no failure: reports go out without their log.
  LogInfo(HasStoredLog() ? "True" : "False");
  LogInfo("BattleSimulationByLog End");
}

void LaneReplay::CompareUltimates() const {
  const std::vector<Ultimate>& origin = Recorded();
  const std::vector<Ultimate> check = UltimatesIn(battleSystem->GetBattleLog());
  // The run has gone on where the player left.
  const bool hasLeft = Cache::replayRawData->result == BATTLE_RESULT::RETREAT;
  const size_t count = hasLeft ? origin.size() : std::max(origin.size(), check.size());
  for (size_t i = 0; i < count; ++i) {
    const auto textOf = [i](const std::vector<Ultimate>& list) {
      return i < list.size() ? WriteJson(list[i]) : "null";
    };
    const std::string line = "originLog:" + textOf(origin) + "\n checkLog:" + textOf(check);
    if (i < std::min(origin.size(), check.size()) && origin[i].type == check[i].type &&
        origin[i].param == check[i].param && origin[i].time == check[i].time) {
      LogInfo(line);
    } else {
      LogError(line);
      ReplayBatch::Current().SaveFailedReplay();
    }
  }
}

bool LaneReplay::HasStoredLog() const {
  const std::string& stored = Cache::replayRawData->battleLog;
  if (stored.empty()) return false;
  std::string json = "[";
  for (const Entry* entry : battleSystem->GetBattleLog()) {
    json += (json.size() > 1 ? "," : "") + WriteJson(*entry);
  }
  return GZip::CompressString(json + "]") == stored;
}
