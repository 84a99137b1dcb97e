// The title's menu and panels, and the notice board there and in the lobby.
#include <gtest/gtest.h>

#include <algorithm>
#include <optional>

#include "engine/sound/AudioSource.h"
#include "engine/values/Clock.h"
#include "engine/values/Json.h"
#include "player/Greetings.h"
#include "player/PlayerInLobby.h"
#include "player/Road.h"
#include "ui/display/audio/MusicManager.h"

namespace {
void Press(Player& player, const char* what) {
  player.Tap(what);
  player.Settle();
}

// Asks the emitter whether it is playing, whatever the volume is set to.
bool HearsMusic() { return MusicManager::getMusicEmitter().Get<AudioSource>()->IsPlaying(); }

// Counts every request for the path since the server began to keep track. Tests that care about a
// single step compare the counts before and after it.
auto TimesAsked(Player& player, const char* path) {
  return std::ranges::count(player.Server().Asked(), path);
}

TEST(TitleSettings, AFirstStartAsksForTheLanguage) {
  // Declared before the player, so it is in place when the game starts and is destroyed only after
  // the player is gone.
  const FirstSettings first;
  Player player;
  GoToTitle(player);
  player.WaitFor("settings_done", 40);
  player.Settle();
  player.Picture("title_first");
  // The voice sample must not bring the music along. That begins only when its own slider is
  // touched.
  player.Tap("voices/test");
  EXPECT_FALSE(HearsMusic());
  player.Tap("music/slider");
  player.WaitUntil(HearsMusic, "music to set the volume by");
  EXPECT_TRUE(player.Sees("Go on"));
  // The panel is rewritten in the new language at once, without a restart, so the English button
  // text is gone right after the tap.
  player.Tap("日本語");
  EXPECT_FALSE(player.Sees("Go on"));
  player.Picture("title_first_ja");
  player.Tap("settings_done");
  player.WaitFor("出発", 40);
  EXPECT_TRUE(HearsMusic());
  player.Picture("title_ja");
}

TEST(TitleSettings, TheMenuLeadsToSettingsAndServices) {
  const FirstSettings first;
  Player player;
  GoToTitle(player);
  player.WaitFor("settings_done", 40);
  player.Settle();
  // The music waits until the first settings are done, and must be playing once the title can be
  // started.
  EXPECT_FALSE(HearsMusic());
  player.Tap("settings_done");
  player.WaitFor("title_start", 40);
  EXPECT_TRUE(HearsMusic());
  Press(player, "title_menu");
  player.Picture("title_menu");
  Press(player, "title_settings");
  player.Picture("title_settings");
  EXPECT_FALSE(player.Sees("settings_signOut"));
  player.Tap("settings_play");
  player.WaitUntil(HearsMusic, "music");
  // Each page covers the settings and has to be closed before the next one can be reached.
  for (const char* page : {"settings_rules", "settings_community", "settings_contact"}) {
    Press(player, page);
    Press(player, "web_back");
  }
  Press(player, "settings_language");
  EXPECT_TRUE(player.Sees("日本語"));
  // Both the language list and the takeover are left with a no, which must change nothing and lead
  // back to the settings.
  Press(player, "popup_no");
  Press(player, "settings_takeOver");
  Press(player, "popup_no");
  Press(player, "settings_close");
  EXPECT_TRUE(player.CanUse("title_start"));
}

TEST(TitleSettings, TheMenuIsTheWayOnAfterADamagedArchive) {
  Player player;
  // The damage lasts until Behave is called, so the game's own attempts to load again meet it too.
  player.Server().Misbehave({.path = "table/clientData.zip", .times = -1, .nonsense = true});
  GoToTitle(player);
  player.WaitFor("popup_no", 90);
  // The server has to be well again before the data is cleared, or the new download would fail as
  // the first did.
  player.Server().Behave();
  Press(player, "popup_no");
  Press(player, "title_menu");
  Press(player, "title_settings");
  // Without the archive the rules are not offered, but the contact page must still open, as a
  // player stuck here may need it.
  EXPECT_FALSE(player.Sees("settings_rules"));
  Press(player, "settings_contact");
  Press(player, "web_back");
  Press(player, "settings_close");
  Press(player, "title_menu");
  // Clearing asks first, then reports, and after that the title must load all the way to its start
  // button.
  Press(player, "title_clear");
  Press(player, "popup_yes");
  player.Tap("popup_ok");
  player.WaitFor("title_start", 40);
}

TEST(Notices, TheTitleShowsThemOnceADayAndOnDemand) {
  const DailyNotices notices;
  Player player;
  GoToTitle(player);
  player.WaitFor("Wear something", 40);
  player.Settle();
  player.Picture("title_notices");
  Press(player, "notices_close");
  // Counted after the board has opened by itself, so that only the request made by the menu button
  // is measured.
  const auto before = TimesAsked(player, "GetAnnouncement");
  Press(player, "title_notices");
  Press(player, "notices_close");
  EXPECT_EQ(TimesAsked(player, "GetAnnouncement"), before + 1);
  GoFromTitleToDownload(player);
  GoToLobbyPastTheTutorials(player);
  player.Wait(2);
  // The title has already shown the notices today, so the lobby must not fetch its own board on
  // arrival.
  EXPECT_EQ(TimesAsked(player, "GetWebviewContent"), 0);
}

TEST(Notices, TheLobbyShowsThemOnceADayAndOnDemand) {
  const DailyNotices notices;
  PlayerInLobby player;
  player.WaitFor("Wear something");
  Press(player, "House rules");
  EXPECT_TRUE(player.Sees("Wipe your feet"));
  EXPECT_FALSE(player.Sees("Wear something"));
  // It was hung up in these four weeks, and not tomorrow.
  const std::optional<DateTime> date = DateTime::Parse(player.Read("date"));
  ASSERT_TRUE(date);
  // 29 days leave one day of room beyond the four weeks.
  EXPECT_GE(*date, Clock::Now() - TimeSpan::FromDays(29));
  EXPECT_LE(*date, Clock::Now());
  player.Picture("notices");

  // Still the same day, so the board must not open by itself again. From the settings it opens as
  // often as it is asked for.
  player.StartAgain();
  EXPECT_FALSE(player.Sees("notices_close"));
  Press(player, "lobby_settings");
  for (int time = 0; time < 2; ++time) {
    Press(player, "settings_notices");
    player.WaitFor("Wear something");
    Press(player, "notices_close");
  }
}

TEST(Notices, AreSortedAndKeptFromOtherLanguages) {
  PlayerInLobby player;
  // The board travels as a text inside the reply, so Write has to escape its quotes. Each call
  // sets up the answer for the one request that follows.
  const auto open = [&](const char* board) {
    const Json reply = Json::Object({{"errorCode", 0}, {"webcontent", board}});
    player.Server().Misbehave({.path = "GetWebviewContent", .reply = reply.Write()});
    Press(player, "lobby_notices");
  };
  open(R"([{"order": 5, "caption": {"en": "Five"}}, {"order": 9, "caption": {"en": "Ni\nne"}},
           {"order": 9, "caption": {"en": "Later"}}])");
  // The higher order comes first, and of the two with 9 the one listed earlier wins. The line
  // break within its caption is dropped, which turns "Ni\nne" into "Nine".
  EXPECT_EQ(player.Read("headline"), "Nine");
  Press(player, "notices_close");

  open(R"([{"order": 2, "allowedLangIds": [1]}, {"order": 1, "caption": {"en": "One"}}])");
  // The notice with order 2 would lead the list, but it is meant for another language and is left
  // out, so one row remains.
  EXPECT_EQ(player.FindAll("notice_row").size(), 1u);
  EXPECT_FALSE(player.Sees("headline"));
  Press(player, "notices_close");

  // An empty list is still a valid board. It opens and says that there is nothing on it.
  open("[]");
  EXPECT_TRUE(player.Sees("but pins"));
  Press(player, "notices_close");

  // Text that is no list is logged as an error, which has to be allowed beforehand. The board must
  // then stay closed.
  player.AllowError("Oshirase");
  open("no list");
  EXPECT_FALSE(player.Sees("notices_close"));
}
}  // namespace
