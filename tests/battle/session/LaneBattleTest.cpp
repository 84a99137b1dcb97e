// Whole battles on the screen, and that they come out as they do without one.
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "PlayerInBattle.h"
#include "battle/rules/BattleReplayLog.h"
#include "battle/rules/lane/BattleSystemVer2.h"
#include "battle/session/BattleSettlement.h"
#include "battle/session/ReplayCheck.h"
#include "battle/session/scene/BattleSceneSystem.h"
#include "battle/session/scene/CharacterSpineController.h"
#include "core/scenes/MySceneManager.h"
#include "engine/Log.h"
#include "engine/device/StayAwake.h"
#include "engine/graphics/Texture.h"
#include "engine/loop/Time.h"
#include "engine/values/Random.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Widget.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "masterdata/quests/BattleMapData.h"
#include "ui/framework/animated/FadeController.h"

using namespace RBattleSystem;
using Client::BattleSceneSystem;
using Cache = BattleDataCache;

namespace {

// Fights battles on the screen with random but repeatable taps, then computes the same battles
// without one and compares the logs entry by entry. The setup is fetched with Stored right after
// setting out, and its replay log is filled in later from the report that the server received.
// FightWithTaps notes each input with its wave and tick, and ComputeWithoutAScreen gives it again
// at exactly that point. The other tests watch the curtain, the camera, the replay check and the
// way back to the lobby. They share static state such as BattleDataCache, so the order of steps in
// a test matters.
constexpr int kFirstArea = PlayerInBattle::kFirstArea;
// Three waves, the last with a boss.
constexpr int kGolem = 9;

// The replay log has the commands without their waves, and does not say who was armed.
struct Input {
  // FightWithTaps copies the types of logged commands into Input, so kUltimate and kHeroineSkill
  // must equal the numbers in the replay log. kArm never comes from there.
  static constexpr int kArm = 0, kUltimate = 1, kHeroineSkill = 2;
  int wave, time, type, param;
};

// Computes a stored battle in stretches, stopping at the wave and tick of each input to apply it
// before going on. The inputs must be in the order in which they were given.
std::shared_ptr<BattleSystemVer2> ComputeWithoutAScreen(std::shared_ptr<BattleLog> stored,
                                                        const std::vector<Input>& inputs) {
  PlayerInBattle::ReplayNext(std::move(stored));
  BattleSetup setup;
  // An EXPECT, because gtest's ASSERT macros need a function that returns void.
  EXPECT_EQ(setup.Prepare(), BattleSetup::Outcome::Ready);
  auto battle = std::make_shared<BattleSystemVer2>();
  battle->Initialize(setup.MakeLaneInput());
  battle->SetEnemyAutoUseUltimateSkill(true);
  auto allow = [&](int wave, int tick) {
    battle->SetSimulateWave(wave);
    battle->SetSimulateTillTime(tick);
  };
  // The limits are set before the log is generated, so that the battle does not run past the first
  // input.
  allow(0, 0);
  battle->GenerateBattleLog();
  // Ticks start again with each wave, so the earlier wave is finished first. For an input at wave
  // 2, tick 300, wave 1 may run to its end, and then wave 2 up to 300.
  auto computeTill = [&](int wave, int tick) {
    allow(wave - 1, INT_MAX);
    battle->Advance();
    allow(wave, tick);
    battle->Advance();
  };
  for (const Input& input : inputs) {
    computeTill(input.wave, input.time);
    if (input.type == Input::kArm) battle->SwitchAutoImmediatelyUltimateSkill(input.param);
    if (input.type == Input::kHeroineSkill) battle->SetHeroineSkillIndex(input.param);
    if (input.type == Input::kUltimate) {
      // The screen's battle took this ultimate at this tick; a refusal here means that the two
      // have already drifted apart.
      EXPECT_TRUE(battle->AddUltimateSkill(input.param, input.time)) << "at " << input.time;
    }
  }
  // Wave 99 lies beyond the last one, so this computes whatever is left after the last input.
  computeTill(99, INT_MAX);
  battle->MergeAllMovingLog();
  return battle;
}

// Whole entries are written as JSON, so a comparison covers every field written and a mismatch can
// be read in the test's output.
std::vector<std::string> LinesOf(const IBattleSystem& battle) {
  std::vector<std::string> lines;
  for (const Data::BattleLogEntry* entry : battle.GetBattleLog())
    lines.push_back(WriteJson(*entry));
  return lines;
}

// Taps now and then, at any moment, and at once when a gauge fills; frames are of any length.
std::vector<Input> FightWithTaps(PlayerInBattle& player, float speed, Random& chance) {
  Client::BattlePlayer& playback = player.Playback();
  const IBattleSystem& battle = *player.Controller()->GetBattleSystem();
  std::vector<Input> inputs;
  // Gives one input and notes what became of it. If the replay log has grown, its last command
  // holds the exact tick. If not, the unit was armed or disarmed, which the log does not tell, so
  // that is noted by hand.
  auto give = [&](int type, int param) {
    if (playback.HasEnded()) return;
    const auto& commands = Cache::battleReplayLog->rbattleCommands;
    const size_t before = commands.size();
    // Read before the request, so that the input is noted under the wave in which it was given.
    const int wave = battle.GetCurrentBattleState().wave;
    type == Input::kUltimate ? playback.UnitUseUltSkillEvent(param)
                             : playback.SetHeroineSkillIndex(param);
    inputs.push_back(
        commands.size() > before
            ? Input{wave, commands.back().time, commands.back().type, commands.back().param}
            : Input{wave, playback.CommandTick(), Input::kArm, param});
  };
  std::vector<std::pair<Client::ShownUnit, int>> listeners;
  // These units ask for their ultimate in the very moment their gauge reaches 1000, in the middle
  // of a frame's work, while the random taps below come between frames.
  for (int index : {0, 2, Client::kHeroineIndex}) {
    const Client::ShownUnit unit = playback.CurrentBattleStatus()->GetUnit(index);
    listeners.emplace_back(unit, unit->mp.OnValueChangedTo.Add([&, index](int mp) {
      if (mp >= 1000) give(Input::kUltimate, index);
    }));
  }
  Painter::Rest(true);
  // The frames average about 0.043 seconds, so the limit is some 860 seconds of steps. The caller
  // checks whether the battle has ended or the limit was hit.
  for (int frame = 0; frame < 20'000 && !playback.HasEnded(); ++frame) {
    // Set before every step, so a scale set by the battle itself does not last beyond one frame.
    Time::SetScale(speed);
    if (chance.Value() < 0.03f) give(Input::kUltimate, chance.Range(0, 4));
    if (chance.Value() < 0.005f) give(Input::kHeroineSkill, chance.Range(0, 3));
    player.TheGame().Step(chance.Value() < 0.05f ? 0.25f : chance.Range(0.004f, 0.06f));
  }
  Painter::Rest(false);
  // The listeners refer to locals of this function and must be gone before it returns.
  for (const auto& [unit, number] : listeners) unit->mp.OnValueChangedTo.Remove(number);
  return inputs;
}

void ExpectShownAsComputed(PlayerInBattle& player) {
  const Data::BattleState& computed = *player.Controller()->GetCurrentBattleState();
  for (const auto& shown : player.Playback().CurrentBattleStatus()->units) {
    const Data::BattleUnit& unit = *computed.GetUnit(shown->idx);
    // The simulation may count below zero where the screen stops: a unit at -35 is shown with 0.
    EXPECT_EQ(shown->hp.Value(), std::max(0, unit.HP())) << "unit " << shown->idx;
    EXPECT_EQ(shown->shield.Value(), unit.Shield()) << "unit " << shown->idx;
    // The shown gauge may run over: 1040 on the screen matches 1000 in the simulation. The gauges
    // of the fallen are not compared.
    if (unit.HP() > 0) EXPECT_EQ(std::min(shown->mp.Value(), 1000), unit.MP()) << shown->idx;
  }
}

class AtSpeed : public testing::TestWithParam<float> {};
INSTANTIATE_TEST_SUITE_P(LaneBattle, AtSpeed, testing::Values(1, 1.5f, 2));

TEST_P(AtSpeed, APlayedBattleEqualsItsReplay) {
  PlayerInBattle player({.cards = {PlayerInBattle::kWenna, PlayerInBattle::kMarthe,
                                   PlayerInBattle::kMorag, PlayerInBattle::kAurelie},
                         .level = 2});
  player.SetOut(kFirstArea, kGolem);
  const auto stored = PlayerInBattle::Stored();
  // The seeds are 10, 15 and 20 for the three speeds, so each speed has its own taps, the same in
  // every run.
  Random chance(static_cast<uint64_t>(GetParam() * 10));
  const std::vector<Input> inputs = FightWithTaps(player, GetParam(), chance);
  ASSERT_TRUE(player.Playback().HasEnded());
  // With fewer than two accepted ultimates the comparison would say little about inputs.
  ASSERT_GE(std::ranges::count(inputs, Input::kUltimate, &Input::type), 2);
  ExpectShownAsComputed(player);

  std::vector<std::string> played;
  // The log is turned into text as the battle settles, before GoHome leaves the scene to which the
  // controller belongs.
  player.Controller()->settlement->onSettled.Add(
      [&] { played = LinesOf(*player.Controller()->GetBattleSystem()); });
  player.GoHome();
  const Json report = player.Server().Told("ExitBattle");
  stored->battleReplayLog = report["battleReplayLog"].ToText();
  const auto replay = ComputeWithoutAScreen(stored, inputs);
  const std::vector<std::string> replayed = LinesOf(*replay);
  // Must hold before the loop, which uses one index for both lists.
  ASSERT_EQ(played.size(), replayed.size());
  for (size_t i = 0; i < played.size(); ++i) ASSERT_EQ(played[i], replayed[i]);
  EXPECT_EQ(report["result"].ToInt(), replay->GetBattleLog().back()->isAllyWin ? 2 : 1);
  EXPECT_EQ(report["battleTurn"].ToInt(), replay->GetBattleResult()->timeMS);
}

TEST(LaneBattle, AStoredBattlePlaysAgainAndEndsInItsTables) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, kGolem);
  const auto stored = PlayerInBattle::Stored();
  Random chance(7);
  const std::vector<Input> inputs = FightWithTaps(player, 2, chance);
  player.GoHome();
  stored->battleReplayLog = player.Server().Told("ExitBattle")["battleReplayLog"].ToText();

  int failures = 0;
  // Counts failed checks instead of saving them. The first replay must add none, the cut one
  // exactly one.
  ReplayCheckPort::Current().SaveFailedReplay = [&] { ++failures; };
  // The computed battle is handed over for the scene to be checked against. The call also puts the
  // stored battle in line for replaying, so it has to come before the scene is entered.
  Cache::replayBattleSystem = ComputeWithoutAScreen(stored, inputs);
  LobbyMode::instance->Battle().LeaveLobby(MySceneManager::Type::BATTLE);
  player.WaitForBattle();
  std::string log;
  SetLogSink([&](LogLevel, std::string_view line) { log.append(line).push_back('\n'); });
  for (int second = 0; second < 300 && !LobbyMode::IsInLobby(); ++second) {
    if (player.Controller()) Time::SetScale(4);
    player.Wait(1);
  }
  // The sink writes to a local string, so it is taken out as soon as the replay is over.
  SetLogSink({});
  EXPECT_NE(log.find("[Tollen]大招數值一致"), log.npos) << log.substr(log.find("[Tollen]"));
  EXPECT_NE(log.find("(10101)|  0(  60015)|"), log.npos) << log.substr(log.find("[Tollen]"));
  EXPECT_NE(log.find("驗證成功!"), log.npos);
  EXPECT_EQ(failures, 0);
  // The one report is that of the fight itself; a replay is not reported.
  EXPECT_EQ(player.TimesAsked("ExitBattle"), 1);

  player.Settle();
  // Cut to 40 characters, the replay log can no longer be read in full. The check has to fail once
  // and lead back to the lobby.
  stored->battleReplayLog.resize(40);
  PlayerInBattle::ReplayNext(stored);
  LobbyMode::instance->Battle().LeaveLobby(MySceneManager::Type::BATTLE);
  player.WaitUntil([&] { return failures == 1 && LobbyMode::IsInLobby(); }, "failed check");
}

TEST(LaneBattle, IsUncoveredWhenAllItsPicturesAreThere) {
  PlayerInBattle player;
  LobbyMode::instance->Battle().EnterBattleInit({kFirstArea, 5});
  // Not with Play, which waits for the pictures before each frame. Decoding them takes real time.
  const auto isOpen = [] {
    const auto* battle = PlayerInBattle::Controller();
    return battle && battle->curtain->fadeAlpha->Alpha() < 1;
  };
  for (int frame = 0; !isOpen() && frame < 5000; ++frame) {
    // Once the battle's controller exists, a frame passes only a millisecond of game time but at
    // least ten of real time. The pictures get time to decode while the game's clock hardly moves.
    player.TheGame().Step(PlayerInBattle::Controller() ? 0.001f : 1 / 60.f);
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  ASSERT_TRUE(isOpen());
  // Looks at what would be drawn at the moment the curtain starts to lift: each texture in it must
  // be ready.
  for (const Scenery& scenery : Painter::Build()) {
    for (const DrawCall& call : scenery.calls) EXPECT_TRUE(call.texture->IsDrawable());
  }
}

// Only the horizontal position counts. Units of faction 0 are the crew, and figures that are
// missing or inactive are passed over. With no opponent standing, as between waves, the answer is
// true, since the camera has nobody to miss.
bool IsAnOpponentInThePicture() {
  const BattleSceneSystem& field = *BattleSceneSystem::Instance;
  int standing = 0;
  for (const auto& unit : PlayerInBattle::Playback().CurrentBattleStatus()->units) {
    const auto* figure = field.GetCharacter(unit->idx);
    if (unit->faction == 0 || !figure || !figure->IsActive()) continue;
    ++standing;
    const float x = field.GetCamera()->WorldToScreen(field.GetCharacterPosition(unit->idx)).x;
    if (x > 0 && x < Painter::ScreenSize().x) return true;
  }
  return standing == 0;
}

// The longest time, in seconds, for which the crew was alone in it.
float FightAlone(PlayerInBattle& player) {
  constexpr float kStep = 0.25f;
  float alone = 0, longest = 0;
  // Asked at the very start, when the gauges are not full, this arms the crew, so that ultimates
  // come by themselves.
  for (int index : {0, 1, 2, 3}) player.Playback().UnitUseUltSkillEvent(index);
  for (int step = 0; !player.Playback().HasEnded() && step < 4000; ++step) {
    // Four steps make a second, so the tutorial's button is looked for once a second.
    if (step % 4 == 0 && player.Sees("tutorialSkip")) player.Tap("tutorialSkip");
    Painter::Rest(true);
    player.TheGame().Step(kStep);
    Painter::Rest(false);
    // One step with an opponent in sight starts the count anew: three steps alone, one not and two
    // alone give a longest time of 0.75.
    alone = IsAnOpponentInThePicture() ? 0 : alone + kStep;
    longest = std::max(longest, alone);
  }
  return longest;
}

TEST(LaneBattle, TheCameraGoesWhereTheStorysOpponentsAre) {
  // These push them far along the lane.
  constexpr int kSefiya = 10103, kBruna = 10110;
  PlayerInBattle player(
      {.cards = {PlayerInBattle::kWenna, PlayerInBattle::kMarthe, kSefiya, kBruna}, .level = 38});
  constexpr int kAreas = 4, kQuests = 40;
  for (int i = 0; i < kAreas * kQuests; ++i) {
    // Runs through 40 numbers in each of 4 areas: i = 85 is quest 6 of the third area. Numbers
    // without a quest or without a battle are skipped.
    const int area = kFirstArea + i / kQuests, number = i % kQuests + 1;
    const auto quest = BattleMapData::GetInstance().GetDataInfo(area, number);
    if (!quest || !quest->hasBattle()) continue;
    // For nothing, so from one into the next without the server and the lobby.
    BattleHold({.areaID = area, .questID = number, .mode = BATTLE_MODE::MEMORY}).Keep();
    MySceneManager::SwitchScene(MySceneManager::Type::BATTLE);
    player.WaitForBattle();
    // Both sides come from beyond the edges.
    EXPECT_LT(FightAlone(player), 5) << quest->GetSubName();
  }
}

TEST(LaneBattle, FromTheLobbyToTheLobby) {
  PlayerInBattle player({.cards = {PlayerInBattle::kWenna, PlayerInBattle::kMarthe,
                                   PlayerInBattle::kMorag, PlayerInBattle::kRuvi},
                         .level = 4});
  player.SetOut(kFirstArea, kGolem);
  EXPECT_TRUE(StayAwake::IsHeld());
  player.Wait(1);
  player.Picture("battle-walking");
  player.Wait(3);
  player.Picture("battle-first-wave");
  // Kept for the checks after the waves have changed.
  const Ref<BattleSceneSystem> field = BattleSceneSystem::Instance;
  // The lane runs to the right: the heroine stands behind unit 0, and the opponents are ahead of
  // both.
  EXPECT_LT(field->GetCharacterPosition(0).x, field->GetCharacterPosition(4).x);
  EXPECT_LT(field->GetCharacterPosition(Client::kHeroineIndex).x, field->GetCharacterPosition(0).x);

  // Waves count from 0, so 2 is the third, the one with the boss.
  for (int second = 0; second < 300 && player.Playback().CurrentWave() < 2; ++second)
    player.Wait(1);
  EXPECT_FALSE(field->GetCharacter(5)->IsActive() && field->GetCharacter(4)->IsActive());
  player.Wait(6);
  player.Picture("battle-boss");
  player.FightToTheEnd();
  player.GoHome();
  // What the battle took hold of is given back on the way home: the screen may sleep again and
  // time runs at its normal speed.
  EXPECT_FALSE(StayAwake::IsHeld());
  EXPECT_EQ(Time::Scale(), 1);

  // Each point has its own unit, also the two that have the same made-up asset id.
  const Json points = player.Server().Told("ExitBattle")["restPoint"];
  // Stops the test if there are fewer, as the last point is read by its index next.
  ASSERT_EQ(points.Size(), 9u);
  EXPECT_EQ(points.At(8)["wave"], 2);
  EXPECT_EQ(points.At(5)["wave"], 1);
}

}  // namespace
