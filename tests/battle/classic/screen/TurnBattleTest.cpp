// The side area that is fought in turns, and the arena, from the lobby to the lobby.
#include <gtest/gtest.h>

#include <regex>

#include "PlayerInTurns.h"
#include "battle/classic/TurnBaseBattleController.h"
#include "battle/classic/TurnBaseBattleUIBase.h"
#include "battle/classic/TurnBattle.h"
#include "battle/classic/TurnUnit.h"
#include "battle/classic/screen/Notices.h"
#include "battle/classic/screen/UIBattleUnit.h"
#include "battle/rules/GuildSkillManager.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Sprite.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "model/ClientData.h"
#include "story/tutorial/TutorialSystem.h"

namespace {
using Quest = PlayerInTurns::Quest;
// The numbers that the report to the server carries as its result.
constexpr int kRetreat = 0, kLost = 1, kWon = 2;

int Outcome(PlayerInTurns& player) { return player.Server().Told("ExitBattle")["result"].ToInt(); }
bool Reads(const PlayerInTurns& player, const std::string& text) {
  return player.AllText().find(text) != std::string::npos;
}

TEST(TurnBattle, FromTheQuestScreenThroughBothStoriesToTheLobby) {
  // Without the lesson's flag the lesson comes up in the first turn, which the test goes through
  // below.
  PlayerInTurns player({.questsWon = 0, .knowsStamps = false});
  player.AllowFlaw("view/nodes/icon/button lies behind");
  player.Use("lobby_setOut");
  player.Use("map_areas");
  player.Use("While it lasts");
  player.Use("91003");
  player.Picture("turns_area");
  player.Use("quests_enter");
  player.Use("91003_1");
  EXPECT_TRUE(Reads(player, "Win within 5 turns"));
  player.Picture("turns_preparation");
  player.Tap("prepare_go");
  player.WaitForTurns();
  player.WaitFor("story_skip");
  player.Wait(3);
  player.Picture("turns_story");
  player.SkipStory();

  player.WaitFor("turn/ribbon");
  player.Wait(0.5f);
  player.Picture("turns_banner");
  player.Watch([&] { return player.Sees("tutorial_next"); }, "the lesson");
  player.Wait(3);
  player.Picture("turns_lesson");
  // Taps through however many steps the lesson has, one each second, and gives up after twenty.
  for (int tap = 0; tap < 20 && player.Sees("tutorial_next"); ++tap, player.Wait(1)) {
    player.Tap("tutorial_next");
  }
  // The flag must reach the client's own data, which is what keeps the lesson from coming a second
  // time.
  player.WaitUntil([] { return ClientData::instance().HasFlag(PlayerInTurns::kLessonFlag); },
                   "flag");
  player.Wait(1);

  player.Tap("turn_autoAll");
  player.Watch([&] { return player.Sees("Next, please"); }, "the cover");
  player.Wait(0.6f);
  player.Picture("turns_cover");
  player.Watch([&] { return player.Sees("WAVES 2/2"); }, "the second wave");
  // The order to go on alone was given in the first wave and must still hold in the second.
  EXPECT_TRUE(PlayerInTurns::Turns()->isAuto) << "the lesson came again";
  player.WatchFor("the blow goes to Crab in armour");
  player.Wait(0.4f);
  player.Picture("turns_taunt");
  // However much is logged, the screen keeps no more than seven lines at once.
  EXPECT_LE(LogObject::Logs.size(), 7U);
  player.WatchToTheResult();
  player.Picture("turns_won");
  EXPECT_EQ(Outcome(player), kWon);
  player.LeaveTheResult();
  // The second story lies between the result and the lobby.
  player.SkipStory();
  player.WaitForLobby();
}

// The question is opened before the lesson starts. The lesson must close both the question and the
// pause behind it, and once it is skipped the battle must go on as far as the wheel.
TEST(TurnBattle, ALessonTakesTheQuestionToRetreatAway) {
  PlayerInTurns player({.knowsStamps = false});
  player.Enter(Quest::kLunch);
  player.Use("battle_pause");
  player.Tap("battle_retreat");
  player.WaitFor("popup_yes");
  player.Watch(TutorialSystem::InTutorial, "the lesson");
  player.Wait(1);
  EXPECT_FALSE(player.Sees("battle_resume")) << "time would stand still for the lesson too";
  player.Tap("tutorialSkip");
  player.WaitForWheel();
}

TEST(TurnBattle, WhoLeavesForTheTitleFromItsLastStoryStaysThere) {
  PlayerInTurns player;
  player.Enter(Quest::kFirstInLine);
  // Ends the battle at once as won, since the test is about the story that follows the result.
  PlayerInTurns::Turns()->ExitBattle(BATTLE_RESULT::WIN);
  player.WatchToTheResult();
  player.LeaveTheResult();
  player.WaitFor("story_settings");
  player.Use("story_settings");
  player.ScrollTo("window/list", "rows/power");
  player.Use("rows/power");
  player.Use("popup_yes");
  // This player has not come by the portal.
  player.ExpectError("[SDK CHECK]");
  player.WaitFor("The portal has not opened yet");
  // Time for anything left over from the story's end to open the lobby after all; the title must
  // still stand alone afterwards.
  player.Wait(3);
  EXPECT_FALSE(LobbyMode::instance);
}

TEST(TurnBattle, TheWheelTakesOrdersAndTakesThemBack) {
  // Bruna is there in Ruvi's place.
  PlayerInTurns player({}, [](Account& account) {
    Json crew = Json::Array();
    // The cards are looked up by id, because the team holds their asset ids.
    for (int id : {10101, 10104, 10110, 10106}) {
      crew.Add(account.Get("card", "id", id)["assetID"]);
    }
    account.Get("team", "type", "normal").Set("member", crew);
  });
  player.Enter(Quest::kFirstInLine);
  player.WaitForWheel();
  player.Picture("turns_wheel");
  // Stops here on failure, as each step below counts on whose turn it is to be given orders.
  ASSERT_EQ(player.Commanded(), "Aurelie");
  const auto aurelie = player.Unit("Aurelie").Data, wall = player.Unit("Tide golem").Data;
  player.Tap("The Twenty-Sixth");
  // A skill she cannot pay for leaves the wheel open for her, with no order given.
  EXPECT_EQ(player.Commanded(), "Aurelie") << "she lacks the nerve";

  player.Tap("Lunge");
  player.Wait(0.5f);
  EXPECT_TRUE(player.Sees("Which opponent?"));
  EXPECT_EQ(player.FindAll("token").size(), 3U);
  player.Picture("turns_whichOpponent");
  // The first way back: it drops the choice of a target and stays with the same person.
  player.Tap("turn_back");
  player.WaitForWheel();
  EXPECT_EQ(player.Commanded(), "Aurelie");
  player.Tap("Stand Fast");
  player.WaitForWheel();
  EXPECT_NE(player.Commanded(), "Aurelie");
  // The second way back: her order is already given and the wheel has moved on, so it returns to
  // her and clears the order, which leaves -1 as her next skill.
  player.Tap("turn_back");
  player.WaitForWheel();
  EXPECT_EQ(player.Commanded(), "Aurelie");
  EXPECT_EQ(aurelie->NextSkillID, -1);
  player.Tap("After You");
  player.Aim("Tide golem");
  // The order is stored with its target and carried out later, when her turn comes.
  EXPECT_EQ(aurelie->NextTarget, wall.get());

  player.WaitForWheel();
  ASSERT_EQ(player.Commanded(), "Marthe");
  player.Tap("Behind Me");
  player.WaitForWheel();
  // A skill without a choice of target moves the wheel on at once.
  ASSERT_EQ(player.Commanded(), "Wenna") << "it is for Marthe herself";
  // Wenna chooses for herself, which brings the wheel to Bruna.
  player.Tap("turn_auto");
  player.WaitForWheel();
  player.Tap("Lid On");
  player.Wait(0.5f);
  // Four tokens for a crew of four: she can choose herself too.
  EXPECT_EQ(player.FindAll("token").size(), 4U);
  player.Picture("turns_whichOfTheCrew");
  player.Aim("Wenna");
  player.LeaveTheTurnToThem();

  player.WatchFor("Aurelie uses After You");
  player.Wait(1);
  EXPECT_TRUE(player.Sees("acting/she"));
  player.Picture("turns_blow");
  player.WatchFor("Marthe gains Crusty");
  player.WatchFor("Bruna uses Lid On");
  player.Wait(1);
  EXPECT_TRUE(player.Sees(player.Unit("Wenna").GetObject().Name() + "/plate/shield"));
  EXPECT_LT(wall->hp, wall->maxHp);
  // Leaving one turn to the crew does not switch on isAuto, so the wheel comes back in the next
  // turn.
  EXPECT_FALSE(PlayerInTurns::Turns()->isAuto);

  player.WaitForWheel();
  // The sign of who is acting must be gone while orders are given.
  EXPECT_FALSE(player.Sees("acting/she"));
  EXPECT_FALSE(player.Sees("speed/on"));
  player.Tap("battle_speed");
  EXPECT_TRUE(player.Sees("speed/on"));
  EXPECT_EQ(Time::Scale(), PlayerInTurns::Turns()->GetMaxSpeed());
  EXPECT_GT(Time::Scale(), TurnBaseBattleController::kNormalSpeed);
}

TEST(TurnBattle, AStampCostsInkAndHasToDry) {
  PlayerInTurns player;
  player.Enter(Quest::kFirstInLine);
  player.WaitForWheel();
  // Read before any stamp is used; the amounts below are counted from it.
  const int full = GuildSkillManager::SP;
  player.Use("turn_stamps");
  // Time stands still while the list is open.
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_FALSE(player.Sees("A Fresh Pad")) << "it is passive";
  player.ScrollTo("window/list", "By Hand");
  player.Tap("By Hand");
  EXPECT_TRUE(player.Sees("Which opponent?"));
  // Going back from the choice of a target drops the stamp as well, so none is shown as chosen.
  player.Tap("turn_back");
  player.WaitForWheel();
  EXPECT_FALSE(player.Sees("stamp/chosen"));
  player.Use("turn_stamps");
  player.Tap("Received");
  EXPECT_EQ(player.Read("stamp/chosen"), "Received");
  player.Use("turn_stamps");
  // A stamp without a target can be taken back from the list until the turn begins.
  player.Tap("turn_noStamp");
  EXPECT_FALSE(player.Sees("stamp/chosen"));

  player.Use("turn_stamps");
  player.ScrollTo("window/list", "Last Comes First");
  player.Tap("Last Comes First");
  player.LeaveTheTurnToThem();
  player.WatchFor("The order is turned round.");
  // The cost of 15 is taken when the stamp works.
  EXPECT_EQ(GuildSkillManager::SP, full - 15);
  player.WatchFor("Tide golem uses");
  // With the order turned round the golem acts before Aurelie, so her skill cannot have been
  // logged yet.
  EXPECT_FALSE(player.HasRead("Aurelie uses Lunge"));

  player.WaitForWheel();
  // After 15 were spent, 5 have come back by the next turn, which leaves 10 less than full.
  EXPECT_EQ(player.Read("stamp/ink"), std::to_string(full - 10) + "/" + std::to_string(full));
  player.Use("turn_stamps");
  player.ScrollTo("window/list", "By Hand");
  player.Picture("turns_stamps");
  // One button of the list is closed this turn, while By Hand, which was dropped unused, is still
  // open.
  EXPECT_FALSE(player.CanUse("0003_64020"));
  player.Tap("By Hand");
  player.Aim("Bottled squall");
  player.LeaveTheTurnToThem();
  // The stamp is logged under a name of its own, not under that of a crew member.
  player.WatchFor("Petty Cash uses By Hand");
}

TEST(TurnBattle, TheOverlayAndTheQuestCanBeLookedAtBeforeARetreat) {
  PlayerInTurns player;
  player.Enter(Quest::kLunch);
  player.WaitForWheel();
  player.LeaveTheTurnToThem();
  // This is the wheel of the second turn, which is why the quest's progress reads 2 below.
  player.WaitForWheel();
  player.Tap("turn_status");
  player.Wait(0.2f);
  EXPECT_EQ(player.FindAll("turn_stats").size(), 7U);
  player.AllowFlaw("/command/");
  player.Picture("turns_status");
  player.Tap(player.Unit("Wenna").GetObject().Name() + "/status");
  player.Wait(0.5f);
  EXPECT_TRUE(player.Sees("Smell of Lunch"));
  EXPECT_FALSE(player.Sees("In Turns"));
  player.Picture("turns_states");
  // Each press of back closes one layer: first the list of states, then the overlay beneath it.
  player.PressBack();
  EXPECT_TRUE(player.Sees("turn_stats"));
  player.PressBack();
  EXPECT_FALSE(player.Sees("turn_stats"));

  player.Use("battle_pause");
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_TRUE(player.Sees("Hold out for 4 turns"));
  EXPECT_EQ(player.Read("now/value"), "2");
  player.Picture("turns_quest");
  player.Tap("battle_resume");
  // Going on brings back the battle's own normal speed.
  EXPECT_EQ(Time::Scale(), TurnBaseBattleController::kNormalSpeed);
  // Back opens the pause just as its button does.
  player.PressBack();
  player.Settle();
  player.Use("battle_retreat");
  // A no must lead back to the pause, where the retreat can be asked for again.
  player.Use("popup_no");
  player.Use("battle_retreat");
  player.Tap("popup_yes");
  player.WatchToTheResult();
  player.Picture("turns_retreat");
  EXPECT_EQ(Outcome(player), kRetreat);
  player.LeaveTheResult();
  player.WaitForLobby();
}

// The quest is won by lasting four turns. The lines are looked for after the end, because the log
// that was read while watching outlives the notices on the screen.
TEST(TurnBattle, LunchIsSatOut) {
  PlayerInTurns player;
  player.Enter(Quest::kLunch);
  player.WaitForWheel();
  player.Tap("turn_autoAll");
  player.WatchFor("Yesterday's Fish:");
  player.Wait(0.2f);
  player.Picture("turns_poison");
  player.WatchToTheResult();
  for (const char* line : {"cannot act", "gains Muddled", "Wenna: Not Lit Yet", "Turn 4 begins"}) {
    EXPECT_TRUE(player.HasRead(line)) << line;
  }
  EXPECT_EQ(Outcome(player), kWon);
}

TEST(TurnBattle, TheReliefTakesOver) {
  PlayerInTurns player;
  player.Enter(Quest::kYourPlace);
  player.WaitForWheel();
  player.Tap("turn_autoAll");
  player.WatchFor("is beaten");
  player.Wait(0.3f);
  player.Picture("turns_beaten");
  player.Watch([&] { return player.Sees("The others take over"); }, "the cover");
  player.WatchFor("Omara uses");
  // The relief takes over the places on the screen too, so nobody there has the old name any more
  // and Unit throws.
  EXPECT_THROW(player.Unit("Mika"), std::runtime_error);
  player.WatchToTheResult();
  for (const char* line : {"uses Riposte", "Porter's shadow stays standing"}) {
    EXPECT_TRUE(player.HasRead(line)) << line;
  }
  EXPECT_EQ(Outcome(player), kWon);
}

TEST(TurnBattle, TheWallHintsGetsUpAgainAndTakesItsWitnessesAlong) {
  PlayerInTurns player({.level = 20}, [](Account& account) {
    // The card must be in the team before the battle, since the line expected below is already
    // logged by the first wheel.
    account.Get("team", "type", "normal").Set("memoryCard", Json::List{"card-4"});
  });
  player.Enter(Quest::kFirstInLine);
  player.WaitForWheel();
  EXPECT_TRUE(player.HasRead("uses Under Lamp Nine"));
  // Neither its witnesses nor the crew fall before the wall has shown all that it can do.
  for (const auto& widget : UIBattleUnit::List) {
    TurnUnit& unit = *widget->Data;
    // The crew gets 9000 points and the units with a HostTarget 90000, as present and greatest
    // value alike. The wall has no host and keeps its own points, so it is the one to fall.
    if (unit.HostTarget || unit.IsAlly()) unit.hp = unit.maxHp = unit.IsAlly() ? 9000 : 90000;
  }
  player.Tap("turn_autoAll");
  player.Watch([&] { return player.Sees("controls/hint"); }, "the hint");
  player.Wait(0.5f);
  player.Picture("turns_hint");
  player.WatchFor("Tide golem uses With Interest");
  player.Wait(0.4f);
  player.Picture("turns_bossCutIn");
  player.Wait(1.2f);
  player.Picture("turns_bossBlow");
  player.Watch(
      [&] { return player.Sees("band/name") && player.Read("band/name") != "With Interest"; },
      "a great skill");
  player.Wait(0.4f);
  player.Picture("turns_cutIn");
  player.WatchFor("Tide golem gets up again");
  player.Wait(1.3f);
  player.Picture("turns_revival");
  player.WatchToTheResult();
  // The battle is won although Bottled squall was not beaten by a blow.
  EXPECT_FALSE(player.HasRead("Bottled squall is beaten"));
  EXPECT_EQ(Outcome(player), kWon);
}

TEST(TurnBattle, HerPictureStandsInForACutInThatIsMissing) {
  PlayerInTurns player;
  player.Enter(Quest::kLunch);
  player.WaitForWheel();
  TurnBaseBattleUIBase& screen = *PlayerInTurns::Turns()->turnBaseBattleUI;
  // No cut-in is called "nowhere", so the picture of the unit passed along has to take its place.
  const RoutineHandle cutIn =
      StartRoutine(screen.CustomCameraCutInFX("nowhere", player.Unit("Ruvi").Data.get(), -1));
  player.Wait(0.3f);
  EXPECT_TRUE(player.Sees("picture/card"));
  player.Picture("turns_pictureCutIn");
  player.Wait(0.6f);
  EXPECT_FALSE(cutIn.IsRunning());
  EXPECT_FALSE(player.Sees("picture/card"));

  for (const char* name : {"recover", "DepartureBuffFX", "ding", "ding2", "def", "shield"}) {
    const std::string path = std::string("Effects/") + name;
    const Ref<Object> effect = screen.CreateFX(path, {}, {1, 1, 1});
    EXPECT_TRUE(effect) << name;
    screen.DeleteFX(path);
    // The Ref turns false once the object is gone; the short wait gives the deletion time to take
    // effect.
    player.Wait(0.05f);
    EXPECT_FALSE(effect) << name;
  }
}

TEST(TurnBattle, ACutInGivesWayToThePauseAndEndsWithTheBattle) {
  PlayerInTurns player;
  player.Enter(Quest::kLunch);
  // Back is pressed before the first wheel, when the pause must already work and show turn 1.
  player.PressBack();
  EXPECT_EQ(player.Read("now/value"), "1") << "also before the first turn has begun";
  player.Tap("battle_resume");
  player.WaitForWheel();
  TurnBaseBattleController& turns = *PlayerInTurns::Turns();
  for (const char* cutIn : {"great-skill", "nowhere"}) {
    // One cut-in that exists and one that falls back to the picture run at the same time. The
    // controller runs both, so that they belong to its battle.
    turns.StartRoutine(
        turns.turnBaseBattleUI->CustomCameraCutInFX(cutIn, player.Unit("Ruvi").Data.get(), -1));
  }
  player.Wait(0.4f);
  // Asked while the band is there; the number is needed later, when its camera is gone.
  const int layer = player.Find("band/name")->Layer();
  player.PressBack();
  player.Wait(0.4f);
  // With no camera for its layer the cut-in cannot cover the pause, and the question to retreat
  // needs the same.
  EXPECT_FALSE(Camera::ForLayer(layer));
  player.Picture("turns_pauseInCutIn");
  player.Tap("battle_retreat");
  player.WaitFor("popup_yes");
  EXPECT_FALSE(Camera::ForLayer(layer));
  player.Tap("popup_yes");
  // The yes must remove both kinds of cut-in at once, before the result comes.
  EXPECT_FALSE(player.Sees("band/name"));
  EXPECT_FALSE(player.Sees("picture/card"));
  player.WatchToTheResult();
}

TEST(TurnBattle, AWornOutCrewLoses) {
  PlayerInTurns player({.level = 1});
  player.Enter(Quest::kFirstInLine);
  player.WaitForWheel();
  // With one point left, each of the four falls to the first blow that does any damage.
  for (const char* name : {"Wenna", "Marthe", "Ruvi", "Aurelie"}) player.Unit(name).Data->hp = 1;
  player.Tap("turn_autoAll");
  player.WatchToTheResult();
  player.Picture("turns_lost");
  EXPECT_TRUE(player.Sees("The whole team was beaten in turn"));
  // The result sets the level of the opponents against that of the team, which is 1 here.
  EXPECT_TRUE(player.Sees("They are at about level 12, the team at 1."));
  EXPECT_TRUE(player.Sees("Tide golem"));
  EXPECT_EQ(Outcome(player), kLost);
  player.LeaveTheResult();
  player.WaitForLobby();
}

TEST(TurnBattle, AMuddledCrewRunsOutOfTurnsBehindTheQuestionToRetreat) {
  PlayerInTurns player({.level = 12});
  player.Enter(Quest::kFirstInLine);
  player.WaitForWheel();
  TurnField& field = PlayerInTurns::Turns()->battle()->field();
  // Starts in the last turn allowed, so that the battle ends after the orders of a single turn.
  field.TurnCount = field.map->maxTurn;
  constexpr int kMuddled = 88002;
  for (TurnUnit* unit : field.ListUnitData) {
    // Nobody may fall in that turn, or the battle could end for another reason than running out of
    // turns.
    unit->hp = unit->maxHp = 90000;
    if (unit->IsAlly()) field.LayBuff(*unit, kMuddled, *unit, {});
  }
  player.Tap("turn_autoAll");
  // The question is left open on purpose: the battle runs on behind it, and the result must close
  // it.
  player.Use("battle_pause");
  player.Tap("battle_retreat");
  player.WaitFor("popup_yes");
  player.WatchToTheResult();
  // One of the crew uses a skill, and the damage goes to one of the crew.
  EXPECT_TRUE(std::regex_search(player.eventLog, std::regex("t100c101[^;]*;t102c101")));
  EXPECT_FALSE(player.Sees("popup_yes"));
  EXPECT_TRUE(player.Sees("Turn 15 was the last one."));
  player.Picture("turns_outOfTurns");
  EXPECT_EQ(Outcome(player), kLost);
}

TEST(TurnBattle, EverybodysSkillsFitTheHelm) {
  PlayerInTurns player;
  player.Enter(Quest::kFirstInLine);
  player.WaitForWheel();
  TurnBaseBattleUIBase& screen = *PlayerInTurns::Turns()->turnBaseBattleUI;
  const auto she = screen.GetBattleCommandCurrent();
  const auto offer = [&](const std::vector<int>& skillIDs) {
    // Replaces her skills in place and opens the wheel for her again, so one battle serves to show
    // the skills of each card.
    she->SkillList.clear();
    for (int id : skillIDs) she->SkillList.push_back(std::make_shared<BattleSkillData>(id, 19));
    screen.ShowBattleCommand(she);
    player.Wait(0.1f);
    player.Picture("turns_helm");
  };
  std::vector<int> skillIDs;
  // Goes through the card ids one by one and ends at the first that has no card, so cards behind a
  // gap would be left out.
  for (int id = 10101; const auto card = CardData::GetInstance().Find(id); ++id) {
    SCOPED_TRACE(id);
    skillIDs = card->skills;
    skillIDs.push_back(card->ultimate);
    offer(skillIDs);
  }
  // The list still holds the skills of the last card; two more make it longer than the wheel.
  skillIDs.insert(skillIDs.end(), {65001, 65002});
  offer(skillIDs);
  EXPECT_TRUE(player.Sees("I Was Here First"));
  EXPECT_FALSE(player.Sees("Dish of the Day")) << "there are six slots";
  // The slots count from 0, so this is the sixth and last, which Stand Fast keeps although the
  // list is too long.
  EXPECT_EQ(player.Read("turn_action_5"), "Stand Fast");
}

TEST(TurnBattle, PracticeIsNotReported) {
  PlayerInTurns player;
  // The battle is set up by hand and entered straight from the lobby, past the quest screen and
  // its preparation.
  BattleDataCache::areaID = PlayerInTurns::kQueue;
  BattleDataCache::questID = Quest::kLunch;
  BattleDataCache::battleMode = BATTLE_MODE::PRACTICE;
  LobbyMode::instance->Battle().LeaveLobby(MySceneManager::Type::BATTLE);
  player.WaitForTurns();
  player.WaitForWheel();
  player.Use("battle_pause");
  player.Use("battle_retreat");
  player.Tap("popup_yes");
  // Practice goes back to the lobby without a result to close and without telling the server.
  player.WaitForLobby();
  EXPECT_EQ(player.TimesAsked("ExitBattle"), 0);
  EXPECT_EQ(Time::Scale(), 1);
}

TEST(TurnBattle, ASeriesShowsItsCounter) {
  PlayerInTurns player({.level = 20});
  player.Prepare(Quest::kCountingBottles);
  // One step up makes it a series of two, which the counter shows as 2 and then 1.
  player.Use("stepper_more");
  player.Tap("prepare_series");
  player.WaitFor("2 to go, counting this one.");
  player.Wait(0.6f);
  player.Picture("turns_series");
  // The series may start with isAuto already set; the button is tapped only when it is not.
  if (!PlayerInTurns::Turns()->isAuto) player.Tap("turn_autoAll");
  // A whole battle lies between the two counters, hence the longer limit.
  player.WaitFor("1 to go, counting this one.", 200);
  // Each battle of the series is asked for at the server separately.
  EXPECT_EQ(player.TimesAsked("EnterBattle"), 2);
}

TEST(TurnArena, AMatchOfThreeIsIntroducedAndCommented) {
  PlayerInTurns player({.level = 40});
  player.EnterTheArena("player3v3");
  player.WaitFor("BATTLE 1");
  player.Wait(1);
  player.Picture("turns_match");
  // She may have finished before the wheel comes: an opponent's memory takes effect in between.
  player.Watch([&] { return player.Read("commentator/name") == "Bruna"; }, "the commentator");
  player.WaitForWheel();
  // Stamps are not offered in the arena.
  EXPECT_FALSE(player.Sees("turn_stamps"));
  player.Picture("turns_arena");
  player.Tap("turn_autoAll");
  player.Watch([&] { return player.Sees("BATTLE 3"); }, "the third bout");
  player.Wait(1);
  EXPECT_TRUE(player.Sees("red/3"));
  const auto signOf = [&](const char* bout) {
    return player.Find(bout)->Get<Sprite>()->SpriteName();
  };
  EXPECT_NE(signOf("results/0"), "star-empty");
  EXPECT_NE(signOf("results/1"), "star-empty");
  // The third bout has just begun, so its sign is still empty, while those of the two before it
  // are decided.
  EXPECT_EQ(signOf("results/2"), "star-empty");
  player.Picture("turns_thirdBout");
  player.WatchToTheResult();
  player.Picture("turns_matchResult");
}

TEST(TurnArena, ASingleBoutWithAScriptHasThePlainIntro) {
  PlayerInTurns player;
  // The map sent along with its script makes this arena bout one in turns.
  player.EnterTheArena("playercpu", Json::Object({{"script", "quest-queue"}}));
  player.WaitFor("versus_close");
  player.Wait(1);
  EXPECT_FALSE(player.Sees("BATTLE 1"));
  player.Picture("turns_versus");
  // One press closes the intro and must not open the pause behind it as well.
  player.PressBack();
  EXPECT_FALSE(player.Sees("versus_close"));
  EXPECT_FALSE(player.Sees("battle_resume")) << "behind the intro";
  player.WaitForWheel();
}

TEST(TurnArena, APlainPanelStandsInForAResultThatIsMissing) {
  PlayerInTurns player;
  // The missing panel is logged as an error under its name, which would otherwise fail the test.
  player.AllowError("nowhere");
  player.EnterTheArena("playercpu", Json::Object({{"script", "quest-queue"},
                                                  {"loseResultPrefab_bundle", "screens"},
                                                  {"loseResultPrefab_asset", "nowhere"}}));
  player.WaitForTurns();
  player.WaitForWheel();
  // Ends the bout as lost, because the missing panel is the one for a defeat.
  PlayerInTurns::Turns()->ExitBattle(BATTLE_RESULT::LOSE);
  player.WatchToTheResult();
  player.Picture("turns_plainResult");
  // The plain panel must also lead out: a tap on its shade goes back to the lobby.
  player.Tap("lost/shade");
  player.WaitForLobby();
}
}  // namespace
