// Every client computes the same battle: again from its stored commands, and in any build.
#include <cstdlib>
#include <functional>

#include "battle/classic/PreparedBattle.h"
#include "battle/rules/BattleReplayLog.h"
#include "engine/files/Files.h"
#include "engine/values/Random.h"

namespace {
using Cache = BattleDataCache;
using TurnReplay = TurnTest;

// Decides only for the unit with card 3, which is Y in the brawl. Every fourth turn it orders
// skill 69998. In other turns it may first lay buff 1 on a random member, and then orders skill 34
// against whom ChooseMostHP names.
constexpr char kBoss[] = R"(
  if tovik.GetID(current) ~= 3 then return -1, -1 end
  if turn % 4 == 0 then return 69998, 1 end
  if math.random() < 0.3 then tovik.AddBuff(members[math.random(#members)].hash, current, 1) end
  return 34, tovik.ChooseMostHP(0)
)";

// Nearly every rule has its say, with damage from the real formulas.
Preparation Brawl() {
  // Two enemies are named X on purpose: the second gets the key "X#2", by which its commands are
  // stored. Y and Z wait for the second wave.
  return {
      .allies = {{.name = "A", .hp = 21000, .agi = 12, .elem = 0, .skills = {30}, .ultimate = 31},
                 {.name = "B", .hp = 26000, .agi = 9, .elem = 1, .skills = {33}, .buffs = {89956}},
                 {.name = "C", .hp = 17000, .mp = 70, .elem = 2, .skills = {18}, .ultimate = 32},
                 {.name = "D", .hp = 3000, .skills = {30}, .memories = {11}, .buffs = {89966}}},
      .enemies = {{.name = "X", .hp = 16000, .elem = 1, .skills = {33}, .passives = {11}},
                  {.name = "X", .hp = 9000, .mp = 90, .elem = 2, .skills = {30}, .ultimate = 31},
                  {.name = "Y", .hp = 30000, .agi = 11, .elem = 0, .card = 3, .wave = 1},
                  {.name = "Z", .hp = 12000, .skills = {30}, .ultimate = 32, .wave = 1}},
      .maxTurn = 30,
      .knightSkills = {7},
      .script = kBoss,
      .seed = 20260};
}

// Anything that the panels could give, and more.
std::vector<Order> RandomOrders(const Preparation& preparation, Random& chance) {
  // One pick in four is an ally, so that commands with an unfitting target occur as well. The
  // upper bound of Range is not included.
  const auto anyone = [&] {
    const auto& side = chance.Range(0, 4) == 0 ? preparation.allies : preparation.enemies;
    return side[chance.Range(0, static_cast<int>(side.size()))].name;
  };
  // Entries that stand twice are drawn twice as often: half of the orders come without a guild
  // skill.
  constexpr int kSkills[] = {18, 30, 30, 31, 32, 33, Order::kBack}, kGuild[] = {0, 0, 64001, 64020};
  std::vector<Order> orders;
  for (int i = 0; i < 200; ++i) {
    // Inside braces the draws happen from left to right, so one seed gives the same orders in any
    // build.
    orders.push_back({kSkills[chance.Range(0, 7)], anyone(), kGuild[chance.Range(0, 4)], anyone()});
  }
  return orders;
}

// Call it after a battle has been played and before the next one. Packing and unpacking makes sure
// that the replay sees only what the stored form keeps.
void StoreAndFetch(BATTLE_RESULT result) {
  Cache::battleReplayLog = BattleReplayLog::Unpack(Cache::battleReplayLog->Pack());
  Cache::replayRawData = std::make_shared<BattleLog>();
  Cache::replayRawData->result = result;
}

// Without orders no panel is created, so every command has to come from the record.
Preparation ReplayOf(Preparation played) {
  played.orders.clear();
  played.isReplay = true;
  return played;
}

// The file is the same for the sanitized and the optimised build. When a rule is changed on
// purpose, stored battles no longer replay; SHOW_BATTLES=1 prints the new log.
TEST_F(TurnReplay, ABrawlComesOutAsItAlwaysHas) {
  constexpr char kFile[] = "tests/battle/classic/data/brawl.log";
  PreparedBattle battle(Brawl());
  // The number of draws is compared too: a superfluous draw may change no event here and would
  // still shift later ones.
  const std::string text = battle.Text() + std::to_string(battle.draws) + " draws\n";
  if (std::getenv("SHOW_BATTLES")) battle.Print();
  // A missing file counts as an empty text, so the test fails and shows the whole log.
  EXPECT_EQ(text, ReadFile(kFile).value_or(""));
}

TEST_F(TurnReplay, ABattlePlayedByHandRunsAgainWithWavesAndWithSubBattles) {
  // B and C wait for the second wave, and A is weakened so that the first one falls more easily.
  Preparation waves = Brawl();
  waves.allies[1].wave = waves.allies[2].wave = 1;
  waves.allies[0].hp = 4000;
  Preparation bouts = Brawl();
  // i / 2 gives 0, 0, 1, 1: A and B meet both X, then C and D meet Y and Z.
  for (int i = 0; i < 4; ++i) bouts.allies[i].battle = bouts.enemies[i].battle = i / 2;
  // Now the same name occurs in both sub-battles, and the commands must not be mixed up.
  bouts.allies[2].name = "A";

  int allyWaves = 0, enemyWaves = 0, secondBouts = 0;
  for (Preparation preparation : {waves, bouts}) {
    for (int seed = 1; seed <= 12; ++seed) {
      // Orders are drawn from a generator of their own, so that they take nothing from the
      // battle's.
      Random chance(seed);
      preparation.seed = seed;
      preparation.orders = RandomOrders(preparation, chance);
      PreparedBattle played(preparation);
      // NONE is how a battle ends that has run into a problem, and there would be nothing to
      // replay.
      ASSERT_NE(played.result, BATTLE_RESULT::NONE);
      allyWaves += played.field().CurrentAllyWave;
      enemyWaves += played.field().CurrentEnemyWave;
      secondBouts += played.field().CurrentGVGIndex == 1;

      StoreAndFetch(played.result);
      PreparedBattle replayed(ReplayOf(preparation));
      ASSERT_EQ(replayed.Text(), played.Text());
      EXPECT_EQ(replayed.draws, played.draws);
      EXPECT_EQ(replayed.result, played.result);
    }
  }
  // The smallest of the three must be above 0: otherwise no seed had reached a later wave of one
  // side, or a second sub-battle, and the comparison would prove less than it says.
  EXPECT_GT(std::min({allyWaves, enemyWaves, secondBouts}), 0);
}

TEST_F(TurnReplay, EndsWithAProblemWhereCommandsAreMissingUnlessThePlayerRetreated) {
  using Turns = std::vector<BattleReplayLog::TurnCommands>;
  // Each case spoils the second turn, which has index 1 in the record and number 2 in the message.
  // The first turn stays whole. Neither 8 nor 99 is accepted as a target among the eight units.
  const struct {
    std::function<void(Turns&)> damage;
    std::string problem;
  } cases[] = {
      {[](Turns& turns) { turns.resize(1); }, "驗證失敗-沒有第2回合資料\n"},
      {[](Turns& turns) { turns[1].Remove("X#2"); }, "驗證失敗-第2回合-X#2沒有資料\n"},
      {[](Turns& turns) { turns[1]["A"].NextTarget = 8; }, "驗證失敗-第2回合-A沒有資料\n"},
      {[](Turns& turns) {
         turns[1]["UIBattleGuildSkill"] = {64001, 99};
       },
       "驗證失敗-第2回合-UIBattleGuildSkill沒有資料\n"},
  };
  for (const auto& [damage, problem] : cases) {
    for (BATTLE_RESULT stored : {BATTLE_RESULT::WIN, BATTLE_RESULT::RETREAT}) {
      // Played anew for each case, because the damage is done to the record in the cache.
      PreparedBattle played(Brawl());
      StoreAndFetch(stored);
      damage(Cache::battleReplayLog->commands);
      PreparedBattle replayed(ReplayOf(Brawl()));
      EXPECT_EQ(replayed.result, BATTLE_RESULT::NONE);
      // The first turn replays, the second one starts and then finds its commands missing.
      EXPECT_EQ(replayed.TurnsPlayed(), 2);
      // Taking the errors also empties them, without which TearDown would fail. After a retreat
      // the same gap is no error.
      EXPECT_EQ(TakeErrors(), stored == BATTLE_RESULT::WIN ? problem : "");
    }
  }
}
}  // namespace
