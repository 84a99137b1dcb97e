/*
 * Once enabled, the component starts a fresh ReplayBatch, enters the title and runs the routine
 * that its mode names. Each routine first puts a stored battle into BattleDataCache through the
 * batch, and then has LaneReplay rebuild its input from there, so that order must hold. Checking
 * compares the ultimate skills, while showing computes the whole battle before a player gets it.
 */
#include "devtools/replay/RBattleCheckMode.h"

#include <exception>
#include <utility>

#include "battle/rules/lane/BattleSystemVer2.h"
#include "battle/session/BattlePlayer.h"
#include "core/settings/ClientConfig.h"
#include "devtools/ToolStart.h"
#include "devtools/replay/ReplayBatch.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/packages/Package.h"
#include "model/ClientData.h"

REGISTER_COMPONENT(RBattleCheckMode);

void RBattleCheckMode::created() {
  // The first one created stays the shared instance.
  if (!instance) instance = this;
  ClientConfig::PreCheckFile();
}

void RBattleCheckMode::enabled() {
  // This empties the batch, so it has to come before the routine that fills it. The scene's name
  // lets the batch lead back here.
  ReplayBatch::Current().Begin(GetObject().GetScene()->Name());
  StartRoutine(EnterTitle());
}

Routine RBattleCheckMode::EnterTitle() {
  ClientData::Reset();
  // The packed record is shown before the title is entered, so it is shown even if that fails.
  if (!BattleReplayLogInDB.empty()) ShowBattleReplayLogData();
  if (!co_await ToolStart::EnterTitle()) co_return;
  switch (mode) {
    case Mode::Check:
      co_return co_await Test();
    case Mode::Replay:
      co_return co_await ReplayBattleByLog();
    case Mode::CheckAll:
      co_return co_await Button_GoVerifyReplayData();
  }
}

// ---- One battle

Routine RBattleCheckMode::Test() {
  if (co_await RebuildOne(BattleReplayRawData + BattleReplayRawData2)) {
    replay_.BattleSimulationByLog();
  }
}

Routine RBattleCheckMode::ReplayBattleByLog() {
  // The battle's asset is named by its package, so the packages are opened before it is loaded.
  co_await ToolStart::OpenPackages();
  const auto file = LoadAsset<TextAsset>(battleLogJsonFile);
  if (!co_await RebuildOne(file ? file->text : "")) co_return;
  replay_.Run();
  if (!battlePlayer) {
    // The finished run is left in the cache before the load, as this scene's component cannot hand
    // it over directly.
    BattleDataCache::replayBattleSystem = replay_.battleSystem;
    SceneManager::Load(replayBattleSceneName);
    co_return;
  }
  // The player gets the run with the same map and input that it was computed from, all before
  // playback starts.
  battlePlayer->SetBattleSystem(replay_.battleSystem);
  battlePlayer->SetMapData(replay_.map);
  battlePlayer->SetInitBattleData(replay_.battleData);
  battlePlayer->SetReplay(true);
  battlePlayer->StartPlayback();
}

RoutineOf<bool> RBattleCheckMode::RebuildOne(std::string json) {
  // Without takesLatest this is false at once, and the server is not asked.
  if (json.empty()) co_return takesLatest&& co_await RebuildLatest();
  BattleLog stored;
  std::string problems;
  if (!ReadJson(std::move(json), stored, &problems)) {
    LogError("The stored battle cannot be read: " + problems);
    co_return false;
  }
  ReplayBatch::Current().Take(std::move(stored));
  co_return replay_.InitializeSettings();
}

RoutineOf<bool> RBattleCheckMode::RebuildLatest() {
  ReplayBatch& batch = ReplayBatch::Current();
  std::vector<std::shared_ptr<BattleLog>> all;
  // All pages are read to their end before one is chosen. TakeNext puts each battle into a new
  // shared object, so the pointers gathered here stay valid when the next one is taken.
  while (co_await batch.CronJob_AutoBattleReplay()) {
    while (batch.TakeNext()) all.push_back(BattleDataCache::replayRawData);
  }
  // The last battle received counts as the latest. Those that cannot be rebuilt are passed over:
  // if the third of three fails, the second is tried. Take gets a copy, as it stores its own.
  for (; !all.empty(); all.pop_back()) {
    batch.Take(*all.back());
    if (replay_.InitializeSettings()) co_return true;
  }
  LogWarning("The server has no lane battle that can be run again.");
  co_return false;
}

// ---- All of them

Routine RBattleCheckMode::Button_GoVerifyReplayData() {
  ReplayBatch& batch = ReplayBatch::Current();
  while (co_await batch.CronJob_AutoBattleReplay()) {
    batch.WriteProgress();
    while (batch.TakeNext()) {
      // A battle that cannot be rebuilt is skipped, and the batch goes on with the next.
      if (replay_.InitializeSettings()) replay_.BattleSimulationByLog();
    }
  }
  co_await batch.Report();
}

// ---- Looking into a record

namespace {
// Throws for a damaged one.
ReadableReplayLog Readable(const std::string& packed) {
  const auto log = BattleReplayLog::Unpack(packed);
  ReadableReplayLog readable{.BattleReplayLogRandomSeed = log->randomSeed};
  const auto& user = log->userInfo;
  // Without user info only the random seed is filled in.
  if (!user) return readable;
  readable.BattleReplayLogGuildSkills = user->guildSkills;
  readable.BattleReplayLogTeamTrainingAbilityLevel = user->teamTrainingAbilityLevel;
  readable.BattleReplayLogYggdrasillLearnedIDs = user->yggdrasillLearnedIDs;
  for (const auto& [key, stats] : user->expeditionCollectionLevel) {
    readable.BattleReplayLogExpeditionCollectionLevel.push_back({key, stats});
  }
  readable.BattleReplayLogUltLogStrings = log->rbattleUltLogStrings;
  for (const std::string& text : log->rbattleUltLogStrings) {
    readable.BattleReplayLogUltLogs.emplace_back().FromDBString(text);
  }
  return readable;
}
}  // namespace

void RBattleCheckMode::ShowBattleReplayLogData() {
  try {
    readable = Readable(BattleReplayLogInDB);
    LogInfo(WriteJson(readable));
  } catch (const std::exception& damage) {
    // The old content is dropped, so that it is not taken for that of the damaged record.
    readable = {};
    LogWarning(std::string("The packed record cannot be read: ") + damage.what());
  }
}
