// The player notices what no test asserts. Each fault is planted once here.
#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include "core/texts/Caption.h"
#include "engine/objects/Template.h"
#include "engine/widgets/Label.h"
#include "lobby/LobbyMode.h"
#include "lobby/ports/FeaturePorts.h"
#include "player/Flaws.h"
#include "player/PlayerInLobby.h"
#include "player/Sight.h"

namespace {

// Takes the inside of a JSON array, one object or several with commas between them, and hangs it
// into the hall under the name "planted". A caller that plants again has to destroy the returned
// object first, or two of that name would stand there.
Object& Plant(const char* children) {
  const std::string text =
      std::string(R"({"name": "planted", "Panel": {"sortingOrder": 50}, "children": [)") +
      children + "]}";
  std::vector<TemplateProblem> problems;
  Object& original = ReadTemplate(Json::Parse(text), {}, problems);
  // The message is put together only when the expectation fails, so front() is never asked of an
  // empty list.
  EXPECT_TRUE(problems.empty()) << problems.front().text;
  Object& copy = Object::Copy(original, LobbyMode::instance->Screens().GetRootTransform());
  // Only the copy belongs to the hall; the original has done its work once it is copied.
  original.Destroy();
  return copy;
}

TEST(Strictness, APictureFailsForWhatAPlayerWouldStumbleOver) {
  // Each pair holds what is planted and a part of the message it has to cause. The sizes are
  // chosen so that the flaw must appear: a badge of 120 by 60 covers a label of 90 by 50 at the
  // same place, and a row 160 high cannot fit a list of 100.
  const std::pair<const char*, const char*> kFaults[] = {
      {R"({"name": "a", "size": [900, 50], "Label": {}, "Localizer": {"key": "no_such_caption"}})",
       "planted/a lacks the text for \"no_such_caption\""},
      {R"({"name": "a", "size": [50, 50], "Sprite": {"atlas": "interface/icons", "name": "yak"}})",
       "planted/a lacks the sprite yak"},
      {R"({"name": "a", "size": [50, 50], "Picture": {}})", "planted/a lacks its picture"},
      {R"({"name": "a", "size": [90, 50], "Label": {"text": "Far too long", "overflow": "clamp"}})",
       "planted/a is cut off"},
      {R"({"name": "a", "size": [90, 40], "Label": {"text": "Far too long for this place"}})",
       "planted/a is shrunk too far"},
      {R"({"name": "a", "at": [940, 0], "size": [100, 100], "Button": {}})",
       "planted/a is off the screen"},
      {R"({"name": "back", "at": [0, 200], "size": [100, 100], "Button": {}},
          {"name": "all", "at": [0, 200], "size": [200, 200],
           "Widget": {"depth": 1}, "Button": {}})",
       "planted/back lies behind lobby/planted/all"},
      {R"({"name": "back", "at": [1100, 0], "size": [100, 100], "Button": {},
           "Anchor": {"left": [1, -1300], "safeArea": true}},
          {"name": "all", "at": [-50, 0], "size": [100, 100], "Widget": {"depth": 1}, "Button": {}})",
       "planted/back lies behind lobby/planted/all (on a wide screen)"},
      {R"({"name": "a", "at": [0, 200], "size": [400, 50], "Label": {"text": "Half of this is seen"}},
          {"name": "hand", "at": [100, 200], "size": [200, 50],
           "Sprite": {"atlas": "interface/parts", "name": "plain", "depth": 1}})",
       "planted/a lies under lobby/planted/hand"},
      {R"({"name": "plate", "at": [0, 200], "size": [400, 50],
           "Sprite": {"atlas": "interface/parts", "name": "plain"}},
          {"name": "a", "at": [0, 200], "size": [90, 50], "Label": {"text": "900", "depth": 1}},
          {"name": "badge", "at": [0, 200], "size": [120, 60],
           "Sprite": {"atlas": "interface/parts", "name": "plain", "depth": 2}})",
       "planted/a lies under lobby/planted/badge"},
      {R"({"name": "list", "at": [0, 200], "size": [100, 100], "Panel": {"clipping": true},
           "ScrollView": {}, "children": [{"name": "row", "size": [100, 160],
             "Sprite": {"atlas": "interface/parts", "name": "plain"}}]})",
       "planted/list ends in the middle of row and has no scroll bar"},
  };
  PlayerInLobby player;
  // The hall has to be without flaws beforehand, or its own would be reported along with the
  // planted ones.
  EXPECT_EQ(FindFlaws(), std::vector<std::string>());
  for (const auto& [children, flaw] : kFaults) {
    Object& planted = Plant(children);
    player.Wait(0.1f);
    // Her greeting may come late, and lies there too.
    player.WaitUntil([&] { return !CanBeRead(*player.Find("speech/line")->Get<Label>()); },
                     "silence in the hall");
    // Passes only if there is exactly one failure and it contains the text, so a fault that brings
    // a second flaw with it fails here too.
    EXPECT_NONFATAL_FAILURE(player.Picture("planted"), flaw);
    // Has to go before the next round, which would otherwise report this fault once more.
    planted.Destroy();
  }
}

TEST(Strictness, AnErrorFailsTheTestUnlessItIsExpected) {
  PlayerInLobby player;
  // The empty Ref is used in a later frame, not in the test's own code. The wait lets that frame
  // run inside the statement under watch, since a failure that came after it would count against
  // this test.
  const auto throwInAFrame = [&] {
    CallAfter(0, [] { Ref<Label>()->SetText("nobody"); });
    player.Wait(0.1f);
  };
  EXPECT_NONFATAL_FAILURE(throwInAFrame(), "the Label is missing");
  EXPECT_NONFATAL_FAILURE(FeaturePorts().openWorldChat(), "Nothing has filled the port");
  // The expected text need only be a part of what is logged: "500" is found in "The server says
  // 500." This time the test has to pass without a failure.
  player.ExpectError("500");
  LogError("The server says 500.");
}

TEST(Strictness, AnExpectedErrorHasToCome) {
  // The Player is a temporary and ends with the statement, which is when a missing error can be
  // told. A named one would live on beyond the check, and its failure would count against this
  // test.
  EXPECT_NONFATAL_FAILURE(Player().ExpectError("500"), "No error was logged");
}

TEST(Strictness, WhatIsClippedAwayIsNotFound) {
  PlayerInLobby player;
  Plant(R"({"name": "view", "size": [200, 200], "Panel": {"clipping": true}, "children": [
             {"name": "inside", "size": [50, 50]}, {"name": "outside", "at": [0, -300]}]})");
  // Shows that the planted view is there at all; without this, not finding the other child would
  // prove nothing. That one sits at -300 in a view only 200 high.
  EXPECT_TRUE(player.Sees("view/inside"));
  EXPECT_FALSE(player.Sees("outside"));
}

}  // namespace
