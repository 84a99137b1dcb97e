// What lies over a lane battle, used by touch.
#include <gtest/gtest.h>

#include "battle/rules/BattleReplayLog.h"
#include "battle/rules/lane/BattleData.h"
#include "battle/rules/lane/BattleLogEntry.h"
#include "battle/session/PlayerInBattle.h"
#include "battle/session/hud/BattleWidgetSystem.h"
#include "core/scenes/EventNote.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ProjectConfig.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/ProgressBar.h"
#include "model/ClientData.h"
#include "net/AccountAPI.h"
#include "story/tutorial/TutorialSystem.h"

using namespace RBattleSystem::Client;

namespace {

// The last two are quest numbers in the first area.
constexpr int kFirstArea = PlayerInBattle::kFirstArea, kTwoWaves = 5, kGolem = 9;

// Asks for the current state at each call. The crew has the indices from 0 and the opponents those
// from 4.
ShownUnit Unit(int index) {
  return PlayerInBattle::Playback().CurrentBattleStatus()->GetUnit(index);
}

// Fills the gauge of a great skill through the event that lessons use, so no blows have to be
// waited for.
void FillNerve(int index) {
  EventNote::EventNote::TriggerEvent(EventNote::EventName::Tutorial_BattleModifyUnitMP,
                                     EventNote::Tutorial_BattleModifyUnitMPEventData(index, 1000));
}

void WaitForBlows(PlayerInBattle& player) {
  player.WaitFor("floating/result/damage");
  // The first damage number shows that fighting has begun; the rest lets it get going.
  player.Wait(1.5f);
}

// 3700 seconds are 61 minutes and 40 seconds, and the full hour is dropped. A negative time shows
// its amount, so -61 reads 01:01.
TEST(Display, TheClockDropsHoursAndSigns) {
  EXPECT_EQ(CountdownText(75.5f), "01:15");
  EXPECT_EQ(CountdownText(3700), "01:40");
  EXPECT_EQ(CountdownText(-61), "01:01");
}

TEST(Display, APlateArmsAndFiresAGreatSkill) {
  PlayerInBattle player({.level = 2});
  player.SetOut(kFirstArea, kGolem);
  player.WaitFor("button_unitUtl_0");
  // Touched before the gauge is full, a plate only arms itself and the skill waits.
  player.Tap("button_unitUtl_1");
  EXPECT_TRUE(Unit(1)->autoImmediately.Value());
  EXPECT_TRUE(player.Sees("plate/armed"));
  WaitForBlows(player);
  FillNerve(0);
  player.WaitFor("Ready");
  player.Wait(0.4f);
  player.Picture("hud");

  player.Tap("button_unitUtl_0");
  player.WaitFor("band/name");
  player.Wait(0.6f);
  player.Picture("hud-cut-in");
  // The main camera is off while the staged scene plays, so its absence marks the scene.
  player.WaitUntil([] { return !Camera::Main(); }, "the staged scene");
  player.Wait(1.45f);
  EXPECT_TRUE(player.Sees("floating/result"));
  player.Picture("hud-sequence");
  // Playback stays paused through cut-in and scene, and goes on only after both.
  player.WaitUntil([&] { return !player.Playback().paused.Value(); }, "the battle going on");
  EXPECT_TRUE(Camera::Main());
  EXPECT_FALSE(player.Sees("announcement/banner"));

  // The cut-in comes once only.
  FillNerve(0);
  player.Tap("button_unitUtl_0");
  bool sawCutIn = false;
  // The left side of the comma notes the cut-in at each look, and the right side alone decides
  // when to stop.
  player.WaitUntil([&] { return sawCutIn |= player.Sees("band/name"), !Camera::Main(); }, "scene");
  EXPECT_FALSE(sawCutIn);
}

// While one cut-in runs, the other plates must still accept a touch, and the plate that started it
// must not be armed again.
TEST(Display, PlatesTakeTouchesInACutInToo) {
  PlayerInBattle player({.level = 2});
  player.SetOut(kFirstArea, kGolem);
  WaitForBlows(player);
  // Three full gauges, so that the touches below could each fire a skill.
  for (int index : {0, 1, 2}) FillNerve(index);
  player.Tap("button_unitUtl_0");
  player.WaitFor("band/name");
  for (const char* plate : {"button_unitUtl_1", "button_unitUtl_2", "button_unitUtl_0"}) {
    player.Tap(plate);
  }
  EXPECT_FALSE(Unit(0)->autoImmediately.Value()) << "the second touch of a quick player";
  const auto& commands = BattleDataCache::battleReplayLog->rbattleCommands;
  for (int index : {1, 2}) {
    const bool isGranted = std::ranges::count(commands, index, &RBattleReplayLogCommand::param) > 0;
    // A touch is either granted already and in the log, or still waiting as armed. Both at once
    // would fire it twice, and neither would lose it.
    EXPECT_NE(isGranted, Unit(index)->autoImmediately.Value()) << index;
  }
}

// Whether a camera shows the cut-in.
bool ShowsCutIn(const PlayerInBattle& player) {
  // The name may exist while its camera is off, so finding the object alone is not enough.
  const Object* name = player.Find("band/name");
  return name && Camera::ForLayer(name->Layer());
}

// The first round retreats during the cut-in, the second during the staged scene, where the main
// camera is off and has to come back.
TEST(Display, AGreatSkillGivesWayToThePauseAndEndsWithTheBattle) {
  PlayerInBattle player({.level = 2});
  ClientConfig::Set("system_battle_cutin", 1);
  for (const bool isStaged : {false, true}) {
    player.SetOut(kFirstArea, kGolem);
    WaitForBlows(player);
    FillNerve(0);
    player.Tap("button_unitUtl_0");
    player.WaitFor("band/name");
    player.Wait(0.4f);
    player.PressBack();
    player.Wait(0.4f);
    // The pause hides the cut-in without destroying it, so that it can go on afterwards.
    EXPECT_FALSE(ShowsCutIn(player));
    player.Picture("hud-pause-in-cut-in");
    player.Tap("battle_resume");
    EXPECT_TRUE(ShowsCutIn(player));
    // What the cut-in switches off itself stays off.
    Camera* camera = Camera::ForLayer(player.Find("band/name")->Layer());
    // Switched off by hand, as the cut-in would do at its own end. Resuming must not keep forcing
    // the camera on.
    camera->SetEnabled(false);
    player.Wait(0.1f);
    EXPECT_FALSE(ShowsCutIn(player));
    camera->SetEnabled(true);
    if (isStaged) player.WaitUntil([] { return !Camera::Main(); }, "the staged scene");
    player.PressBack();
    player.Tap("battle_retreat");
    player.Tap("popup_yes");
    // Checked without a wait, since the cut-in has to go as soon as the retreat is confirmed.
    EXPECT_FALSE(player.Sees("band/name"));
    player.WaitFor("You turned back.");
    EXPECT_TRUE(Camera::Main());
    player.Wait(0.5f);
    player.Picture("hud-retreat");
    player.Tap("result_home");
    player.WaitForLobby();
  }
}

// Tries the key at the start, just after the win is triggered and at the result.
TEST(Display, TheBackKeyNeverOffersToLeaveTheGame) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, kTwoWaves);
  const auto pressBack = [&player] {
    player.PressBack();
    player.Wait(0.3f);
    // The question about leaving the game would bring this button.
    EXPECT_FALSE(player.Sees("popup_yes")) << player.AllText();
  };
  pressBack();
  player.WaitFor("battle_pause");
  player.Controller()->TriggerBattleEndWin();
  pressBack();
  player.WaitFor("result_hurry");
  pressBack();
}

TEST(Display, AnOpponentsSceneIsMirroredAndShowsEachResultOverItsOwnTarget) {
  using Result = RBattleSystem::Data::EffectResult;
  constexpr int kDuel = 60065;
  PlayerInBattle player;
  ClientConfig::Set("system_battle_cutin", 2);
  player.SetOut(kFirstArea, kTwoWaves);
  player.Wait(1.2f);
  // Holds the real battle, so that the only numbers on the screen come from the two results below.
  player.Controller()->SetBattlePause(true);
  Result results[2];
  auto& [blow, heal] = results;
  blow.type = Result::EffectType::Damage;
  blow.value = 77;
  heal.type = Result::EffectType::Healing;
  heal.value = -33;
  // Both results hit the same unit, Marthe, whose figure is looked up below by her card number.
  blow.targetIdx = heal.targetIdx = 1;
  RBattleSystem::Data::BattleLogEntry act;
  act.actorIdx = 4;
  act.effectResults = results;
  // The routine gets the address of the entry, so entry and results have to live until it has
  // ended, which the last wait ensures.
  const RoutineHandle show = StartRoutine(player.Playback().battleSceneSystem->HandleUltimateSkill(
      {.act = &act, .skillID = kDuel, .faction = 1, .isReverse = true}));
  player.WaitFor("33");
  player.Wait(0.25f);
  const Object& target = *player.Find("targets/10104");
  EXPECT_EQ(target.Parent()->ChildCount(), 6u) << "five stand-ins and one copy";
  // Figure and numbers are drawn by different cameras, so their places can be compared only in
  // screen pixels.
  const float x = Camera::ForLayer(target.Layer())->WorldToScreen(target.WorldPosition()).x;
  // The opponent acts, so the scene is turned round and the player's own unit stands in the left
  // half.
  EXPECT_LT(x, Camera::ForLayer(0)->PixelSize().x / 2);
  for (const char* number : {"77", "33"}) {
    // Each number has to appear within 90 pixels of the target, measured across the screen.
    EXPECT_NEAR(Camera::ForLayer(0)->WorldToScreen(player.Find(number)->WorldPosition()).x, x, 90);
  }
  player.Picture("hud-sequence-mirrored");
  player.WaitUntil([&] { return !show.IsRunning(); }, "the end of the scene");
  EXPECT_TRUE(Camera::Main());
}

// The values are set directly: a fifth of the health marks a plate as hurt and zero as beaten, one
// plate each.
TEST(Display, PlatesShowWhoIsHurtAndWhoIsBeaten) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, kTwoWaves);
  player.Wait(0.5f);
  player.Picture("hud-start");
  player.WaitFor("button_unitUtl_0");
  // Unit 1 gets a full gauge before it is beaten, and a beaten unit must not be shown as ready.
  FillNerve(1);
  Unit(0)->hp.Set(Unit(0)->maxHP / 5);
  Unit(1)->hp.Set(0);
  Unit(2)->shield.Set(Unit(2)->maxHP / 2);
  // The plates follow the values a little later.
  player.Wait(0.1f);
  EXPECT_EQ(player.FindAll("fill/hurt").size(), 1u);
  EXPECT_EQ(player.FindAll("Beaten").size(), 1u);
  EXPECT_FALSE(player.Sees("Ready"));
  player.Picture("hud-hurt");
}

TEST(Display, TheSwitchFightsABossToTheEnd) {
  PlayerInBattle player({.level = 4});
  // Value 2 is what the choice of no cut-ins in the pause menu stores.
  ClientConfig::Set("system_battle_cutin", 2);
  player.SetOut(kFirstArea, kGolem);
  player.WaitFor("Auto: off");
  player.Tap("battle_auto");
  player.Tap("battle_speed");
  EXPECT_TRUE(player.Sees("Auto: on"));
  EXPECT_TRUE(ClientConfig::Get<bool>("battle_autoMode"));
  EXPECT_EQ(Time::Scale(), 1.5f);
  player.WaitFor("cover/words", 120);
  player.WaitFor("status/boss", 120);
  player.Wait(5);
  // The boss's appearance holds the playback, and the picture should show the fight after it.
  player.WaitUntil([&] { return !player.Playback().paused.Value(); }, "the battle going on");
  player.Picture("hud-boss");
  player.WaitUntil([&] { return player.Playback().HasEnded(); }, "end", 240);
  // Nobody has touched a plate, so the commands in the log come from the automatic mode.
  EXPECT_FALSE(BattleDataCache::battleReplayLog->rbattleCommands.empty());
  EXPECT_EQ(player.Find("boss/health")->Get<ProgressBar>()->Value(), 0);
}

// The second call hands the bar over to unit 5. A drop of unit 4 to 1 health must then leave the
// bar full, at 1.
TEST(Display, OnlyTheBossThatIsShownWritesToTheBar) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, kTwoWaves);
  BattleWidgetSystem::Instance->SetupUIForBoss(Unit(4));
  BattleWidgetSystem::Instance->SetupUIForBoss(Unit(5));
  Unit(4)->hp.Set(1);
  EXPECT_EQ(player.Find("boss/health")->Get<ProgressBar>()->Value(), 1);
}

TEST(Display, ThePauseMenuShowsBothSidesAndRetreats) {
  PlayerInBattle player({.level = 2});
  player.SetOut(kFirstArea, kTwoWaves);
  WaitForBlows(player);
  // The speed is raised first, so that resuming can be seen to bring back 1.5 and not simply 1.
  player.Tap("battle_speed");
  player.Tap("battle_pause");
  player.Wait(0.4f);
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_TRUE(player.Sees("rows/4"));
  player.Tap("window/never");
  EXPECT_EQ(ClientConfig::Get<int>("system_battle_cutin"), 2);
  player.Picture("hud-pause");
  player.Tap("pause_opponents");
  // The first wave has two opponents, in rows 0 and 1, so a third row would be left over from the
  // crew.
  EXPECT_FALSE(player.Sees("rows/2"));

  player.Tap("rows/0");
  player.Wait(0.4f);
  // Only the first digit is compared, which leaves the way the rest is written open.
  EXPECT_EQ(
      player.Read("stats/hp/value").substr(0, 1),
      std::to_string(player.Controller()->GetCurrentBattleState()->GetUnit(4)->HP()).substr(0, 1));
  // The tabs switch between the unit's figures and its crew, and the figures must come back.
  player.Tap("unit_crew");
  EXPECT_FALSE(player.Sees("stats/hp"));
  player.Tap("unit_last");
  player.Wait(0.2f);
  EXPECT_TRUE(player.Sees("stats/hp"));
  player.Picture("hud-unit");
  // Here the key closes the page of the unit and leads back to the pause menu, from which the
  // battle is resumed.
  player.PressBack();
  player.Tap("battle_resume");
  EXPECT_EQ(Time::Scale(), 1.5f);

  player.PressBack();
  player.WaitFor("battle_retreat");
  player.Tap("battle_retreat");
  player.Tap("popup_yes");
  player.WaitFor("You turned back.");
  player.Tap("result_home");
  player.WaitForLobby();
  // The raised speed belongs to the battle and must not follow the player into the lobby.
  EXPECT_EQ(Time::Scale(), 1);
}

// The picker stops the time while it is open. A choice closes it, and reaches both the running
// battle and the account.
TEST(Display, ThePickerChangesTheStamp) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, kTwoWaves);
  player.WaitFor("battle_stamps");
  player.Tap("battle_stamps");
  player.Wait(0.4f);
  EXPECT_EQ(Time::Scale(), 0);
  // An angle bracket on the screen would be markup shown as plain text.
  EXPECT_EQ(player.AllText().find('<'), std::string::npos);
  player.Picture("hud-stamps");
  player.Tap("0002_64003");
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_EQ(player.Controller()->GetCurrentBattleState()->heroineSkillIndex, 2);
  EXPECT_EQ(ClientData::instance().GetCurrentCombatGuildSkill(), 64003);
  EXPECT_TRUE(player.Sees("battle_pause"));
}

// The heroine has a gauge and a plate of her own, under an index apart from the crew's.
TEST(Display, AStampForTheCrewReachesThoseInFrontToo) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, kTwoWaves);
  WaitForBlows(player);
  FillNerve(kHeroineIndex);
  player.Tap("button_unitUtl_10000");
  const auto isShielded = [](int index) { return Unit(index)->shield.Value() > 0; };
  // Waits for one of two units only. The loop below then demands that the others have been reached
  // within a tenth of a second.
  player.WaitUntil([&] { return isShielded(0) || isShielded(2); }, "the stamp");
  player.Wait(0.1f);
  for (int index = 0; index < 4; ++index) EXPECT_TRUE(isShielded(index)) << index;
  player.Picture("hud-stamped");
}

// Runs after the crew is mustered and takes out the flag set there, so that the lessons come
// again.
void ForgetLessons(Account& account) {
  Json flags = Json::Array();
  for (const Json& flag : account["flags"].Items()) {
    if (flag != ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL) flags.Add(flag);
  }
  account["flags"] = flags;
}

// By what it asks for.
void FollowTheLesson(PlayerInBattle& player) {
  // Waits for the lesson, then taps the plate when it asks for the first unit's skill and
  // otherwise the button that leads on.
  player.WaitUntil(TutorialSystem::InTutorial, "lesson");
  EXPECT_TRUE(player.Playback().paused.Value());
  // Forty steps are the limit. A lesson that hangs is left without a failure here, and the
  // caller's next wait has to notice it.
  for (int step = 0; step < 40 && TutorialSystem::InTutorial(); ++step) {
    player.Wait(0.5f);
    auto* lesson = TutorialSystem::GetInstance();
    // The lesson may end during the half second before, so the instance can be null.
    if (lesson && lesson->GetCurrentWaittingEventID() == "button_unitUtl_0") {
      player.Wait(3);
      player.Picture("hud-lesson");
      player.Tap("button_unitUtl_0");
    } else if (player.Sees("tutorial_next")) {
      player.Tap("tutorial_next");
    }
  }
}

TEST(Display, LessonsHoldTheBattle) {
  PlayerInBattle player({}, ForgetLessons);
  // Switched on beforehand to show that the lessons turn the automatic mode off, as checked at the
  // end.
  ClientConfig::Set("battle_autoMode", true);
  for (int quest : {1, 3, 12, kTwoWaves}) {
    SCOPED_TRACE(quest);
    player.SetOut(kFirstArea, quest);
    FollowTheLesson(player);
    // What the lesson asked for comes at once.
    if (quest == 1) player.WaitFor("band/name");
    player.WaitUntil([&] { return !player.Playback().paused.Value(); }, "the battle going on");
    // The battle itself does not matter once its lesson is over, so it is given up and the next
    // quest follows.
    player.Controller()->TriggerBattleEndRetreat();
    player.GoHome();
  }
  EXPECT_FALSE(ClientConfig::Get<bool>("battle_autoMode"));
  EXPECT_TRUE(ClientData::instance().HasFlag(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL));
}

// A finger goes down on the pause button before the lesson and is lifted during it. Neither this
// nor the back key may stop the time, or the lesson would stand still.
TEST(Display, NoMenuStopsTheTimeOfALesson) {
  PlayerInBattle player({}, ForgetLessons);
  player.SetOut(kFirstArea, 1);
  player.WaitFor("battle_pause");
  // The place is taken while the button is still free, and both halves of the touch use it.
  const Vec2 pause = EventSystem::ScreenPlaceOf(*player.Find("battle_pause"));
  Input::Main().Post({.kind = InputEvent::TouchDown, .finger = 1, .position = pause});
  player.WaitUntil(TutorialSystem::InTutorial, "lesson");
  player.Wait(0.1f);
  Input::Main().Post({.kind = InputEvent::TouchUp, .finger = 1, .position = pause});
  player.Wait(0.1f);
  player.PressBack();
  EXPECT_GT(Time::Scale(), 0);
  // Going through to the end shows that the touches have not blocked the lesson.
  FollowTheLesson(player);
  player.WaitUntil([&] { return !player.Playback().paused.Value(); }, "the battle going on");
}

// The pause has stopped the time when an error sends the player to the title. The last message
// appears only if the title still reacts.
TEST(Display, WhoIsSentToTheTitleFromThePauseFindsItAlive) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, kTwoWaves);
  player.WaitFor("battle_pause");
  player.Tap("battle_pause");
  player.WaitFor("battle_resume");
  player.AllowError("800");
  // This player has not come by the portal.
  player.AllowError("[SDK CHECK]");
  player.Server().Misbehave({.path = "SetFlag", .error = "800"});
  // Which flag is set does not matter; the call is only there to receive the error.
  ServerAPI::SetFlag("Anything");
  player.WaitFor("relogin_ok");
  player.Tap("relogin_ok");
  player.WaitFor("The portal has not opened yet");
}

TEST(Display, WhatALessonFramesWorksAtTheFirstTouch) {
  PlayerInBattle player({}, ForgetLessons);
  player.SetOut(kFirstArea, 3);
  player.WaitUntil(TutorialSystem::InTutorial, "lesson");
  // Leaves the lesson time to reach the control that it frames.
  player.Wait(4);
  player.Picture("hud-lesson-frame");
  // The lesson lies over them.
  const auto touch = [&](const char* control) {
    player.TapAt(EventSystem::ScreenPlaceOf(*player.Find(control)));
  };
  touch("battle_auto");
  EXPECT_TRUE(player.Sees("Auto: on"));
  player.Wait(4);
  // The speed has to be unchanged until its own touch, so the difference below comes from that
  // touch.
  EXPECT_EQ(player.Read("battle_speed"), "1");
  touch("battle_speed");
  EXPECT_NE(player.Read("battle_speed"), "1");
  // Using the second control has to end the lesson by itself, within 3 seconds.
  player.WaitUntil([] { return !TutorialSystem::InTutorial(); }, "end of the lesson", 3);
}

// The skill fired in the lesson must leave no order behind that would fire it again once the gauge
// is full.
TEST(Display, TheGreatSkillOfTheFirstLessonComesOnce) {
  PlayerInBattle player({}, ForgetLessons);
  player.SetOut(kFirstArea, 1);
  FollowTheLesson(player);
  player.WaitFor("band/name");
  player.WaitUntil([&] { return !player.Playback().paused.Value(); }, "the battle going on");
  EXPECT_TRUE(player.Sees("Auto: off"));
  FillNerve(0);
  player.WaitFor("Ready");
  const float before = player.Playback().playbackTime.Value();
  // Measured in the battle's own time, which stands still during pauses, so three seconds of real
  // fighting go by.
  player.WaitUntil([&] { return player.Playback().playbackTime.Value() > before + 3; }, "blows");
  EXPECT_TRUE(player.Sees("Ready")) << "nobody has touched her plate";
  player.Picture("hud-after-lesson");
}

}  // namespace
