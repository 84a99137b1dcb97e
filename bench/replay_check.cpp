// How many stored lane battles the check gets through: each is unpacked, rebuilt, run and compared.
// The battle is a boss's, with three waves, as it was played against a local server.
#include "Figures.h"
#include "battle/session/BattleController.h"
#include "battle/session/BattlePlayer.h"
#include "battle/session/scene/BattleSceneSystem.h"
#include "core/settings/ProjectConfig.h"
#include "devtools/replay/LaneReplay.h"
#include "devtools/replay/ReplayBatch.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "player/PlayerInLobby.h"

namespace {
using namespace RBattleSystem::Client;
// Plays one real battle through the lobby, then replays its stored log over and over. Fight enters
// the battle, sets off skills and waits until the local server's store holds the report.
// CheckLaneBattle hands that log to the batch, has the replay rebuild and simulate it, and looks
// for failures once all rounds are done.
constexpr int kArea = 90000, kQuest = 9;

// Returns null until there is both a scene and a battle system, so Fight can poll it while the
// battle loads.
BattlePlayer* Playback() {
  if (!BattleSceneSystem::Instance) return nullptr;
  auto* controller = BattleSceneSystem::Instance->GetObject().GetInParents<BattleController>();
  return controller->GetBattleSystem() ? controller->battlePlayer.Get() : nullptr;
}

BattleLog Fight(PlayerInLobby& player) {
  LobbyMode::instance->Battle().EnterBattleInit({kArea, kQuest});
  player.WaitUntil([] { return Playback() != nullptr; }, "battle");
  for (const auto& unit : Playback()->CurrentBattleStatus()->units) {
    // Sets off the skill for the units of faction 0 alone. The counter at the end shows how many
    // such entries the log holds.
    if (unit->faction == 0) Playback()->UnitUseUltSkillEvent(unit->idx);
  }
  BattleLog stored;
  Store& store = player.Server().Records();
  const auto isKept = [&] {
    store.Transact([&] {
      // Every entry is read into the same log, so the last one stays. An empty UID means that no
      // report has arrived yet.
      for (const auto& [key, battle] : store.All("battles")) ReadJson(battle.Write(), stored);
    });
    return !stored.UID.empty();
  };
  player.WaitUntil(isKept, "report", 600);
  return stored;
}

void CheckLaneBattle(benchmark::State& state) {
  PlayerInLobby player(
      [](Account& account) { account["flags"].Add(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL); });
  const BattleLog stored = Fight(player);
  ReplayBatch& batch = ReplayBatch::Current();
  LaneReplay replay;
  for (auto _ : state) {
    // The log must be in the batch before InitializeSettings, which takes no argument of its own.
    batch.Take(stored);
    if (!replay.InitializeSettings()) return Fail(state, "it cannot be rebuilt");
    replay.BattleSimulationByLog();
  }
  if (!batch.CheckFailedList.empty()) Fail(state, "an honest battle has failed");
  AtMost(state, 1000);
  state.counters["ultimate skills"] =
      static_cast<double>(BattleDataCache::battleReplayLog->rbattleUltLogs.size());
}
BENCHMARK(CheckLaneBattle)->Unit(benchmark::kMicrosecond)->Iterations(2000);
}  // namespace

FIGURES_MAIN();
