// What the town's offices, captains and guilds say, on whichever screen.
#include <gtest/gtest.h>

#include "core/settings/ClientConfig.h"
#include "player/Sociable.h"

namespace {
// The way holds the buttons from the lobby to the screen, in order; english and japanese are the
// same line as it must read in either language.
constexpr struct {
  const char* name;
  std::initializer_list<std::string_view> way;
  const char *english, *japanese;
} kScreens[] = {
    {"chat", {"lobby_chat"}, "Back once the boat is bailed.", "舟の水をかき出したら戻る。"},
    {"parcels", {"lobby_gifts"}, "The Harbour Office", "港務所"},
    {"friends",
     {"lobby_friends", "confirmlist"},
     "I carried your desk upstairs. Shall we keep in touch?",
     "机を2階まで運んだ者です。これからもよろしく。"},
    {"guilds", {"lobby_guild"}, "The Late Lamps", "夜ふかしランプ"},
    {"calendar", {"lobby_room", "room_calendar"}, "on the house", "最初の夕方は店のおごり"},
};

// Also what was said before the player chose another one.
TEST(Townspeople, SpeakThePlayersLanguage) {
  constexpr int kJapanese = 1;
  Sociable player;
  // English has to come first: the setting is written only for Japanese, so the first pass runs on
  // the starting value.
  for (const bool isJapanese : {false, true}) {
    if (isJapanese) ClientConfig::Set(ClientConfigKey::ForNumber::system_language, kJapanese);
    player.StartAgain();
    for (const auto& [name, way, english, japanese] : kScreens) {
      for (const std::string_view button : way) {
        player.Use({button});
        // Presents can lie over a screen on one pass and not on another, so they are closed only
        // when they show.
        if (player.Sees("reward_ok")) player.Use({"reward_ok"});
      }
      player.Picture(std::string("townspeople-") + name + (isJapanese ? "-ja" : ""));
      EXPECT_TRUE(player.Sees(isJapanese ? japanese : english)) << name;
      player.PressBack();
      player.Settle();
      // One step back can still leave a screen open, and each way starts from the lobby.
      if (player.Sees("home")) player.Use({"home"});
    }
  }
}
}  // namespace
