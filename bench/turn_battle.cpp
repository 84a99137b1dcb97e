// A battle in turns of five against five over twenty turns, with a script and without a screen,
// from the start of its Lua state to its end.
#include <algorithm>
#include <cstdlib>

#include "Figures.h"
#include "battle/classic/UnwatchedBattle.h"
#include "engine/files/Files.h"
#include "masterdata/Table.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "model/account/UserInfo.h"
#include "model/social/PlayerData.h"

namespace {
constexpr int kTurns = 20;

// As a quest has them: a leader who looks around, and others who pick on the weakest.
constexpr char kScript[] = R"(
  if tovik.GetID(current) ~= 19005 then return 61051, tovik.ChooseLestestHP(0) end
  tovik.GetUnit(current)
  if turn % 5 == 0 and unit.hp < unit.maxHp then return 69998, 1 end
  return 61051, members[math.random(#members)].hash
)";

// The game's own, so run it from the project's root.
std::string Read(const std::string& path) {
  auto text = ReadFile("content/" + path);
  if (!text) std::abort();
  return *text;
}

TurnBattleInput MakeInput() {
  for (const std::string file : {"ConfigInt.json", "ConfigDouble.json", "Card.json", "Skill.json",
                                 "SkillEffect.json", "Buff.json", "ExpCurve.json"}) {
    if (!TableFile::Fill(file, Read("tables/" + file))) std::abort();
  }
  auto map = std::make_shared<BattleMapInformation>();
  map->maxTurn = kTurns;
  map->script = "bench";
  map->AutoSetup();
  TurnBattleInput input{.map = map,
                        .profile = std::make_shared<UserInfo>(),
                        .script = {kScript, Read("packages/script/text/defaultFunction.lua"),
                                   Read("packages/script/text/skillFunction.lua")}};
  for (int card : {10101, 10104, 10105, 10106, 10111, 19005, 19004, 19003, 19002, 19001}) {
    BattleMapPoint point;
    point.id = card;
    point.type = static_cast<BattleMapPoint::PointType>(card > 19000);
    point.level = 30;
    // Everybody lasts.
    point.hpMultiple = 200;
    auto& unit = input.units.emplace_back(std::make_shared<BattleUnitData>(
        nullptr, &point, nullptr, std::make_shared<PlayerData>(), nullptr));
    unit->assetID = "U-PLAYER_C000" + std::to_string(card);
  }
  return input;
}

void TwentyTurns(benchmark::State& state) {
  static const TurnBattleInput input = MakeInput();
  BattleContext& context = BattleContext::Main();
  for (auto _ : state) {
    BattleDataCache::ClearSetting();
    context.buffs.Reset();
    context.random.Seed(1);
    UnwatchedBattle battle(input);
    battle.Run();
    if (battle.field().TurnCount != kTurns) Fail(state, "It has ended early");
  }
  AtMost(state, 2000);
  state.counters["draws"] = context.random.GetCursor();
  state.counters["events"] = std::ranges::count(BattleDataCache::battleLog, ';');
}
BENCHMARK(TwentyTurns)->Unit(benchmark::kMicrosecond);
}  // namespace

FIGURES_MAIN();
