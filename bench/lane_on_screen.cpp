// The lane battle as players see it, against a local server: a crowded frame (draw calls are built,
// not drawn), the way in, and what twenty battles in a row leave behind.
#include <chrono>

#include "Figures.h"
#include "Memory.h"
#include "battle/rules/BattleDataCache.h"
#include "battle/session/BattleController.h"
#include "battle/session/BattlePlayer.h"
#include "battle/session/BattleSettlement.h"
#include "battle/session/scene/BattleSceneSystem.h"
#include "core/settings/ProjectConfig.h"
#include "engine/loop/FrameLoop.h"
#include "engine/values/Json.h"
#include "engine/widgets/Painter.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "player/PlayerInLobby.h"

namespace {

using namespace RBattleSystem::Client;
constexpr int kArea = 90000, kQuest = 5, kBattles = 20;
constexpr float kStep = 1 / 60.f;

void PassLessons(Account& account) {
  account["flags"].Add(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL);
}

// Null until one has started.
BattleController* RunningBattle() {
  if (!BattleSceneSystem::Instance) return nullptr;
  auto* controller = BattleSceneSystem::Instance->GetObject().GetInParents<BattleController>();
  return controller->GetBattleSystem() && !controller->battlePlayer->HasEnded() ? controller
                                                                                : nullptr;
}

// Five, two of whom shoot and one of whom lays fields, against ten; nobody falls.
std::shared_ptr<OverwriteMapResult> CrowdedMap() {
  Json points = Json::Array();
  auto add = [&](int side, int card) {
    points.Add(Json::Object(
        {{"_type", side}, {"id", card}, {"y", static_cast<int>(points.Size())}, {"hp", 900000}}));
  };
  for (int card : {10101, 10104, 10105, 10108, 10111}) add(0, card);
  for (int card : {19001, 19001, 19002, 19002, 19002, 19003, 19004, 19004, 19101, 19104})
    add(1, card);
  const Json map = Json::Object({{"areaID", kArea},
                                 {"questID", kQuest},
                                 {"level", 1},
                                 {"maxTurn", 9000000},
                                 {"pointObject", points}});
  return std::make_shared<OverwriteMapResult>(
      OverwriteMapResult{.areaID = kArea, .mapData = Json(Json::List{map}).Write()});
}

void ACrowdedFrame(benchmark::State& state) {
  PlayerInLobby player(PassLessons);
  LobbyMode::instance->Battle().EnterBattleInit(
      {.areaID = kArea, .questID = kQuest, .sentMap = CrowdedMap()});
  player.WaitUntil(RunningBattle, "battle");
  player.Wait(8);
  const Ref<IBattleUISystem> display = RunningBattle()->battlePlayer->battleUISystem;
  const Ref<BattleSceneSystem> field = BattleSceneSystem::Instance;
  Painter::Rest(true);
  size_t frames = 0, mostCalls = 0;
  for (auto _ : state) {
    // Each floats for most of a second.
    if (display) {
      display->PopEffectResultText(field->GetCharacterTop(static_cast<int>(frames % 15)), 1284,
                                   EffectResultType::Damage, 1);
    }
    FrameLoop::Step(kStep);
    size_t now = 0;
    for (const Scenery& scenery : Painter::Build()) now += scenery.calls.size();
    ++frames;
    mostCalls = std::max(mostCalls, now);
  }
  AtMost(state, 0.5);
  AtMost(state, "draw calls", static_cast<double>(mostCalls), 60);
}
BENCHMARK(ACrowdedFrame)->Unit(benchmark::kMillisecond)->Iterations(1200);

// From where the lobby has the server's yes.
void FromTheReplyToTheFirstFrame(benchmark::State& state) {
  PlayerInLobby player(PassLessons);
  for (auto _ : state) {
    BattleHold({kArea, kQuest}).Keep();
    const auto start = std::chrono::steady_clock::now();
    LobbyMode::instance->GetObject().GetOrAdd<LobbyBattle>().EnterBattleGoBattleScene();
    while (!RunningBattle()) player.Wait(kStep);
    Painter::Build();
    state.SetIterationTime(
        std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    RunningBattle()->BackToLobby();
    player.WaitUntil(LobbyMode::IsInLobby, "lobby");
    player.Settle();
  }
  AtMost(state, 300);
}
BENCHMARK(FromTheReplyToTheFirstFrame)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);

// What is held after the last, for each byte that was held after the second.
void TwentyBattlesInARow(benchmark::State& state) {
  PlayerInLobby player(PassLessons);
  LobbyMode::instance->Battle().EnterBattleInit({kArea, kQuest});
  double second = 0, last = 0;
  int battles = 0;
  for (auto _ : state) {
    player.WaitUntil(RunningBattle, "battle");
    const Ref<BattleController> battle = RunningBattle();
    player.Wait(20);
    battle->TriggerBattleEndWin();
    player.WaitUntil([&] { return battle->settlement->isEndingWhenBackLobby; }, "result");
    last = GameMegabytes();
    if (++battles == 2) second = last;
    // The quest has fewer tries a day, and the sparks of a day are for fewer.
    player.OnServer([](Account& account) {
      account["playLogs"] = Json::Array();
      account.AddPoints("ap", 100);
    });
    battle->settlement->SettleAutoAgainCB();
  }
  if (battles == kBattles) AtMost(state, "times the memory after two", last / second, 1.02);
}
BENCHMARK(TwentyBattlesInARow)->Unit(benchmark::kMillisecond)->Iterations(kBattles)->Repetitions(1);

}  // namespace

FIGURES_MAIN();
