// The login calendar: once a day by itself, and whenever the player asks.
#include <gtest/gtest.h>

#include "player/DailyCalendar.h"
#include "player/PlayerInLobby.h"

namespace {

PlayerInLobby::Change OnDay(int today, bool isGot) {
  // Captures by value, since the change is run after this function has returned and its parameters
  // are gone.
  return [=](Account& account) {
    account["loginbonus"].Member("seven-good-evenings").Set("today", today).Set("isGot", isGot);
  };
}

void Do(Player& player, const char* button) {
  player.Tap(button);
  player.Settle();
}

TEST(Calendar, TheDaysFirstLobbyShowsItOnce) {
  // Made before the player, so that it exists when the lobby starts, and destroyed after the
  // player.
  const DailyCalendar calendar;
  PlayerInLobby player(OnDay(4, true));
  player.WaitFor("calendar_close");
  player.Settle();
  player.Picture("calendar");
  EXPECT_TRUE(player.Sees("Day3/before"));
  EXPECT_TRUE(player.Sees("Day4/today"));
  EXPECT_FALSE(player.Sees("Day4/before"));
  EXPECT_TRUE(player.Sees("Today: Thick-cut marmalade"));
  EXPECT_FALSE(player.Sees("Gift>"));
  player.PressBack();
  player.Settle();
  EXPECT_FALSE(player.Sees("calendar_close"));
  player.StartAgain();
  EXPECT_FALSE(player.Sees("calendar_close"));
}

TEST(Calendar, BeforeTodaysRewardOnlyTheRoomShowsIt) {
  const DailyCalendar calendar;
  PlayerInLobby player(OnDay(2, false));
  EXPECT_FALSE(player.Sees("calendar_close"));
  Do(player, "lobby_room");
  // While it is kept, and after it has been destroyed.
  for (const float pause : {1.f, 6.f, 0.f}) {
    // The second opening comes one second after the first was closed, the third after six. The
    // last pause is 0 because no opening follows it.
    Do(player, "room_calendar");
    player.Picture("calendar-in-room");
    // today is 2 but isGot is false: day 2 was received earlier, so it is marked as past and not
    // as today's.
    EXPECT_TRUE(player.Sees("Day2/before"));
    EXPECT_FALSE(player.Sees("Day2/today"));
    Do(player, "calendar_close");
    player.Wait(pause);
  }
  Do(player, "room_campaigns");
  player.Picture("calendar-in-list");
  EXPECT_TRUE(player.Sees("Day7"));
}

}  // namespace
