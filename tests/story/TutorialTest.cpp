// The forced tutorials, their pointer and their waits, from the player's side.
#include <gtest/gtest.h>

#include <algorithm>

#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "engine/input/Input.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Areas.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/EventSystem.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyStories.h"
#include "lobby/buttons/LobbyActionButton.h"
#include "masterdata/cards/Card.h"
#include "masterdata/items/Asset.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/battle/Team.h"
#include "player/PlayerInLobby.h"
#include "player/PlayerOnQuests.h"
#include "player/Sight.h"
#include "story/EventMode.h"
#include "story/tutorial/TutorialAnchor.h"
#include "story/tutorial/TutorialPage.h"
#include "story/tutorial/TutorialStep.h"
#include "story/tutorial/TutorialSystem.h"
#include "ui/framework/screens/UIPopUp_.h"

namespace {

// Yields the name of the running lesson, or "" when there is no tutorial system. sizeof counts the
// literal's closing zero, so 14 characters are cut off: the 13 letters of "tutorialforce" and the
// one character that parts them from the lesson's name. An object's name shorter than that would
// make substr throw.
std::string Running() {
  const TutorialSystem* tutorial = TutorialSystem::GetInstance();
  return tutorial ? tutorial->GetObject().Name().substr(sizeof "tutorialforce") : "";
}

// The narrator, her words or the way out of the lesson hide what the hand is on, or the hand.
bool IsInTheWay(const TutorialSystem& tutorial) {
  // Find() is dereferenced unchecked further down, so a lesson's object must have every path named
  // here, even while the part is hidden.
  const Object& lesson = tutorial.GetObject().GetInChildren<TutorialStep>()->GetObject();
  // Areas are measured relative to the lesson's own object, so that parts with different parents
  // can be compared.
  const auto areaOf = [&lesson](const char* path) {
    const Object& object = *lesson.Find(path);
    return AreaIn(lesson, object, AreaOf(object));
  };
  const Rect target = Union(areaOf("pointer/frame"), areaOf("hand"));
  constexpr const char* kParts[] = {"speech/she", "speech/words/board", "speech/words/skip"};
  // Two areas overlap when each begins before the other ends, on both axes. Edges that merely
  // touch do not count: words ending at 100 leave a target free that begins at 100, as 100 < 100
  // is false.
  return std::ranges::any_of(kParts, [&](const char* part) {
    const Rect words = areaOf(part);
    return words.Left() < target.Right() && target.Left() < words.Right() &&
           words.Bottom() < target.Top() && target.Bottom() < words.Top();
  });
}

// Reads every line and touches what the hand is on, up to the lesson's end.
void Follow(Player& player) {
  // Held as a Ref and not as a plain pointer, since the system goes away during the wait and its
  // being gone is what ends the loop.
  const Ref<TutorialSystem> tutorial = TutorialSystem::GetInstance();
  // Each round does at most one thing for the lesson's present state and returns false, so the
  // next round looks at everything afresh. A lesson that never ends fails here, under the name it
  // had when the wait began.
  player.WaitUntil(
      [&] {
        if (!tutorial) return true;
        // A lesson that waits for an event wants one certain control touched; otherwise it is
        // telling something and a tap anywhere moves it on.
        const bool isAwaited = !tutorial->GetCurrentWaittingEventID().empty();
        // After its last line a tap would reach what lies below.
        if (!isAwaited && player.Sees("tutorial_next")) player.TapAt({640, 360});
        const Ref<Object> pointer = player.Find("pointer");
        if (!isAwaited || !pointer) return false;
        EXPECT_FALSE(IsInTheWay(*tutorial));
        // The anchor may have no target yet, for instance while a screen still opens. Then nothing
        // is tapped and a later round tries again.
        if (Object* target = pointer->Get<TutorialAnchor>()->Target()) player.Tap(*target);
        return false;
      },
      "end of " + Running(), 60);
  player.Settle();
}

// Out of where a lesson has led, through whatever comes of it.
void GoHome(Player& player) {
  // The order is a ranking, as the first name that can be reached is tapped. Answers to dialogs
  // stand before "home", so that what lies on top is dealt with first.
  constexpr const char* kWays[] = {"popup_yes",     "draw_skip",  "gacha_skipAll", "reveal_next",
                                   "story_skip",    "reward_ok",  "result_close",  "popup_ok",
                                   "consume_no",    "gacha_back", "home",          "help_close",
                                   "settings_close"};
  // Being found is not enough: a button under a dialog exists too, but a tap would not get to it.
  const auto isReached = [&](const char* name) {
    const Object* button = player.Find(name);
    return button && IsReached(*button);
  };
  player.WaitUntil(
      [&] {
        // A lesson that starts on the way also ends the walk, because from then on the taps belong
        // to Follow().
        if (isReached("lobby_setOut") || !Running().empty()) return true;
        const auto way = std::ranges::find_if(kWays, isReached);
        if (way != std::end(kWays)) player.Tap(*way);
        player.Settle();
        return false;
      },
      "way home", 60);
  player.Settle();
}

// The order matters: the server's account changes first, Refresh() brings the change to the
// client, and only then is the lobby told to do what follows new user data, which is where a
// lesson may start.
void Win(PlayerInLobby& player, int quest) {
  constexpr int kQuay = 90000, kItsLast = 13;
  // Quests up to 13 belong to the first area, later ones to the next, with the quest's number
  // unchanged: 13 is won in 90000, 14 in 90001.
  const int area = quest > kItsLast ? kQuay + 1 : kQuay;
  player.OnServer([&](Account& account) { account.WinQuests(area, quest); });
  player.Refresh();
  LobbyMode::instance->Refresh().MustTriggerAfterEveryGetUserData();
}

// Replaces the whole list of flags, so a test that adds flags of its own has to call this first.
void AtTheBeginning(Account& account) {
  // Without the notices of what has opened.
  account["flags"] = Json::List{"opened_voyages", "opened_market", "opened_garden", "opened_arena"};
  account["userdataprivate"].Set("isChangedProfileFirst", true);
}

// After which no lesson is due: each waits for a quest.
void LookIntoTheBag(Player& player) {
  player.Tap("lobby_bag");
  player.Settle();
  player.Tap("home");
  player.Settle();
}

// A running tutorial whose lesson is that script.
void Teach(Player& player, const std::string& script) {
  // ASSERT_TRUE leaves only this helper when the script can't be read; the calling test goes on
  // without its lesson.
  Script<TutorialNode>::Nodes nodes;
  ASSERT_TRUE(ReadJson(script, nodes));
  Object* tutorial = LobbyMode::instance->Screens().OpenUI("tutorialforce", "Tutorial_4", true);
  // The lesson that was opened has to show its first line before its script is exchanged, or the
  // two would start over each other.
  player.WaitFor("tutorial_next");
  tutorial->GetInChildren<TutorialStep>()->ShowCustomEvent(nodes);
}

// Plays a newcomer's whole course, with one win for each lesson but one, and then looks at the
// account for what the lessons had the player do.
TEST(Tutorials, ComeOneAtATimeAndLetThePlayerDoWhatTheyTeach) {
  PlayerInLobby player(PlayerInLobby::Newcomer, AtTheBeginning);
  const auto expect = [&](const char* lesson) {
    player.Settle();
    EXPECT_EQ(Running(), lesson);
    // Whatever runs is followed, even if it is the wrong lesson, so that one failure doesn't block
    // all the steps after it.
    if (!Running().empty()) Follow(player);
  };
  Win(player, 4);
  expect("");
  Win(player, 5);
  expect("Tutorial_3");
  // The quest that is won and the lesson it must bring. From 14 on, Win() moves to the second
  // area.
  const std::pair<int, const char*> chain[] = {
      {7, "Tutorial_mission"},      {8, "Tutorial_4"},
      {9, "Tutorial_5_gacha"},      {10, "Tutorial_rune"},
      {11, "Tutorial_6"},           {12, "Tutorial_8_1"},
      {13, "Tutorial_9"},           {14, "Tutorial_8_2"},
      {15, "Tutorial_cardLevelUp"}, {16, "Tutorial_idleGameCollection"},
      {17, "Tutorial_crafting"}};
  for (const auto& [quest, lesson] : chain) {
    GoHome(player);
    // Leaving the lobby and coming back must not bring the next lesson by itself; only the win
    // below may do so.
    LookIntoTheBag(player);
    EXPECT_EQ(Running(), "") << "a quest comes before " << lesson;
    Win(player, quest);
    expect(lesson);
    // Has to be accepted here, because GoHome() would turn it down with "consume_no" and the
    // lesson's purpose would be lost.
    if (player.Sees("Learn the stamp")) player.Tap("consume_ok");
    // Through string_view the letters are compared; == on two plain char pointers would compare
    // addresses.
    if (std::string_view(lesson) != "Tutorial_5_gacha") continue;
    // Whoever was drawn goes straight into the crew.
    GoHome(player);
    // The one lesson that follows another without a win in between: coming home is enough.
    expect("Tutorial_5_goStage");
  }
  GoHome(player);
  const ClientData& account = ClientData::instance();
  EXPECT_TRUE(account.HasFlag("TutorialEnd"));
  EXPECT_TRUE(account.giftList.empty());
  // Counts the empty places in the first normal team; zero means that every member's place is
  // filled.
  EXPECT_EQ(std::ranges::count(account.GetTeam("normal", 0)->member, ""), 0);
  EXPECT_FALSE(account.myProfile->guildSkills.empty());
  EXPECT_FALSE(account.myFarming.empty());
  EXPECT_TRUE(std::ranges::any_of(
      account.myAssets, [](const auto& piece) { return !piece.second->bindingAssetID.empty(); }));
  EXPECT_TRUE(
      std::ranges::any_of(account.myCards, [](const auto& card) { return card->GetLevel() > 1; }));
  // Starts the game anew on the same account, where no lesson may come back and the lobby must be
  // free to use.
  player.StartAgain();
  EXPECT_EQ(Running(), "");
  EXPECT_TRUE(player.Sees("lobby_character"));
}

// The first test gets lessons for the quests from 5 to 13. Here the same quests are won before the
// lobby opens, but flags and traces of the taught deeds are there already, so none may start.
TEST(Tutorials, TeachNobodyWhatSheDoesAlready) {
  PlayerInLobby player(PlayerInLobby::Newcomer, [](Account& account) {
    AtTheBeginning(account);
    for (const char* flag :
         {"TutorialSystemWarningndTachie", "TutorialSettleExpedition", "TutorialQuickIdleGame",
          "TutorialCardLevelUp", "GUILD_SKILL", "TutorialEnd"}) {
      account["flags"].Add(flag);
    }
    // What the player has is set as if she had done the deeds herself: one collection level, one
    // expedition under way and one garden slot.
    account["userdata"].Set("expeditionCollectionLevel",
                            Json::Object({{"71001", Json::Object({{"hp", 1}})}}));
    account["myExpedition"].Add(Json::Object({{"id", 72001}, {"isStarted", true}}));
    account["myFarming"].Add(Json::Object({{"slotID", 0}, {"seedID", -1}}));
    account.WinQuests(90000, 13);
  });
  EXPECT_EQ(Running(), "");
}

TEST(Tutorials, FollowANoticeThatIsClosedWithADoubleTap) {
  // AtTheBeginning() is left out on purpose: without its "opened_" flags the notice with
  // "unlock_ok" comes up before the lesson.
  PlayerInLobby player(PlayerInLobby::Newcomer, [](Account& account) {
    account["userdataprivate"].Set("isChangedProfileFirst", true);
    account.WinQuests(90000, 5);
  });
  player.WaitFor("unlock_ok");
  player.Settle();
  // Taken before the first tap, since the button may be gone when the second one comes down on the
  // same place.
  const Vec2 place = EventSystem::ScreenPlaceOf(*player.Find("unlock_ok"));
  // As fast as frames can be that have to load something.
  for (const auto kind :
       {InputEvent::TouchDown, InputEvent::TouchUp, InputEvent::TouchDown, InputEvent::TouchUp}) {
    // Every event gets a frame to itself, so both taps together take four frames, about 0.07
    // seconds.
    Input::Main().Post({.kind = kind, .finger = 1, .position = place});
    player.TheGame().Step(1 / 60.f);
  }
  player.Settle();
  EXPECT_FALSE(player.Sees("home")) << "the second tap has opened something";
  // The lesson has to wait for the notice to close and must then still come.
  EXPECT_EQ(Running(), "Tutorial_3");
  Follow(player);
}

TEST(Tutorials, ThatAreSkippedStillSetTheirFlags) {
  PlayerInLobby player(PlayerInLobby::Newcomer, AtTheBeginning);
  Win(player, 5);
  player.Wait(5);
  player.Picture("tutorial");
  player.Tap("tutorialSkip");
  player.WaitUntil([] { return !TutorialSystem::InTutorial(); }, "end");
  // Gives a lesson that was not marked as done the time to come up again before the check.
  player.Wait(1);
  EXPECT_EQ(Running(), "");
}

// SetFlag fails in two ways, with an error status and with an answer that is cut off. Either way
// the client has to remember what was taught and make up for the flags later.
TEST(Tutorials, ComeOnceThoughTheirFlagsOrTheAnswersAreLost) {
  for (Misbehaviour how : {Misbehaviour{.status = 500}, Misbehaviour{.cut = true}}) {
    SCOPED_TRACE(how.status);
    PlayerInLobby player(PlayerInLobby::Newcomer, [](Account& account) {
      AtTheBeginning(account);
      // These count as taught, which shortens the course to the three lessons below.
      for (const char* flag : {"TutorialGacha", "TutorialMission", "TutorialCrafting",
                               "TutorialSettleExpedition", "TutorialQuickIdleGame"}) {
        account["flags"].Add(flag);
      }
      account["userdata"].Set("guildSkills", Json::List{64000});
    });
    player.AllowError("SetFlag");
    how.path = "SetFlag";
    // The failure must last through all three lessons, until Behave() ends it.
    how.times = -1;
    player.Server().Misbehave(how);
    // Lessons are not tied to a quest's number but take the next win. Tutorial_cardLevelUp comes
    // with 15 in the full course and with 14 here, because Tutorial_8_2 before it falls away.
    for (const auto& [quest, lesson] : {std::pair(13, "Tutorial_9"),
                                        {14, "Tutorial_cardLevelUp"},
                                        {15, "Tutorial_idleGameCollection"}}) {
      GoHome(player);
      Win(player, quest);
      EXPECT_EQ(Running(), lesson);
      if (!Running().empty()) Follow(player);
    }
    GoHome(player);
    // Fetches an account whose flags may never have been stored; even so no lesson may start over.
    player.Refresh();
    LobbyMode::instance->Refresh().MustTriggerAfterEveryGetUserData();
    EXPECT_EQ(Running(), "");

    player.Server().Behave();
    // With the server answering again, this refresh must be enough for the flags to arrive there,
    // the last one included.
    player.Refresh();
    player.OnServer(
        [](Account& account) { EXPECT_TRUE(Contains(account["flags"], "TutorialEnd")); });
  }
}

TEST(Tutorials, LetOnlyTheAwaitedControlAct) {
  PlayerInLobby player;
  Teach(player, R"([{"command": "on", "param": "pointer", "pointTo": "lobby_a%slot%"},
      {"command": "off", "param": "tap"},
      {"name": "Sefiya", "faceID": 10103, "message": "The sparks.", "param": "sys_auto_next"},
      {"command": "wait", "param": "lobby_ap"}, {"message": "Just so."}])");
  player.Wait(2);
  // Names the button directly instead of leaving it to the script's pattern. It is the same one
  // that the script's "wait" names, so hand and awaited control agree.
  player.Find("pointer")->Get<TutorialAnchor>()->FollowButtonID = "lobby_ap";
  // A control other than the awaited one: it must do nothing but bring the narrator's reminder.
  player.Tap("lobby_gems");
  player.Wait(0.5f);
  EXPECT_TRUE(player.Sees("Not that one. Where the hand is."));
  EXPECT_EQ(player.Find("pointer")->WorldPosition().x, player.Find("lobby_ap")->WorldPosition().x);
  player.Picture("tutorial-pointer");

  // A message and a story can be got rid of all the same.
  bool isRead = false;
  UIPopUp_::Open("Harbour", "No word.", [&] { isRead = true; });
  player.Tap("popup_ok");
  EXPECT_TRUE(isRead);
  LobbyStories::TriggerEvent({.name = "received"});
  player.Tap("story_skip");
  player.WaitUntil([] { return !EventMode::eventRunning(); }, "end of the story");

  // The awaited tap has to do both: move the lesson on to its last line and act as usual, which
  // opens the purchase.
  player.Tap("lobby_ap");
  player.WaitFor("Just so.");
  EXPECT_TRUE(player.Sees("purchase_yes"));
}

TEST(Tutorials, SkipNoLineForATapWhileTheyWait) {
  PlayerInLobby player;
  // Provoked by "soon" in the script. The lesson must report it and go on with the next command.
  player.ExpectError("is no number");
  Teach(player, R"([{"message": "One"}, {"command": "waitSec", "param": "soon"},
      {"command": "waitSec", "param": "1.5"}, {"message": "Second"},
      {"command": "wait_event_mode"}, {"message": "Three"}])");
  player.WaitFor("One");
  // The first tap leaves line "One" for the waits; the other two fall into the wait and must be
  // dropped, not saved up, or they would skip "Second" as soon as it shows.
  for (int tap = 0; tap < 3; ++tap) player.TapAt({640, 360});
  EXPECT_TRUE(player.Sees("One"));
  player.WaitFor("Second", 2);

  LobbyStories::TriggerEvent({.name = "received"});
  // Called directly, so that no tap can land on the story that is running. The lesson then stands
  // at "wait_event_mode" until the story is skipped.
  player.Find("lesson")->Get<TutorialStep>()->Next();
  player.Wait(1);
  EXPECT_FALSE(player.Sees("Three"));
  player.Tap("story_skip");
  player.WaitFor("Three");
}

TEST(Tutorials, ScrollAListToWhatTheyPointAt) {
  PlayerInLobby player([](Account& account) {
    // Twelve gifts make the list longer than its window, so the last row starts out of sight.
    for (int i = 0; i < 12; ++i) {
      account["giftList"].Add(
          Json::Object({{"uuid", std::to_string(i)}, {"id", 20021}, {"amount", 1}, {"ticks", i}}));
    }
  });
  Teach(player, R"([{"command": "off", "param": "tap"}, {"command": "wait", "param": "lobby_gifts"},
      {"command": "waitServerAPI"}, {"command": "on", "param": "pointer", "pointTo": "last_%slot%"},
      {"message": "At the very bottom.", "faceID": 10104}])");
  player.Wait(0.5f);
  player.Tap("lobby_gifts");
  player.WaitFor("At the very bottom.");
  player.Wait(0.5f);
  const Ref<Object> row = player.Find("gift_row")->Parent()->Children().back();
  // Only now does a button fit the script's "last_%slot%". The pointer has been looking for its
  // target since before, must find this row and scroll the list down to it.
  row->Get<Button>()->buttonID = "last_gift";
  EXPECT_FALSE(player.Sees("last_gift"));
  player.Wait(1.5f);
  EXPECT_TRUE(player.Sees("last_gift"));
  EXPECT_EQ(player.Find("pointer")->Get<TutorialAnchor>()->Target(), row.Get());
  player.Picture("tutorial-list");
}

TEST(Tutorials, OfferASwitchOnlyWhileItIsOff) {
  constexpr int kItsQuest = 3;
  PlayerOnQuests player(PlayerInLobby::Newcomer, [](Account& account) {
    // Wins the quests before the third, so that this is the next one to play.
    account.WinQuests(PlayerOnQuests::kQuay, kItsQuest - 1);
  });
  // The setting is on before the battle starts, yet the touch on "battle_auto" must end with it on
  // and not turn it off.
  ClientConfig::Set(ClientConfigKey::ForBool::battle_autoMode, true);
  LobbyMode::instance->Battle().EnterBattleInit({PlayerOnQuests::kQuay, kItsQuest});
  const auto touchAfter = [&](const char* line, const char* control) {
    player.WaitFor(line, 60);
    // Taps the place on the screen and not the control itself, so whatever lies on top there gets
    // the touch.
    player.TapAt(EventSystem::ScreenPlaceOf(*player.Find(control)));
  };
  touchAfter("without being asked.", "battle_auto");
  EXPECT_TRUE(player.Sees("Auto: on"));
  touchAfter("a loaf in the oven.", "battle_speed");
  EXPECT_EQ(player.Read("battle_speed"), "2");
}

// ---- Help pages and hints

TutorialPageTrigger& AddHelp(const char* flag, bool hasTex) {
  // Flag and kind of help are set right after the button is made. Callers must finish such
  // settings before the next frame, in which the help may open by itself.
  Object& button =
      *FileManager::OpenUI("frames", "help", LobbyMode::instance->CanVisibleUIRoot.Get());
  button.SetPosition({});
  auto& trigger = *button.Get<TutorialPageTrigger>();
  trigger.Flag = flag;
  trigger.hasTex = hasTex;
  return trigger;
}

TEST(Help, OpensOnceByItselfAndAgainByItsButton) {
  PlayerInLobby player;
  for (const auto& [flag, hasTex] : {std::pair("tips", true), std::pair("GACHA", false)}) {
    const Ref<TutorialPageTrigger> trigger = AddHelp(flag, hasTex);
    bool isOpening = true;
    // While this says true, the help must hold back. The lambda refers to a local of this round,
    // so the trigger has to be destroyed before the round ends.
    if (!hasTex) trigger->isTargetObjectOpening = [&] { return isOpening; };
    player.Settle();
    EXPECT_EQ(player.Sees("help_close"), hasTex);
    isOpening = false;
    player.Settle();
    player.Picture(hasTex ? "help" : "help-in-words");
    EXPECT_EQ(player.Sees("pager_next"), hasTex) << "one page needs no buttons";
    EXPECT_FALSE(player.Sees("pager_previous"));
    if (hasTex) {
      const std::string first = player.Read("window/title");
      player.Tap("pager_next");
      EXPECT_NE(player.Read("window/title"), first);
      player.Tap("pager_previous");
      EXPECT_EQ(player.Read("window/title"), first);
    }
    player.PressBack();
    EXPECT_TRUE(ClientData::instance().HasFlag(flag));

    // Being shown again must not open the help a second time, now that its flag is set; the button
    // still does.
    trigger->SetActive(false);
    trigger->SetActive(true);
    player.Settle();
    EXPECT_FALSE(player.Sees("help_close"));
    player.Tap("help");
    player.Tap("help_close");
    // Leaves the next round with only one button called "help".
    trigger->GetObject().Destroy();
  }
}

TEST(Hints, GoForGoodOnceTheyHaveServed) {
  PlayerInLobby player;
  // Opens the hint and tells whether it is still there a moment later; one that has served takes
  // itself away in that time.
  const auto showMarker = [&] {
    FileManager::OpenUI("hall", "change-hint", LobbyMode::instance->CanVisibleUIRoot.Get())
        ->SetName("marker");
    player.Wait(0.1f);
    return player.Sees("marker");
  };
  EXPECT_TRUE(showMarker());
  auto& button = Object::Create("button").Add<LobbyActionButton>();
  button.functionName = "ReturnToLobby";
  button.Trigger();
  player.Wait(0.1f);
  EXPECT_FALSE(player.Sees("marker"));
  // That the hint has served must outlast the running game, so it is asked for once more after a
  // new start.
  player.StartAgain();
  EXPECT_FALSE(showMarker());
}

}  // namespace
