// Stories over the lobby, from the player's side.
#include <gtest/gtest.h>

#include <filesystem>

#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangMaintainData.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/sound/AudioSource.h"
#include "engine/widgets/Label.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyStories.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"
#include "story/EventMode.h"
#include "ui/display/audio/MusicManager.h"

namespace {

// Plays stories over a real lobby and checks what the player sees, hears and keeps afterwards.
// Begin starts a story by name through the lobby and notes its end in hasEnded, while BeginWith
// shows a script of its own without that notice. Both then take hold of the story screen and wait
// until its first node is ready. From there a test goes on by tapping the screen, or faster by
// calling ClickNext. The reference to the screen turns false when the screen is destroyed, which
// some tests use as the sign of the end.
class Stories : public testing::Test {
 protected:
  void Begin(const Story& what) {
    hasEnded = false;
    LobbyStories::TriggerEvent(what, [this] { hasEnded = true; });
    TakeScreen();
  }
  // Opens the screen directly, so hasEnded is never set on this path: wait for the story reference
  // to turn false instead of calling WaitForEnd.
  void BeginWith(const std::string& script) {
    Script<EventNode>::Nodes nodes;
    ASSERT_TRUE(ReadJson(script, nodes));
    FileManager::OpenUI("lobbyui1", "EventMode", LobbyMode::instance->Screens().GetRootTransform())
        ->Get<EventMode>()
        ->ShowCustomEvent(nodes);
    TakeScreen();
  }
  // Expects a story screen to be there already. Where none opens, as for a missing story, do not
  // come through here.
  void TakeScreen() {
    story = LobbyMode::instance->Screens().GetRootTransform()->GetInChildren<EventMode>();
    player.WaitUntil([&] { return !story->IsPreparing(); }, "first node");
  }
  void WaitForEnd() {
    player.WaitUntil([&] { return hasEnded; }, "end of the story");
    EXPECT_FALSE(EventMode::eventRunning());
  }

  // The full text of the current node, even while only part of it has been typed on the screen.
  // Empty if there is no node.
  std::string Line() const { return story->CurrentNode() ? story->CurrentNode()->message : ""; }
  // Taps until a line begins like that, and lets it be typed.
  void ReadOnTo(const std::string& words) {
    player.WaitUntil(
        [&] {
          // Compared before the click, so a line that is already there is not passed over.
          if (Line().starts_with(words)) return true;
          story->ClickNext();
          return false;
        },
        words, 60);
    // Leaves time for the typing: a line of 60 bytes gets 0.6 + 2 = 2.6 seconds.
    player.Wait(0.6f + static_cast<float>(Line().size()) / 30);
  }
  void ReadOnToChoice() {
    // The comma makes each round click first and look for the option afterwards.
    player.WaitUntil([&] { return story->ClickNext(), player.Sees("story_option0"); }, "choice");
    player.Wait(0.5f);
  }
  void TapAnywhere() { player.TapAt({640, 300}); }

  PlayerInLobby player;
  Ref<EventMode> story;
  bool hasEnded = false;
};

TEST_F(Stories, AreReadByTapsOrByThemselvesAndCanBeSkipped) {
  const std::string lobbyMusic = MusicManager::current();
  Begin({.name = "received", .outline = "The gulls sit down.", .showSkipPoPUP = true});
  EXPECT_EQ(MusicManager::current(), "calm");
  // The first tap completes the line, the second goes on.
  const std::string first = Line();
  // The line is still being typed, so its full text is not on the screen yet.
  EXPECT_FALSE(player.Sees(first));
  TapAnywhere();
  EXPECT_TRUE(player.Sees(first));
  player.Picture("story-alone");
  player.Tap(first);
  ReadOnTo("I've looked");
  // The two speakers stand on either side of the middle, which is at 0.
  EXPECT_LT(player.Find("autoFace_10101")->WorldPosition().x, 0);
  EXPECT_GT(player.Find("autoFace_10104")->WorldPosition().x, 0);
  player.Picture("story");

  player.Tap("story_auto");
  // The choice is kept in the settings and not just in this story.
  EXPECT_TRUE(ClientConfig::Get<bool>("eventmode_auto"));
  player.WaitUntil([&] { return Line().starts_with("Thieves"); }, "two more lines");
  player.Tap("story_log");
  // Long enough for the automatic mode to have gone on, if the open backlog did not hold it.
  player.Wait(8);
  EXPECT_TRUE(Line().starts_with("Thieves")) << "the backlog holds the automatic mode";
  EXPECT_TRUE(player.Sees(first));
  player.Tap("story_voice");
  EXPECT_TRUE(player.Find("story_voice")->GetInParents<AudioSource>()->IsPlaying());
  player.Picture("story-log");
  // Closes the backlog only; the story and its automatic mode go on.
  player.PressBack();
  EXPECT_TRUE(story->IsAuto());

  player.Tap("story_skip");
  player.Tap("popup_yes");
  // This story has an outline and asks for the popup, so skipping first confirms and then shows
  // the outline. "Read on" returns to the story with the automatic mode as it was.
  player.WaitFor("The gulls sit down.");
  player.Wait(0.5f);
  player.Picture("story-outline");
  player.Tap("Read on");
  player.Wait(0.1f);
  EXPECT_TRUE(story->IsAuto());
  // The back key takes the same way as the skip button.
  player.PressBack();
  player.Tap("popup_yes");
  player.WaitFor("The gulls sit down.");
  player.Tap("Skip");
  WaitForEnd();
  EXPECT_TRUE(EventMode::isEndBySkip());
  EXPECT_EQ(MusicManager::current(), lobbyMusic);
}

TEST_F(Stories, AllPlayToTheirEnd) {
  int played = 0;
  for (const auto& file : std::filesystem::directory_iterator("content/packages/event_en/text")) {
    const std::string name = file.path().stem();
    SCOPED_TRACE(name);
    Begin({.name = name});
    player.WaitUntil(
        [&] {
          if (!story || story->IsClose()) return true;
          // Eight clicks a round keep the many stories within the time limit.
          for (int i = 0; i < 8; ++i) story->ClickNext();
          // The end is tested first, so the current node is only read while the story runs.
          // Without options there is nothing to tap.
          if (story->IsEventEnd() || story->CurrentNode()->option.empty()) return false;
          // An option may ask for confirmation, and that popup has to be answered before an option
          // can be tapped again.
          player.Tap(player.Sees("popup_yes") ? "popup_yes" : "story_option0");
          return false;
        },
        "last line", 90);
    EXPECT_TRUE(story->IsEventEnd());
    // Destroying the screen also tells whoever waits for the story, so hasEnded is set this way
    // too.
    story->GetObject().Destroy();
    WaitForEnd();
    ++played;
  }
  // A folder with no stories would let the loop pass without checking anything.
  EXPECT_GE(played, 50);
}

TEST_F(Stories, RememberAnAnswerAndLockTheOther) {
  Begin({.name = "number-twenty"});
  ReadOnToChoice();
  player.Picture("story-choice");
  player.Tap("story_option1");
  // Declining leaves the choice open, so the same option can be tapped again.
  player.Tap("popup_no");
  player.Tap("story_option1");
  player.Tap("popup_yes");
  player.WaitUntil([] { return ClientData::instance().HasFlag("hester-stayed-home"); }, "flag");
  const std::string afterwards = Line();
  // Started without an outline or the popup, so the skip ends the story at once.
  player.Tap("story_skip");
  WaitForEnd();

  Begin({.name = "number-twenty"});
  ReadOnToChoice();
  player.Picture("story-choice-locked");
  EXPECT_FALSE(player.CanUse("story_option0"));
  EXPECT_FALSE(story->IsValidOption(0));
  // With one option locked, the automatic mode has to take the remembered answer by itself, and it
  // arrives at the same line as before.
  player.Tap("story_auto");
  player.WaitUntil([&] { return Line() == afterwards; }, "the same answer");
}

TEST_F(Stories, KnowEveryCommand) {
  Begin({.name = "dress-rehearsal"});
  player.Wait(1);
  player.Picture("story-sub-title");
  // Must follow the order of the story, since ReadOnTo only moves forward and would run into its
  // time limit on a line already passed.
  const std::pair<const char*, const char*> pictures[] = {
      {"The hall", "no-border"}, {"I'm the first", "long-line"}, {"(The prompt", "captain"},
      {"That gull", "placed"},   {"It's left", "cut-in"},        {"I was told", "wipe"},
      {"Act two", "image"},      {"The poster", "download"}};
  for (const auto& [words, name] : pictures) {
    ReadOnTo(words);
    player.Picture(std::string("story-") + name);
  }
  story->ClickNext();
  player.Wait(1.2f);
  EXPECT_FALSE(player.CanUse("story_skip"));
  // The script itself turned the automatic mode on; the choice that follows turns it off, so that
  // the player is waited for.
  EXPECT_TRUE(story->IsAuto());
  player.Picture("story-scene");
  ReadOnToChoice();
  EXPECT_FALSE(story->IsAuto());
  EXPECT_TRUE(player.CanUse("story_skipMovie"));
  EXPECT_TRUE(ClientData::instance().HasFlag("saw-the-rehearsal"));
  player.Picture("story-choice-beside");

  // The story goes with its scene, and so does whoever waited for it.
  player.Tap("story_option1");
  player.WaitUntil([&] { return !story && LobbyMode::IsInLobby(); }, "new lobby");
  player.Settle();
  EXPECT_FALSE(EventMode::eventRunning());
  EXPECT_FALSE(hasEnded);
}

TEST_F(Stories, BeginInTheMiddleWithTheStageBuilt) {
  // An end index beyond the last node is accepted. The nodes before the fourth are not read out,
  // yet their face and background are on the stage.
  Begin({.name = "received", .startIndex = 4, .endIndex = 999});
  EXPECT_EQ(story->CurrentNode()->index, 4);
  EXPECT_TRUE(player.Sees("autoFace_10101") && player.Sees("quay-still"));
  player.Tap("story_log");
  player.Wait(0.3f);
  // The backlog holds the starting line alone, not the ones before it.
  EXPECT_EQ(player.FindAll("entry").size(), 1u);
  story->GetObject().Destroy();
  WaitForEnd();

  Begin({.name = "received", .startIndex = 2, .endIndex = 2});
  // The first click completes the only line of the range, and the second goes past its end. That
  // is a normal end and not a skip.
  for (int tap = 0; tap < 2; ++tap) story->ClickNext();
  WaitForEnd();
  EXPECT_FALSE(EventMode::isEndBySkip());
}

TEST_F(Stories, NeitherHangNorRunAway) {
  // A wait that is shorter than the shake, a lock taken twice, a question in the automatic mode.
  BeginWith(R"([{"message": "One"}, {"command": "impact", "duration": 1},
      {"command": "wait", "duration": 0.1}, {"command": "lock", "param": "skipButton"},
      {"command": "lock", "param": "skipButton"}, {"command": "input"}, {"command": "waitFlag"},
      {"command": "unlock", "param": "skipButton"}, {"message": "Two"},
      {"tag": "round", "command": "mute", "to": "round"}])");
  std::function<void()> answer;
  // Stores the continuation instead of calling it, which leaves the question open for as long as
  // the test wants.
  story->command_input_callback = [&](const std::string&, auto done) { answer = done; };
  player.Wait(0.5f);
  story->ClickNext();
  player.WaitUntil([&] { return answer != nullptr; }, "question", 2);
  // However long it takes, the story stays at the question until it is answered. Then it runs
  // through the flag and the unlocking to the next line.
  player.Wait(6);
  EXPECT_EQ(story->CurrentNode()->command, "input");
  answer();
  player.Wait(0.5f);
  EXPECT_EQ(Line(), "Two");
  EXPECT_FALSE(story->IsAuto());

  // The last node points to itself and shows nothing. Going round it would never stop, so the
  // story reports the circle and closes.
  player.ExpectError("circle");
  story->ClickNext();
  player.WaitUntil([&] { return !story; }, "end");
}

TEST_F(Stories, ThatAreMissingGiveTheLobbyBack) {
  player.ExpectError("Can't find nothing story");
  // Called directly because no screen opens here. The callback still has to run, or the lobby
  // would wait forever.
  LobbyStories::TriggerEvent({.name = "nothing"}, [&] { hasEnded = true; });
  WaitForEnd();
  // The tap only succeeds if nothing is left lying over the lobby.
  player.Tap("lobby_character");
}

TEST_F(Stories, WithAChosenTagAskFirstInTheAdultEdition) {
  LobbyStories::SelectWarningTag();
  player.Settle();
  player.Tap("Saying goodbye");
  player.Picture("story-warning-tags");
  player.Tap("tags_ok");
  player.Settle();
  player.StartAgain();
  // The tap removed 203 from the chosen tags, and the rest outlasted the new start.
  EXPECT_EQ(ClientData::instance().GetMyWarningTagList(), std::vector({201, 202, 204}));

  // The edition is switched just for the call that starts the story, and put back at once so that
  // nothing later sees it.
  const auto before = std::exchange(ProjectConfig::isAdult, ProjectConfig::EVENT_TYPE::ADULT);
  LobbyStories::TriggerEvent({.name = "received", .tagList = {201, 202, 203}},
                             [&] { hasEnded = true; });
  ProjectConfig::isAdult = before;
  player.Settle();
  // Of the story's tags 201, 202 and 203, only the two that the player has chosen are named in the
  // question. Declining it ends the story and still calls back.
  EXPECT_NE(player.AllText().find("Deep water, The dark."), std::string::npos) << player.AllText();
  player.Tap("popup_no");
  WaitForEnd();
}

TEST_F(Stories, AreToldInThePlayersLanguageOrElseInEnglish) {
  constexpr int kJapanese = 1, kKorean = 2;
  ClientConfig::Set(ClientConfigKey::ForNumber::system_language, kJapanese);
  Begin({.name = "received"});
  EXPECT_TRUE(Line().starts_with("これで全部座ったね")) << Line();
  story->GetObject().Destroy();
  WaitForEnd();
  ClientConfig::Set(ClientConfigKey::ForNumber::system_language, kKorean);
  Begin({.name = "received"});
  // There is no Korean version of this story, so the English one is told.
  EXPECT_TRUE(Line().starts_with("That's the last")) << Line();
}

TEST_F(Stories, AreStartedByNameWithTheDevelopersOption) {
  EXPECT_FALSE(player.Sees("lobby_preview"));
  LobbyStories::offersDebugPreview = true;
  const Ref<LobbyMode> before = LobbyMode::instance;
  // The button is missing in the lobby that is already open, so the scene is loaded anew after the
  // option is set. The old lobby's reference turning false shows that the change has happened.
  SceneManager::Load("2_Lobby");
  player.WaitUntil([&] { return !before; }, "new lobby");
  player.Settle();
  const auto enter = [&](const char* text) {
    player.Tap("lobby_preview");
    player.Tap("body/input");
    player.Type(text);
    player.Tap("popup_yes");
    player.Wait(0.5f);
  };
  // "#" with an area and a quest is checked before anything starts; quest 99 does not exist there.
  enter("#90000_99");
  EXPECT_NE(player.AllText().find("Invalid area/quest"), std::string::npos);
  enter("received");
  player.Tap("story_skip");
  player.WaitUntil([] { return !EventMode::eventRunning(); }, "end of the story");
  // The same field also takes the name of a tutorial, recognisable by its own skip button.
  enter("Tutorial_6");
  EXPECT_TRUE(player.Sees("tutorialSkip"));
}

}  // namespace
