// What the round, the voyages and the pots show on a device that sleeps, or whose clock is wrong.
#include <gtest/gtest.h>

#include "Sailor.h"
#include "core/settings/ConfigIntData.h"
#include "engine/values/Clock.h"
#include "engine/values/SteadyClock.h"
#include "net/ServerUtil.h"

namespace {

// Replaces the device's two clocks, so that a test can put the device to sleep or set its clock
// wrong while the server's time runs on. Sleep moves both clocks, a wrong setting only the
// ordinary one. The clocks read the fields at every call, so a change to slept or wrongBy works at
// once, even with a player already in the lobby.
class Times : public testing::Test {
 protected:
  Times() {
    // The second function gives the offset from UTC: 9 hours before summerFrom and 10 from then
    // on.
    Clock::Use({[this] { return TrueTime() + slept + wrongBy; },
                [this](DateTime utc) { return TimeSpan::FromHours(utc < summerFrom ? 9 : 10); }});
    SteadyClock::Use([this] { return TrueTime() + slept; });
  }
  // Both clocks hold this object's address, so they must let go of it before it is destroyed.
  ~Times() override {
    Clock::Use({});
    SteadyClock::Use({});
  }

  static DateTime TrueTime() { return DateTime::FromUnixMilliseconds(ServerTime()); }

  // What the device's clock is ahead, and how long the device has slept.
  TimeSpan wrongBy, slept;
  // The greatest date keeps summer time from beginning unless a test sets another.
  DateTime summerFrom = DateTime::MaxValue;
};

// The round began 200 minutes ago and so reads 3:20; the pot has five minutes to go.
void Busy(Account& account) {
  BeginEarlier(account, kQuayRound, 200);
  SendOut(account, kWithWenna, 10101, 70);
  account["myFarming"].Add(Json::Object(
      {{"slotID", 0}, {"seedID", 20044}, {"endTime", ServerDate(ServerTime() + 5 * kMinute)}}));
}

TEST_F(Times, DoNotFollowTheDevicesClock) {
  wrongBy = TimeSpan::FromDays(-400);
  Sailor player(Busy);
  player.Wait(2);
  for (const int days : {3, -3}) {
    wrongBy = TimeSpan::FromDays(days);
    player.Wait(2);
    // The prefix allows for the time the test itself takes, up to 3:29.
    EXPECT_TRUE(player.Read("round/time").starts_with("3:2")) << player.Read("round/time");
    EXPECT_FALSE(player.Sees("relogin_ok"));
  }
  player.Use("lobby_garden");
  // Twenty minutes would be enough for the pot's five if the device's clock counted.
  wrongBy = TimeSpan::FromMinutes(20);
  player.Wait(1);
  EXPECT_TRUE(player.Sees("pot0/plate/growing"));

  // Nor do they stand still when it is set back.
  wrongBy = TimeSpan::FromDays(-9);
  slept = TimeSpan::FromMinutes(6);
  player.Wait(1);
  EXPECT_TRUE(player.Sees("pot0/plate/ripe"));
}

TEST_F(Times, GoOnWhileTheDeviceSleepsAndTheListCatchesUp) {
  Sailor player([](Account& account) { SendOut(account, kHarbour, 10101, 0); });
  player.Use("lobby_voyage");
  player.Use("Once Round the Harbour");
  EXPECT_FALSE(player.CanUse("voyage_again"));

  // It wakes before its network does.
  player.Server().Misbehave({.path = "GetExpedition", .times = -1, .empty = true});
  player.OnServer([](Account& account) { BeginEarlier(account, kHarbour, 5); });
  slept = TimeSpan::FromMinutes(5);
  player.Wait(0.1f);
  // The time shown has moved on by the five minutes slept without any word from the server.
  EXPECT_NE(player.AllText().find("0:05:"), std::string::npos) << player.AllText();
  player.Settle();
  EXPECT_FALSE(player.Sees("popup_ok") || player.CanUse("voyage_again"));

  player.Server().Behave();
  slept = TimeSpan::FromMinutes(6);
  player.WaitUntil([&] { return player.CanUse("voyage_again"); }, "find", 3);
}

TEST_F(Times, DoNotJumpWhenSummerTimeBegins) {
  // The change falls within the 200 minutes of the round. A difference of local times would be an
  // hour off.
  summerFrom = TrueTime() - TimeSpan::FromMinutes(100);
  Sailor player(Busy);
  EXPECT_TRUE(player.Read("round/time").starts_with("3:2")) << player.Read("round/time");
}

TEST_F(Times, AtThePlayersOwnMidnightTheRoundTellsTheServerAndGoesOn) {
  Sailor player;
  // The division drops the time of day, and half a day is added. Noon in UTC is midnight twelve
  // hours ahead, the zone set below, and the test starts five minutes before it.
  const int64_t noon = ServerTime() / kDay * kDay + kDay / 2;
  ServerUtil::SetServerTime(noon - 5 * kMinute);
  player.Wait(3);
  // Nearly all settings are gone.
  player.AllowError("Cannot find config");
  ConfigIntData::GetInstance().SetDataInfo(R"([{"key": "crossDay_timeZone_active", "content": 1},
    {"key": "crossDay_timeZone", "content": 12}, {"key": "_timeZone", "content": 0}])");
  const auto isTold = [&] {
    return player.Server().Told("GetUserData")["isClientCrossDay"] == true;
  };
  player.Wait(3);
  player.Settle();
  EXPECT_FALSE(isTold());
  // Six minutes of sleep carry the clock past that midnight.
  slept = TimeSpan::FromMinutes(6);
  player.WaitUntil(isTold, "word of the new day", 3);
  player.Settle();
  EXPECT_FALSE(player.Sees("relogin_ok"));
}

}  // namespace
