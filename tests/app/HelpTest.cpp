// The pages that explain the features, each opened where the player would look for it.
#include <gtest/gtest.h>

#include <set>
#include <string>

#include "core/settings/ClientConfig.h"
#include "player/PlayerInLobby.h"

namespace {

// The way lists what is tapped from the hall on, in this order, until the page is open. Where it
// ends with pager_next, the text compared is the one shown after that step.
struct {
  const char* name;
  std::initializer_list<const char*> way;
} constexpr kPages[] = {
    {"garden", {"lobby_garden", "help"}},
    {"bench", {"lobby_garden", "garden_bench", "help"}},
    {"voyages", {"lobby_voyage", "help", "pager_next"}},
    {"rounds", {"lobby_round", "help"}},
    {"minutes", {"lobby_quickRound", "quick_help"}},
    {"souvenirs", {"lobby_room", "room_souvenirs", "help"}},
    {"tree", {"lobby_room", "room_tree", "help"}},
    {"exercises", {"lobby_room", "room_exercises", "help"}},
    {"draw", {"lobby_draw", "help"}},
    {"market", {"lobby_market", "help"}},
    {"list", {"lobby_tasks", "help"}},
    {"gear", {"lobby_gear", "help", "pager_next"}},
    {"potential", {"lobby_cards", "Wenna", "cards_open", "profile_potential", "help"}},
};

// The number goes into the language setting, and the ending keeps the pictures of both languages
// apart: help-garden and help-garden-ja.
struct Language {
  int number;
  const char *wenna, *ending;
};

class HelpTest : public testing::TestWithParam<Language> {
 protected:
  // The player already stands in the hall when the setting changes, so the game is started again
  // after it.
  void Enter(Player& player) {
    ClientConfig::Set(ClientConfigKey::ForNumber::system_language, GetParam().number);
    player.StartAgain();
  }
  // Only her name is tapped by what is written on the screen and has to be translated; the other
  // steps are the same in both languages.
  void Use(Player& player, std::string_view what) {
    player.Tap(what == "Wenna" ? GetParam().wenna : what);
    player.Settle();
  }
  void Picture(Player& player, const std::string& name) {
    player.Picture(name + GetParam().ending);
  }
};

TEST_P(HelpTest, StandsOnEveryFeature) {
  PlayerInLobby player;
  Enter(player);
  std::set<std::string> texts;
  for (const auto& [name, way] : kPages) {
    for (const char* step : way) Use(player, step);
    Picture(player, std::string("help-") + name);
    // The insertion fails for a text that is already in the set, so two features that show the
    // same page are noticed.
    EXPECT_TRUE(texts.insert(player.Read("pages/view/text")).second) << name;
    Use(player, "help_close");
    EXPECT_FALSE(player.Sees("help_close"));
    // The next way begins in the hall again, so the test leaves by the home button where there is
    // one and by the back key elsewhere.
    player.Sees("home") ? player.Tap("home") : player.PressBack();
    player.Settle();
  }
}

TEST_P(HelpTest, TheRoomSaysWhatOpensNextAndWhatItIsFor) {
  PlayerInLobby player([](Account& account) { account["myQuestProgress"].Remove("90001"); });
  Enter(player);
  Use(player, "lobby_room");
  Picture(player, "room-next");
  Use(player, "room_next_help");
  Picture(player, "help-next");
  player.PressBack();
  player.Settle();
  // The back key may close only the explanation; the room has to be there still.
  EXPECT_TRUE(player.Sees("room_next"));
}

INSTANTIATE_TEST_SUITE_P(InBothLanguages, HelpTest,
                         testing::Values(Language{0, "Wenna", ""}, Language{1, "ウェンナ", "-ja"}));

}  // namespace
