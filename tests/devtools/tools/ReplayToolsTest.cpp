// Battles are played against the local server, and the tools then check what it has kept.
#include <gtest/gtest.h>

#include "battle/classic/TurnBaseBattleController.h"
#include "battle/classic/screen/PlayerInTurns.h"
#include "battle/rules/lane/BattleSystemVer2.h"
#include "battle/session/UltimateLog.h"
#include "devtools/replay/RBattleCheckMode.h"
#include "devtools/replay/ReplayBatch.h"
#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/objects/Scene.h"
#include "engine/values/Clock.h"
#include "engine/values/Random.h"
#include "engine/widgets/Painter.h"
#include "localserver/Replays.h"

namespace {
using RBattleSystem::Client::kHeroineIndex;
// Three waves, the last with a boss.
constexpr int kGolem = 9;

// The same device, started anew in a tool's scene.
class Tool {
 public:
  // The qualified call runs Player's own StartAgain even if a derived player overrides it. The
  // sink is set before the scene is loaded, so the scene's first lines are caught too. It holds
  // this object's address, so a Tool must stay where it was made.
  Tool(Player& player, const char* scene) : player_(player) {
    player.Player::StartAgain();
    SetLogSink([this](LogLevel, std::string_view line) { log.append(line) += '\n'; });
    SceneManager::Load(scene);
  }
  // The sink writes into this object and has to go before the log does. Removing it clears
  // whatever sink is set, so one Tool must end before the next is made.
  ~Tool() {
    SetLogSink({});
    if (testing::Test::HasFailure()) std::cerr << log;
  }

  // Searches all that was logged since the tool started. A line said earlier satisfies WaitFor at
  // once, so it cannot wait for a second occurrence.
  bool HasSaid(const std::string& text) const { return log.find(text) != log.npos; }
  void WaitFor(const std::string& text) {
    player_.WaitUntil([&] { return HasSaid(text); }, text, 60);
  }
  // Gives the tool up to 900 waits of 1 to end the game by itself, and speeds up time whenever a
  // classic battle is on. Running out of rounds fails the test but does not stop it: what the
  // server was told is still returned.
  Json WaitForReport() {
    for (int second = 0; second < 900 && !player_.TheGame().IsOver(); ++second) {
      if (PlayerInTurns::Turns()) Time::SetScale(8);
      player_.Wait(1);
    }
    EXPECT_TRUE(player_.TheGame().IsOver());
    return player_.Server().Told("SaveProblemReplay");
  }

  std::string log;

 private:
  Player& player_;
};

// Takes the record with the highest key, so there must be at least one battle. After Plant, that
// is the planted copy and no longer the one fought, which is why the tests fetch the honest battle
// first.
Json LatestBattle(Player& player) {
  Store& store = player.Server().Records();
  Json latest;
  store.Transact([&] { latest = store.All("battles").rbegin()->second; });
  return latest;
}

// Keeps a changed copy of a battle under another player's name.
void Plant(Player& player, Json battle, const std::string& UID,
           const std::function<void(Json& battle, BattleReplayLog& log)>& change = {}) {
  const std::string packed = battle["battleReplayLog"].ToText();
  const auto log = BattleReplayLog::Unpack(packed);
  if (change) change(battle, *log);
  // A change may touch the unpacked log or replace the packed text itself. If the text is still
  // the old one, the log is packed again with its changes; if it was replaced, as with "x", it is
  // kept, since packing here would undo the damage.
  if (battle["battleReplayLog"] == packed) battle.Set("battleReplayLog", log->Pack());
  battle.Set("UID", UID);
  Store& store = player.Server().Records();
  store.Transact([&] {
    // The key is the count plus one, padded to nine digits so that order by text is order by
    // number: with 9 battles stored, "000000010" follows "000000009". This relies on keys without
    // gaps, or an existing battle would be overwritten.
    const std::string number = std::to_string(store.All("battles").size() + 1);
    store.Edit("battles", std::string(9 - number.size(), '0') + number) = battle;
  });
}

// A set, so several failures under one name count once and their order does not matter.
std::set<std::string> NamedIn(const Json& report) {
  std::set<std::string> names;
  for (const Json& failure : report["checkFailedList"].Items()) {
    names.insert(failure["Uid"].ToText());
  }
  return names;
}

// Taps at any moment: some fire, others arm or disarm.
void FightOn(PlayerInBattle& player, int seed, int frames = 20'000) {
  // Taps and step lengths all come from this one seeded source, so a seed gives the same sequence
  // of choices each run. Adding or reordering a draw changes every later one.
  Random chance(static_cast<uint64_t>(seed));
  auto& playback = player.Playback();
  Painter::Rest(true);
  for (int frame = 0; frame < frames && !playback.HasEnded(); ++frame) {
    if (chance.Value() < 0.15f) playback.UnitUseUltSkillEvent(chance.Range(0, 4));
    if (chance.Value() < 0.03f) playback.UnitUseUltSkillEvent(kHeroineIndex);
    if (chance.Value() < 0.01f) playback.SetHeroineSkillIndex(chance.Range(0, 3));
    // Steps average 0.11, so the default 20'000 frames allow about 2200 of game time, while 250
    // frames cover about 27.
    player.TheGame().Step(chance.Range(0.02f, 0.2f));
  }
  Painter::Rest(false);
  // A battle that outlasts its frames is ended as a retreat before going home. Callers use a small
  // number of frames to get a short battle this way.
  if (!playback.HasEnded()) player.Controller()->TriggerBattleEndRetreat();
  player.GoHome();
}

void FightWithTaps(PlayerInBattle& player, int seed, int frames = 20'000) {
  player.SetOut(PlayerInBattle::kFirstArea, kGolem);
  FightOn(player, seed, frames);
}

const PlayerInBattle::Crew kWeakCrew{.level = 2};

TEST(LaneTool, PassesHonestBattlesAndNamesTheOthers) {
  PlayerInBattle player(kWeakCrew);
  FightWithTaps(player, 1, 250);
  for (int seed : {2, 3, 4}) FightWithTaps(player, seed);
  const Json honest = LatestBattle(player);
  // Four battles fought, 18 copies and three spoilt ones make the 25 expected below. Being more
  // than 20, they make the tool fetch a second lot, which the lines "0 / 20" and "20 / 25" show.
  for (int i = 0; i < 18; ++i) Plant(player, honest, "U-COPY");
  Plant(player, honest, "U-HASTY", [](Json&, BattleReplayLog& log) {
    // A failed ASSERT leaves just this lambda: Plant still stores the battle and the test goes on,
    // though marked as failed.
    ASSERT_GE(log.rbattleUltLogStrings.size(), 3u);
    // Before any gauge is full.
    log.rbattleUltLogStrings.insert(log.rbattleUltLogStrings.begin(),
                                    RBattleReplayLogCommand{.time = 5}.ToDBString());
  });
  Plant(player, honest, "U-TORN", [](Json& battle, auto&) { battle.Set("battleReplayLog", "x"); });
  // The quest is changed in the record around the log, so the log itself stays readable and the
  // failure comes from the quest alone.
  Plant(player, honest, "U-LOST", [](Json& battle, auto&) { battle.Set("questID", 9999); });

  player.ExpectError("originLog:");
  Tool tool(player, "993_RBattleCheckAll");
  // The battles are handed out only after the tool has failed to get them once, so the run also
  // covers its retry.
  tool.WaitFor("QueryBattleReplay API Failed, retry...");
  HandOutBattles(player.Server());
  // The server refuses the report, yet what it was told can still be read, so both the report and
  // the tool's complaint are checked.
  player.Server().Misbehave({.path = "SaveProblemReplay", .refusal = -1});
  const Json report = tool.WaitForReport();
  EXPECT_EQ(NamedIn(report), (std::set<std::string>{"U-HASTY", "U-LOST", "U-TORN"}));
  EXPECT_EQ(report["allReplayCount"], 25);
  // U-LOST was planted last, so its failure is expected at the end of the list.
  const Json last = report["checkFailedList"].Items().back();
  EXPECT_NE(last["Problem"].ToText().find("quest:9999"), std::string::npos);
  EXPECT_NE(last["RandomSeed"], 0);
  EXPECT_FALSE(tool.HasSaid("Passed over"));
  for (const char* line : {"當前處理資料數：0 / 20", "當前處理資料數：20 / 25",
                           " / 25 Data have CheckProblem", "SaveProblemReplay API Failed"}) {
    EXPECT_TRUE(tool.HasSaid(line)) << line;
  }
}

// The last ultimate in the order of the log wins, not the one with the largest tick, because ticks
// begin at 0 again in each wave. Without any ultimate the result is 0.
int TickOfLastUltimate(const RBattleSystem::Data::BattleLogList& log) {
  int tick = 0;
  for (const auto* entry : log) {
    if (entry->actType == RBattleSystem::Data::BattleActionType::UltimateSkill) tick = entry->time;
  }
  return tick;
}

// Fights the stored battle anew without a screen, with another seed and other taps.
BattleLog FightAnew(BattleLog stored, int seed) {
  const auto log = BattleReplayLog::Unpack(stored.battleReplayLog);
  log->randomSeed = seed;
  stored.battleReplayLog = log->Pack();
  // The replay is set up from what the batch holds, so the battle with its new seed has to be
  // taken before InitializeSettings.
  ReplayBatch::Current().Take(stored);
  LaneReplay input;
  EXPECT_TRUE(input.InitializeSettings());
  RBattleSystem::BattleSystemVer2& battle = *input.battleSystem;
  battle.Initialize(input.battleData);
  battle.SetEnemyAutoUseUltimateSkill(true);
  // Both limits stand at 0 before the log is begun, so the loop below can raise them bit by bit
  // and place its commands between the advances.
  battle.SetSimulateWave(0);
  battle.SetSimulateTillTime(0);
  battle.GenerateBattleLog();
  Random chance(static_cast<uint64_t>(seed));
  // Drawn once for the whole battle: near 0.01 an actor is hardly ever asked to act, near 0.9
  // almost every time.
  const float eagerness = chance.Range(0.01f, 0.9f);
  // Each round offers commands at the current tick, raises the limit and advances. When the wave
  // has changed, the tick starts from 0 again. The loop ends when the battle stops generating its
  // log.
  for (int wave = 0, tick = 0, awaited = 0; battle.IsGeneratingBattleLog();) {
    for (int actor : {2, 0, kHeroineIndex, 3, 1}) {
      if (tick < awaited) break;
      // A draw above the eagerness skips the actor, and an accepted command needs nothing more.
      // Only a refused one goes on to the next line, where odd seeds switch the actor to act by
      // itself.
      if (chance.Value() > eagerness || battle.AddUltimateSkill(actor, tick)) continue;
      if (seed % 2) battle.SwitchAutoImmediatelyUltimateSkill(actor);
    }
    if (chance.Value() < 0.02f) battle.SetHeroineSkillIndex(chance.Range(0, 3));
    battle.SetSimulateWave(wave);
    // While a tick is awaited, no commands are given and the limit jumps straight to it. With 40
    // awaited, the tick goes from 0 to 40 in one round, and the next round gives its commands at
    // exactly 40; after that it grows by random steps again.
    tick = tick < awaited ? awaited : tick + chance.Range(1, 12);
    battle.SetSimulateTillTime(tick);
    battle.Advance();
    if (battle.GetCurrentBattleState().wave == wave) continue;
    ++wave, tick = 0;
    // Some go on at the very tick at which the wave before was decided.
    if (seed % 3 == 0) awaited = TickOfLastUltimate(battle.GetBattleLog());
  }
  // The old commands belong to the stored battle. They are replaced by those that this battle's
  // own log shows, so that the record matches its new seed.
  log->rbattleUltLogStrings.clear();
  for (const auto& used :
       UltimateLog::Collect(battle.GetBattleLog(), UltimateLog::Effects::Immediate).commands) {
    log->rbattleUltLogStrings.push_back(used.ToDBString());
  }
  stored.battleReplayLog = log->Pack();
  return stored;
}

TEST(LaneTool, FindsTheWaveAndTheMomentOfEveryCommand) {
  PlayerInBattle player(kWeakCrew);
  // One frame is enough: the battle serves as a template, whose seed and commands FightAnew
  // replaces. Its result is then set to a win in place of the retreat.
  FightWithTaps(player, 1, 1);
  BattleLog stored;
  ASSERT_TRUE(ReadJson(LatestBattle(player).Write(), stored));
  stored.result = BATTLE_RESULT::WIN;
  ReplayBatch& batch = ReplayBatch::Current();
  LaneReplay replay;
  int inLaterWaves = 0, atTheSameTick = 0, armed = 0;
  for (int seed = 1; seed <= 150; ++seed) {
    batch.Take(FightAnew(stored, seed));
    ASSERT_TRUE(replay.InitializeSettings());
    replay.BattleSimulationByLog();
    ASSERT_TRUE(batch.CheckFailedList.empty()) << "seed " << seed;
    // Hold the time and log index of the command before, beginning anew for each battle.
    int tick = 0, place = 0;
    for (const auto& used : BattleDataCache::battleReplayLog->rbattleUltLogs) {
      // An equal time with a log index more than 100 further on counts as a command at the same
      // tick of a later wave: after time 40 at index 10, time 40 at index 130 counts. This must be
      // read before the next line replaces the tick.
      atTheSameTick += used.time == tick && used.logIndex > place + 100;
      // Time running backwards means a new wave: 40 followed by 12 adds one. The exchange also
      // stores the new time for the next command.
      inLaterWaves += used.time < std::exchange(tick, used.time);
      place = used.logIndex;
      armed += used.type == 1 && used.param < 4;
    }
  }
  // These floors keep the test meaningful: if the random battles no longer produced the hard
  // cases, the checks above would pass without having tried them.
  EXPECT_GT(inLaterWaves, 50);
  EXPECT_GT(atTheSameTick, 5);
  EXPECT_GT(armed, 50);
}

TEST(LaneTool, ChecksTheLatestBattleAndShowsIt) {
  PlayerInBattle player(kWeakCrew);
  FightWithTaps(player, 5);
  HandOutBattles(player.Server());
  {
    Tool tool(player, "993_RBattleCheck");
    tool.WaitFor("BattleSimulationByLog End");
    EXPECT_TRUE(tool.HasSaid("originLog:{"));
    RBattleCheckMode& mode = *RBattleCheckMode::instance;
    mode.BattleReplayLogInDB = LatestBattle(player)["battleReplayLog"].ToText();
    mode.ShowBattleReplayLogData();
    EXPECT_EQ(LatestBattle(player)["randomSeed"], mode.readable.BattleReplayLogRandomSeed);
    EXPECT_FALSE(mode.readable.BattleReplayLogUltLogs.empty());
    // Cuts the packed text short, so that the same call now has to report an unreadable record
    // instead of filling the fields.
    mode.BattleReplayLogInDB.resize(40);
    mode.ShowBattleReplayLogData();
    EXPECT_TRUE(tool.HasSaid("The packed record cannot be read"));
  }
  Tool tool(player, "994_RBattleReplay");
  player.WaitUntil([] { return PlayerInBattle::Controller(); }, "battle", 90);
  player.Wait(6);
  player.Picture("tools_replay");
  // The panels do without an account.
  for (const char* button : {"battle_pause", "rows/1"}) {
    player.Tap(button);
    player.Wait(0.4f);
  }
  EXPECT_TRUE(player.Sees("stats/hp/value"));
  player.PressBack();
  player.Wait(0.4f);
  for (const char* button : {"battle_resume", "battle_stamps", "0002_64003"}) {
    player.Tap(button);
    player.Wait(0.4f);
  }
  // The battle is over when its controller is gone. The speed is set again in each round, so a
  // change made by the battle does not last.
  for (int second = 0; second < 300 && player.Controller(); ++second) {
    Time::SetScale(6);
    player.Wait(1);
  }
  EXPECT_TRUE(tool.HasSaid("[Tollen]大招數值一致"));
  EXPECT_EQ(SceneManager::Active().Name(), "994_RBattleReplay");
}

TEST(LaneTool, ChecksABattleThatItIsGivenInTwoHalves) {
  PlayerInBattle player(kWeakCrew);
  FightWithTaps(player, 5);
  const std::string stored = LatestBattle(player).Write();
  // The server hands out nothing.
  Tool tool(player, "993_RBattleCheck");
  // The tool must have started before its fields are filled, as its mode is reached through the
  // instance on the next line.
  tool.WaitFor("資料初始化");
  // The halves meet without gap or overlap for odd lengths too: 7 characters become 3 and 4.
  RBattleCheckMode::instance->BattleReplayRawData = stored.substr(0, stored.size() / 2);
  RBattleCheckMode::instance->BattleReplayRawData2 = stored.substr(stored.size() / 2);
  tool.WaitFor("BattleSimulationByLog End");
  EXPECT_TRUE(tool.HasSaid("originLog:{"));
  EXPECT_TRUE(ReplayBatch::Current().CheckFailedList.empty());
}

TEST(ClassicTool, PlaysEachBattleAndNamesOneWithoutItsCommands) {
  PlayerInTurns player({.level = 40, .questsWon = 0});
  // Puts a lane battle among the records of the classic tool. With the classic one and three
  // planted copies this makes the 5 of "5 / 5", of which two are to fail.
  FightWithTaps(player, 1, 10);
  player.Enter(PlayerInTurns::kLastInLine);
  player.SkipStory();
  player.WaitForWheel();
  player.Tap("turn_autoAll");
  player.WatchToTheResult();
  const Json honest = LatestBattle(player);
  Plant(player, honest, "U-MUTE", [](Json&, BattleReplayLog& log) { log.commands.clear(); });
  Plant(player, honest, "U-TORN", [](Json& battle, auto&) { battle.Set("battleReplayLog", "x"); });
  Plant(player, honest, "U-COPY");
  HandOutBattles(player.Server());

  player.ExpectError("驗證失敗");
  Tool tool(player, "996_ReplayCheck");
  player.WaitUntil([] { return PlayerInTurns::Turns(); }, "battle", 90);
  player.Wait(3);
  player.Picture("tools_classic");
  const Json report = tool.WaitForReport();
  EXPECT_EQ(NamedIn(report), (std::set<std::string>{"U-MUTE", "U-TORN"}));
  for (const char* line : {"驗證成功!", "當前處理資料數：5 / 5", "2 / 5 Data have CheckProblem"}) {
    EXPECT_TRUE(tool.HasSaid(line)) << line;
  }
}

TEST(ClassicTool, PassesAMatchOfThree) {
  PlayerInTurns player({.level = 40});
  player.EnterTheArena("player3v3");
  player.WaitFor("BATTLE 1");
  player.WaitForWheel();
  player.Tap("turn_autoAll");
  player.WatchToTheResult();
  HandOutBattles(player.Server());

  Tool tool(player, "996_ReplayCheck");
  EXPECT_TRUE(NamedIn(tool.WaitForReport()).empty());
  // An empty list of failures would also come from a tool that checked nothing, so this line is
  // needed to show that a battle was verified.
  EXPECT_TRUE(tool.HasSaid("驗證成功!"));
}

TEST(LaneTool, PassesABoutOfTheArena) {
  PlayerInBattle player;
  player.ChallengeInTheArena();
  FightOn(player, 6);
  HandOutBattles(player.Server());

  Tool tool(player, "993_RBattleCheckAll");
  EXPECT_TRUE(NamedIn(tool.WaitForReport()).empty());
  EXPECT_TRUE(tool.HasSaid("originLog:{"));
}

TEST(ReplayTools, EndWhenTheServerIsClosedAndCountDaysAsHours) {
  Player player({.loadsScene = false});
  player.Server().Misbehave({.path = "GetClientInfo", .refusal = -1});
  const DateTime start = Clock::UtcNow();
  // The clock is fixed before the tool starts, so that its start time is exactly this value and
  // the time spent can be computed to the second.
  Clock::Fix(start);
  Tool tool(player, "996_ReplayCheck");
  player.WaitUntil([&] { return player.TheGame().IsOver(); }, "end");
  EXPECT_TRUE(tool.HasSaid("伺服器維修中"));
  // 184 seconds are 3 minutes and 4 seconds, and 25 hours stay 25 hours instead of becoming a day
  // and an hour.
  Clock::Fix(start + TimeSpan::FromSeconds(25 * 3600 + 184));
  EXPECT_EQ(ReplayBatch::Current().GetSpendTime(), "25小時3分4秒");
  // The clock is shared by the whole program and would stay fixed for later tests.
  Clock::Use({});
}
}  // namespace
