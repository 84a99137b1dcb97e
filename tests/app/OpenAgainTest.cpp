// Screens that are opened while they lie open below: the new one comes to the front, and the one
// below is found as it was left.
#include <gtest/gtest.h>

#include "engine/widgets/Label.h"
#include "lobby/items/ItemUse.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {

struct Case {
  const char* what;
  // Buttons in their order. "hold" holds what follows, and "item" looks at one.
  std::vector<std::string> way;
  // What only the screen in front tells, and after how many steps back only the one below.
  const char* above;
  int stepsBack;
  const char* below;
};

struct Wanderer : PlayerInLobby {
  void Follow(const std::string& step) {
    if (step.starts_with("hold ")) {
      Hold(step.substr(5));
    } else if (step.starts_with("item ")) {
      ItemUse::ClickItem(std::stoi(step.substr(5)));
    } else {
      Tap(step);
    }
    Settle();
  }
  bool ReadsInFront(std::string_view text) const {
    return std::ranges::any_of(
        UIViewFlow::GetTop()->GetObject().GetAllInChildren<Label>(),
        [&](const Label* label) { return label->IsActive() && label->Text() == text; });
  }
};

TEST(OpenAgain, BringsItToTheFrontAndLeavesTheOneBelowAsItWas) {
  Wanderer player;
  for (const Case& each : std::vector<Case>{
           {"the team of an errand, from the hall's",
            {"lobby_team", "hold team_member0", "profile_stories", "Errand", "prepare_change"},
            "Ask a friend",
            3,
            "Quests"},
           {"a mate's profile, from an errand in another's",
            {"lobby_team", "hold team_member0", "profile_stories", "Errand", "prepare_change",
             "hold team_member1"},
            "Marthe",
            3,
            "Wenna"},
           {"another player's card, from what is said about the own one",
            {"lobby_team", "hold team_member0", "profile_about", "profile_comment",
             "hold 000001/bubble", "cards/lent"},
            "Bruna",
            3,
            "Wenna"},
           {"a thing, from the contents of a box",
            {"item 20029", "finder_choices", "hold 000001/tile"},
            "Guild ribbon",
            2,
            "Crate with three lids"}}) {
    SCOPED_TRACE(each.what);
    for (const std::string& step : each.way) player.Follow(step);
    EXPECT_TRUE(player.ReadsInFront(each.above)) << player.AllText();
    EXPECT_FALSE(player.ReadsInFront(each.below));
    for (int step = 0; step < each.stepsBack; ++step) {
      player.PressBack();
      player.Settle();
    }
    EXPECT_TRUE(player.ReadsInFront(each.below)) << player.AllText();
    EXPECT_FALSE(player.ReadsInFront(each.above));
    UIViewFlow::CloseAllUI();
    player.Settle();
  }
}

}  // namespace
