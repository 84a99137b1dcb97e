/*
 * Checks when reminders are due and when they are handed to the device. Times are first worked out
 * from dates in the master data, then from the state of an account, with fixed hours in place of
 * the clock and the results written as short texts to compare. The last test runs the whole game
 * and moves the focus away and back: reminders are scheduled on leaving and withdrawn on return,
 * and a group switched off in the settings is left out.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "core/settings/ClientConfig.h"
#include "engine/device/Device.h"
#include "engine/device/LocalNotifications.h"
#include "engine/input/Input.h"
#include "engine/values/Clock.h"
#include "masterdata/lobby/NotificationData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/features/Expedition.h"
#include "player/PlayerInLobby.h"
#include "settings/reminders/ReminderTimes.h"

namespace {
// Writes the times as one line, such as "5/2 21:00 +1", where +1 is the repeat in whole days. A
// time that does not repeat has no such ending, two times are parted by a comma, and no times give
// an empty text.
std::string Told(const std::vector<ReminderTimes::Time>& times) {
  std::string told;
  for (const auto& [time, interval] : times) {
    told += (told.empty() ? "" : ", ") + time.ToString("M/d HH:mm");
    if (interval > TimeSpan{}) told += " +" + std::to_string(interval.ticks / TimeSpan::kPerDay);
  }
  return told;
}

// The second of May is a Saturday.
DateTime At(int hour) { return DateTime(2026, 5, 2, hour); }

TEST(Reminders, GoByTheirDates) {
  // At 22:00 an entry for 21:00 has been missed: it moves to the next day, or with weekday 6, a
  // Saturday, to 5/9. Without an hour, minute 30 falls into the current one, 20:30. With
  // loginIgnore today is left out and the reminders do not repeat. An end of 5/4 means its
  // midnight, so noon on 5/3 is the last one.
  const struct {
    const char* entry;
    int hour;
    const char* times;
  } cases[] = {
      {R"({"hourBegin": 21})", 20, "5/2 21:00 +1"},
      {R"({"hourBegin": 21})", 22, "5/3 21:00 +1"},
      {R"({"hourBegin": 21, "weekdays": 6})", 22, "5/9 21:00 +7"},
      {R"({"hourBegin": 21, "weekdays": 1})", 20, "5/4 21:00 +7"},
      {R"({"minBegin": 30})", 20, "5/2 20:30 +1"},
      {R"({"hourBegin": 21, "loginIgnore": true})", 20, "5/3 21:00"},
      {R"({"hourBegin": 21, "loginIgnore": true})", 22, "5/3 21:00, 5/4 21:00"},
      {R"({"hourBegin": 21, "loginIgnore": true, "weekdays": 6})", 20, ""},
      {R"({"hourBegin": 12, "dateBegin": "2026/5/2", "dateEnd": "2026/5/4"})", 13, "5/3 12:00"},
      {R"({"hourBegin": 12, "dateBegin": "2026/4/1", "dateEnd": "2026/5/4"})", 13, "5/3 12:00"},
      {R"({"hourBegin": 12, "dateBegin": "2026/4/1", "weekdays": 0})", 13, "5/3 12:00 +7"},
      {R"({"dateBegin": "2026/5/3"})", 13, ""},
  };
  for (const auto& each : cases) {
    NotificationInformation entry;
    // An entry that cannot be read would be judged by its default values, so the test stops here.
    ASSERT_TRUE(ReadJson(each.entry, entry));
    EXPECT_EQ(Told(ReminderTimes::FromDates(entry, At(each.hour))), each.times) << each.entry;
  }
}

TEST(Reminders, FollowTheAccount) {
  PlayerInLobby player;
  ClientData& account = ClientData::instance();
  // The hours are fixed: the points are full at 11:00, hints count from 9:00, and it is now 10:00.
  const auto of = [&](const char* group, int notifySec = 0) {
    return Told(ReminderTimes::Of({.group = group, .notifySec = notifySec}, account, At(11), At(9),
                                  At(10)));
  };
  EXPECT_EQ(of("apMax"), "5/2 11:00");
  for (const char* hint :
       {"task_ends", "task_daily_ends", "task_event_ends", "task_event_daily_ends"}) {
    EXPECT_GT(account.myHints.Get(hint), 0) << hint;
  }
  // From then on, not from now on.
  account.myHints["task_ends"] = 2 * 3600;
  // Two hours from 9:00 make 11:00, and 600 seconds earlier is 10:50. With 4000 seconds it would
  // be 9:53:20, which is already past at 10:00, so nothing is planned.
  EXPECT_EQ(of("taskDateEnd", 600), "5/2 10:50");
  EXPECT_EQ(of("taskDateEnd", 4000), "");

  // Takes the first eternal round, so the data must hold at least one. It is done at 21:00, twelve
  // hours after the start set below.
  const auto round = ExpeditionData::GetInstance()
                         .FindAll([](const auto& record) { return record.isEternal; })
                         .front();
  const auto sent = std::make_shared<Expedition>(round->id);
  sent->startTime = "2026/05/02 09:00:00";
  account.myExpedition = {sent};
  EXPECT_EQ(of("expeditionDone"), "") << "not started";
  sent->isStarted = true;
  EXPECT_EQ(of("expeditionDone"), "5/2 21:00");
  EXPECT_EQ(of("expeditionEvent"), "");
}

TEST(Reminders, WaitOnlyWhileThePlayerIsAway) {
  // All points are spent before the game begins, so that there is something to fill up again and a
  // reminder to expect.
  PlayerInLobby player([](Account& account) { account.SpendPoints("ap", account.Points("ap")); });
  const auto& device = static_cast<DesktopNotifications&>(*Device::Current().notifications);
  const auto waits = [&](const char* title) {
    return std::ranges::count(device.Scheduled(), title, &LocalNotification::title) > 0;
  };
  // The event is only queued, and the short wait gives the game time to act on it.
  const auto turn = [&](auto kind) {
    Input::Main().Post({.kind = kind});
    player.Wait(0.1f);
  };
  EXPECT_TRUE(device.Scheduled().empty());
  turn(InputEvent::FocusLost);
  EXPECT_TRUE(waits("All your sparks are back"));
  EXPECT_TRUE(waits("Good evening"));
  turn(InputEvent::FocusGained);
  EXPECT_TRUE(device.Scheduled().empty());

  player.Tap("lobby_settings");
  player.Settle();
  player.ScrollTo("window/list", "rows/apMax");
  // Switches off this one group. The evening greeting must still be scheduled, which shows that
  // the groups are independent.
  player.Tap("rows/apMax");
  turn(InputEvent::FocusLost);
  EXPECT_FALSE(waits("All your sparks are back"));
  EXPECT_TRUE(waits("Good evening"));
  turn(InputEvent::FocusGained);
}
}  // namespace
