// A lane battle of five against three waves of five, over 90 seconds of game time: how long it
// takes to compute with its log, alone and with others on all cores.
#include <atomic>
#include <cstdlib>
#include <new>

#include "Figures.h"
#include "battle/rules/lane/BattleSystemVer2.h"
#include "engine/files/Files.h"
#include "masterdata/Table.h"
#include "masterdata/quests/BattleMapPoint.h"
#include "model/social/PlayerData.h"

using namespace RBattleSystem;

namespace {
// One count for each thread, so that threads neither wait for each other nor count what the others
// allocate.
thread_local size_t allocations = 0;
}
// Replaces the operator in the whole program; the standard new[] comes through here as well.
// Memory comes from malloc, so both forms of delete below have to give it back with free.
void* operator new(size_t size) {
  ++allocations;
  return std::malloc(size);
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {
// Two threads may share a core.
constexpr double kMicroseconds = 300, kCrowdedMicroseconds = 600;

// The game's own tables, so run it from the project's root.
void LoadTables() {
  // The paths are relative to the working directory. A missing or unreadable table ends the
  // program, because a battle without it would give figures that mean nothing.
  for (const char* file : {"ConfigInt.json", "ConfigDouble.json", "Card.json", "Skill.json",
                           "SkillEffect.json", "Buff.json", "ExpCurve.json"}) {
    auto text = ReadFile(std::string("content/tables/") + file);
    if (!text || !TableFile::Fill(file, *text)) std::abort();
  }
}

// Team 0 is the player's side and 1 the opponents', whose hit points are multiplied by 2.2. All
// units share one owner, made at the first call.
std::shared_ptr<Data::BattleUnit> MakeUnit(BattleContext& context, int cardID, int team) {
  static const auto owner = std::make_shared<PlayerData>();
  BattleMapPoint point;
  point.id = cardID;
  point.type = static_cast<BattleMapPoint::PointType>(team);
  point.level = 30;
  // Opponents that hold out for half a minute.
  if (team != 0) point.hpMultiple = 2.2;
  BattleUnitData unit(nullptr, &point, nullptr, owner, nullptr);
  unit.context = &context;
  return std::make_shared<Data::BattleUnit>(unit);
}

std::shared_ptr<Data::BattleData> MakeBattle(BattleContext& context, bool hasHeroine) {
  auto battle = std::make_shared<Data::BattleData>();
  battle->settings = Data::BattleSettings::FromConfig();
  // Counted in ticks, 60 to a second: 5400 / 60 is 90 seconds.
  battle->timeLimit = 5400;
  for (int card : {10104, 10102, 10103, 10101, 10105}) {
    battle->units.push_back(MakeUnit(context, card, 0));
  }
  if (hasHeroine) battle->heroineUnit = MakeUnit(context, 10109, 0);
  for (int wave = 0; wave < 3; ++wave) {
    auto& enemies = battle->enemyGroups.emplace_back();
    for (int card : {19004, 19003, 19001, 19002, 19002}) {
      enemies.push_back(MakeUnit(context, card, 1));
    }
  }
  return battle;
}

// The context has to stay the first member. Members are made in the order of their declaration,
// and both the data and the system are given the context when they are made.
struct Computer {
  explicit Computer(bool hasHeroine) : data(MakeBattle(context, hasHeroine)) {}

  BattleContext context;
  std::shared_ptr<Data::BattleData> data;
  BattleSystemVer2 system{context};

  // The buffs and the random numbers are set back before the system is initialized, so that a seed
  // gives the same battle each time although the context is used again.
  void Compute(int seed) {
    context.buffs.Reset();
    context.random.Seed(seed);
    system.Initialize(data);
    system.SetAutoUseUltimateSkill(true);
    system.SetEnemyAutoUseUltimateSkill(true);
    system.GenerateBattleLog();
  }
};

void LaneBattle(benchmark::State& state, bool hasHeroine) {
  // The comma runs LoadTables and then yields true. A static is set up once, and with eight
  // threads the others wait here until the tables are filled.
  static const bool isLoaded = (LoadTables(), true);
  benchmark::DoNotOptimize(isLoaded);
  Computer computer(hasHeroine);
  // One battle before the measure supplies the log for the figures below, and leaves the
  // first-time allocations out of the count that starts after it.
  computer.Compute(1);
  double ticks = 0;
  for (const Data::BattleLogEntry* entry : computer.system.GetBattleLog()) {
    // Only entries with the action ID 0 add to the length of the battle; the times of the others
    // are not summed.
    if (entry->uniqueActionID == 0) ticks += entry->time;
  }
  size_t before = allocations;
  uint32_t queued = computer.system.GetBattleLog().size();
  for (auto _ : state) computer.Compute(1);
  // Every thread gets here, but AtMost keeps the limit of thread 0 alone. The battle with a
  // heroine has no limit on its time.
  if (!hasHeroine) AtMost(state, state.threads() > 1 ? kCrowdedMicroseconds : kMicroseconds);
  // The named AtMost writes to a map that all threads share, and the library adds up the counters
  // of all threads, so only the first may go on.
  if (state.thread_index() > 0) return;
  state.counters["seconds of game time"] = ticks / 60;
  state.counters["log entries"] = queued;
  // Allocations for each battle, of this thread alone. The limit is a quarter of the log's entries
  // in whole numbers: 1,003 entries allow 250.
  AtMost(state, "allocations",
         static_cast<double>(allocations - before) / static_cast<double>(state.iterations()),
         queued / 4);
}
BENCHMARK_CAPTURE(LaneBattle, Plain, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(LaneBattle, WithHeroine, true)->Unit(benchmark::kMicrosecond);
// Each of the eight threads has a Computer of its own; they share only the tables and the owner of
// the units.
BENCHMARK_CAPTURE(LaneBattle, OnAllCores, false)->Unit(benchmark::kMicrosecond)->Threads(8);
}  // namespace

FIGURES_MAIN();
