/*
 * Checks the client's idea of the server's time: how it runs on between replies, when it is asked
 * for again, and what a new day or a notice of maintenance leads to. The device's clock is fixed
 * and moves through Wait() alone, so the tests can name times to the second. WaitInTouch() also
 * tells ServerUtil the new time, which keeps a request for it from mixing in. Times are compared
 * in the server's zone, eight hours ahead of UTC.
 */
#include "core/files/Base64.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "net/AccountAPI.h"
#include "net/NetTest.h"
#include "net/SignInAPI.h"

namespace {
// 12:00 in UTC and 20:00 where the device is, as CoreTest has it.
const DateTime kNoon(2024, 4, 3, 12);

class ServerClock : public NetTest {
 protected:
  void Wait(double seconds) {
    // The time is kept here and added to, so that several waits in one test follow each other. A
    // negative number sets the device's clock back.
    now_ += TimeSpan::FromSeconds(seconds);
    Clock::Fix(now_, TimeSpan::FromHours(8));
  }
  // With word from the server at the end, so that it is not asked.
  void WaitInTouch(double seconds) {
    Wait(seconds);
    ServerUtil::SetServerTime(now_.UnixMilliseconds());
  }
  // Hours and minutes of the server's time.
  static std::string Time() { return ServerUtil::serverTime().ToString("HH:mm:ss"); }

 private:
  DateTime now_ = kNoon;
};
}  // namespace

TEST_F(ServerClock, GoesOnWhileItIsBeingSetAnew) {
  ServerUtil::SetServerTime((kNoon + TimeSpan::FromHours(1)).UnixMilliseconds());
  EXPECT_EQ(Time(), "21:00:00");
  // The time is good for half an hour, and 1799 seconds are one short of that, so nothing is sent.
  Wait(1799);
  EXPECT_EQ(Time(), "21:29:59");
  EXPECT_EQ(BesideFrame::Count(), 0);
  // After 1801 seconds a reading sends for the time but answers at once from the old one. The
  // second reading finds that request on its way, hence a single GetServerTime.
  Wait(2);
  EXPECT_EQ(Time(), "21:30:01");
  EXPECT_EQ(Time(), "21:30:01");
  Settle();
  EXPECT_EQ(Asked("GetServerTime"), 1);
  // The device's clock is set back.
  ServerUtil::SetServerTime((kNoon + TimeSpan::FromHours(1)).UnixMilliseconds());
  // The server's time stands still rather than follow the device back to 20:00.
  Wait(-3600);
  EXPECT_EQ(Time(), "21:00:00");
}

TEST_F(ServerClock, IsSetByRepliesThatTellTheTime) {
  APIData::Response reply;
  // Reading a reply sets the clock by itself. A 0 means that no time was told and leaves it as it
  // is.
  ReadJson("{\"timeTicks\":0}", reply);
  EXPECT_EQ(Time(), "20:00:00");
  ReadJson("{\"timeTicks\":" + std::to_string(kNoon.UnixMilliseconds() + 60000) + "}", reply);
  EXPECT_EQ(Time(), "20:01:00");
  // As milliseconds this number lies far beyond any date, so it is passed over.
  ReadJson("{\"timeTicks\":8070450532247928832}", reply);
  EXPECT_EQ(Time(), "20:01:00");
}

TEST_F(ServerClock, AsksAgainWithPausesUntilTheServerAnswers) {
  // Two lost answers make three requests, with pauses of at least three seconds in all.
  server->Misbehave({.path = "GetServerTime", .times = 2, .cut = true});
  std::string answer;
  ServerAPI::GetServerTime([&](const std::string& json) { answer = json; });
  // Refused, because the first call is still at work.
  EXPECT_FALSE(ServerAPI::GetServerTime({}));
  // The leading colons are needed, since the fixture's own Time() hides the engine's class.
  double start = ::Time::UnscaledNow();
  ASSERT_TRUE(RunUntil([&] { return !answer.empty(); }));
  EXPECT_GE(::Time::UnscaledNow() - start, 3);
  EXPECT_EQ(Asked("GetServerTime"), 3);
}

TEST_F(ServerClock, ANewDaySendsThePlayerToANewSignInFromTheLobbyAlone) {
  ConfigIntData::GetInstance().SetDataInfo(R"([{"key": "_timeZone", "content": 8}])");
  ConfigStringData::GetInstance().SetDataInfo(
      R"([{"key": "2_lobby_crossDay_TutorialFlag", "content": ""}])");
  BeginSession();
  bool isInLobby = false;
  NetPorts::Current().isInLobby = [&] { return isInLobby; };
  auto ask = [](auto cb) { ServerAPI::GetTransferID(std::move(cb)); };

  WaitInTouch(4 * 3600);  // midnight where the server is; nobody is in the lobby
  EXPECT_FALSE(Ask(ask).IsFailed);
  isInLobby = true;
  // The day that changed while nobody was in the lobby is not brought up afterwards.
  EXPECT_FALSE(Ask(ask).IsFailed);
  // 23:59:59 of the same day where the server is.
  WaitInTouch(24 * 3600 - 1);
  EXPECT_FALSE(Ask(ask).IsFailed);
  // That makes 00:33:19 of the next day, and more than half an hour without word from the server.
  Wait(2000);  // the clock wants to be set as well
  EXPECT_FALSE(ServerUtil::CanActiveCrossDayProcess("CashierForNotRealMoney"));
  long before = Asked("GetTransferID");
  Outcome outcome = Begin();
  ServerAPI::GetTransferID(Into(outcome));
  Settle();
  EXPECT_FALSE(outcome->has_value());
  EXPECT_EQ(reLogins, (std::vector<std::string>{"CrossDays 201"}));
  // The request is held back before it is sent, and its caller is not told.
  EXPECT_EQ(Asked("GetTransferID"), before);
}

TEST(Days, ChangeAtMidnightOfTheServersZone) {
  Clock::Fix(kNoon);
  struct Case {
    DateTime first, second;
    int zone;
    bool isCrossed;
  };
  // In zone 8 the day changes at 16:00 UTC. The second case runs from 00:00 to 23:59 of one day;
  // the third goes back over midnight, which does not count; the last begins with an unset time.
  for (const Case& test :
       {Case{DateTime(2024, 4, 3, 15, 59, 59), DateTime(2024, 4, 3, 16), 8, true},
        Case{DateTime(2024, 4, 3, 16), DateTime(2024, 4, 4, 15, 59), 8, false},
        Case{DateTime(2024, 4, 3, 16), DateTime(2024, 4, 3, 15), 8, false},
        Case{DateTime(), DateTime(2024, 4, 3, 16), 8, false}}) {
    EXPECT_EQ(ServerUtil::isCrossDays(test.first, test.second, test.zone), test.isCrossed)
        << test.second.ToString();
  }
  Clock::Use({});
}

TEST_F(ServerClock, ReadsTheNoticeOfAMaintenance) {
  std::string words = "伺服器維護中";
  std::string record = "{\"errorCode\":-9,\"result\":\"" + words + "\",\"more\":1}";
  // A notice comes as Base64 of an object whose "output" is Base64 again. Its record reaches the
  // caller letter for letter, while bare words are wrapped in a record with errorCode -1.
  std::string enveloped = ToBase64(Json::Object({{"output", ToBase64(record)}}).Write());
  struct Case {
    std::string error, result;
  };
  for (const Case& test :
       {Case{enveloped, record}, Case{words, "{\"errorCode\":-1,\"result\":\"" + words + "\"}"}}) {
    server->Misbehave({.path = "GetClientInfo", .error = test.error});
    ServerResponseObject response =
        Ask([](auto cb) { ServerAPI::DownloadClientInfo(std::move(cb)); });
    EXPECT_FALSE(response.IsFailed);
    EXPECT_EQ(response.Result, test.result);
  }
}

// In the player's language nothing of its words is left by which it was known.
TEST_F(ServerClock, ANoticeInPlaceOfASessionAnswersTheRequest) {
  const std::string words = R"(@{"en": "Back at nine.", "zh-TW": "伺服器維護中"})";
  const Json record = Json::Object({{"errorCode", -9}, {"result", words}});
  const Json payload = Json::Object({{"output", ToBase64(record.Write())}});
  server->Misbehave({.path = "CreateSession", .error = ToBase64(payload.Write())});
  const ServerResponseObject response =
      Ask([](auto cb) { ServerAPI::Login(std::string(), std::move(cb)); });
  // The notice counts as an answer, so that the caller gets to read it. A failure would carry no
  // record to parse below.
  EXPECT_FALSE(response.IsFailed);
  EXPECT_EQ(Json::Parse(response.Result)["result"], "Back at nine.") << response.Result;
}
