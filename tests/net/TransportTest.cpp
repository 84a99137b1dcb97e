/*
 * Checks how requests end when the server or the connection misbehaves. LocalServer::Misbehave()
 * has to be told beforehand what to do to which request; then the test sends it, runs frames until
 * its Outcome is filled or nothing is on its way, and counts what reached the server. The table
 * for Misbehaving puts one coupon request through many such cases. The other tests look at the
 * session which requests share: who renews it, who waits for it, and who is told when it cannot be
 * had.
 */
#include "net/LoginResult.h"
#include "net/NetTest.h"
#include "net/ServerAPI.h"
#include "net/SignInAPI.h"

namespace {
// A lambda can be handed to Ask(), which calls it with a callback and nothing else.
constexpr auto GetTransferID = [](ServerAPI::callback_sro cb) {
  ServerAPI::GetTransferID(std::move(cb));
};
// As the floors above have them.
constexpr ServerAPI::Query<> kGetAnnouncement{"GetAnnouncement"};
// kBusy makes IsDoingAPI() true while the request runs, which the test of the freed screen relies
// on.
constexpr ServerAPI::Request<std::string> kUseCoupon{"UseCoupon", {"code"}, ServerAPI::kBusy};
constexpr auto GetClientInfo = [](ServerAPI::callback_sro cb) {
  ServerAPI::DownloadClientInfo(std::move(cb));
};

struct Case {
  const char* name;
  Misbehaviour how;
  // What the caller finds; "-" when nobody is told.
  std::string result;
  // The last reason given to forceReLogin with the number of the scene, as NetTest writes them
  // down; empty when there was none.
  std::string reLogin;
  // How often the request itself reaches the server, repeats included.
  int sends;
};

// GoogleTest finds this through the namespace of Case, so it has to stay beside it. Without it
// failures would print the bytes of the struct.
void PrintTo(const Case& test, std::ostream* out) { *out << test.name; }

class Misbehaving : public NetTest, public testing::WithParamInterface<Case> {};
}  // namespace

TEST_F(NetTest, BeginsASessionWithTheSignInAndKeepsIt) {
  ServerResponseObject response =
      Ask([](auto cb) { ServerAPI::Login(std::string("code"), std::move(cb)); });
  APIData::LoginResult login;
  ASSERT_TRUE(ReadJson(response.Result, login)) << response.Result;
  EXPECT_EQ(login.userDataCache->seqID, "U1");
  // A new account has no avatar until CreateAvatar() below.
  EXPECT_FALSE(login.avatarData);
  auto session = ServerUtil::GetSession(ServerUtil::GetDefaultGateWay());
  ASSERT_TRUE(session);

  Json avatar = Json::Object({{"birthMonth", 2}, {"birthDay", 3}, {"hairID", 1}, {"faceID", 1}});
  response = Ask([&](auto cb) { ServerAPI::CreateAvatar("Ann", "Cap", avatar, std::move(cb)); });
  ASSERT_TRUE(ReadJson(response.Result, login));
  EXPECT_EQ(login.avatarData->name, "Ann");
  EXPECT_EQ(login.privateData->eventName, "Cap");
  EXPECT_EQ(Asked("CreateSession"), 2);
  Ask(GetTransferID);
  // The count has not moved: the session kept under the default gateway serves the next request.
  EXPECT_EQ(Asked("CreateSession"), 2);
}

// Whatever the server does, the request ends, the screen is free again and the next one goes
// through.
TEST_P(Misbehaving, EndsTheRequestAndFreesTheScreen) {
  const Case& test = GetParam();
  BeginSession();
  server->Misbehave(test.how);
  Outcome outcome = Begin();
  // The callback holds a share in the cover. Once the test gives up its own, covers falls to 0
  // only when the callback itself is destroyed, so one that is kept too long shows up at the end.
  auto cover = std::make_shared<std::shared_ptr<void>>(Cover());
  EXPECT_TRUE(kUseCoupon(
      "NINTHBELL", [outcome, cover](ServerResponseObject& response) { *outcome = response; }));
  cover.reset();
  EXPECT_TRUE(ServerAPI::IsDoingAPI());
  EXPECT_EQ(covers, 1);
  ASSERT_TRUE(RunUntil([] { return !ServerAPI::IsDoingAPI(); }));
  Settle();
  EXPECT_EQ(covers, 0);
  EXPECT_EQ(outcome->has_value(), test.result != "-");
  // "reply" stands for a proper answer, whose text is not compared; any other text is that of a
  // failure.
  if (*outcome && test.result != "reply") {
    EXPECT_EQ((*outcome)->Result, test.result);
    EXPECT_TRUE((*outcome)->IsFailed);
  }
  EXPECT_EQ(reLogins.empty() ? "" : reLogins.back(), test.reLogin);
  EXPECT_EQ(Asked("UseCoupon"), test.sends);

  // Misbehaviour with times at -1 has no end and could meet the next request as well.
  server->Behave();
  EXPECT_FALSE(Ask(GetTransferID).IsFailed);
}

// A 403 or 502 as HTTP status leads to a new sign-in with scene 1, while 502 or 800 inside the
// envelope leads to scene 201. A 401 there brings a new session and a second send. Empty or
// unreadable replies are asked for again up to three times: one empty reply makes 2 sends, and
// nothing but empty ones make 4. A connection that is cut is not tried again here.
INSTANTIATE_TEST_SUITE_P(
    Server, Misbehaving,
    testing::Values(Case{"Forbidden", {.status = 403}, "-", "403 1", 1},
                    Case{"Busy", {.status = 502}, "-", "502 1", 1},
                    Case{"Missing", {.status = 404}, "error_connectFail", "", 1},
                    Case{"SignedInElsewhere", {.error = "800"}, "-", "800 201", 1},
                    Case{"BusyEnvelope", {.error = "502"}, "-", "502 201", 1},
                    Case{"OldSession", {.path = "UseCoupon", .error = "401"}, "reply", "", 2},
                    Case{"NeverASession",
                         {.path = "UseCoupon", .times = -1, .error = "401"},
                         R"({"errorCode":-1,"result":"Your sign-in could not be confirmed. )"
                         R"(Start again from the title."})",
                         "",
                         12},
                    Case{"InWords", {.error = "Closed"}, "Closed", "", 1},
                    Case{"EmptyOnce", {.empty = true}, "reply", "", 2},
                    Case{"AlwaysEmpty", {.times = -1, .empty = true}, "error_connectFail", "", 4},
                    Case{"Cut", {.cut = true}, "error_connectFail", "", 1},
                    Case{"Nonsense", {.times = -1, .nonsense = true}, "error_connectFail", "", 4},
                    Case{"Late", {.delay = 0.3}, "reply", "", 1}),
    [](const auto& test) { return test.param.name; });

TEST_F(NetTest, AnActionIsCarriedOutOnceHoweverOftenItsAnswerIsLost) {
  // The coupon is sent three times, and the third reply is the first that is not empty. It still
  // has to be that of a coupon redeemed with success.
  server->Misbehave({.path = "UseCoupon", .times = 2, .empty = true});
  ServerResponseObject response = Ask([](auto cb) { kUseCoupon("NINTHBELL", std::move(cb)); });
  Json reply = Json::Parse(response.Result);
  // The default of -1 makes a reply without an errorCode fail here.
  EXPECT_EQ(reply["errorCode"].ToInt(-1), 0) << response.Result;
  EXPECT_EQ(reply["item"].At(1)["amount"].ToInt(), 3300);
}

TEST_F(NetTest, ASilentServerDoesNotHoldTheScreenForEver) {
  server->Misbehave({.path = "GetTransferID", .silent = true});
  Outcome outcome = Begin();
  ServerAPI::GetTransferID(Into(outcome));
  // The request has to have arrived before the server goes, or this would test a refused
  // connection instead. After the reset Asked() must not be called any more, as it uses the
  // server.
  RunUntil([&] { return Asked("GetTransferID") > 0; });
  server.reset();  // hangs up
  ASSERT_TRUE(RunUntil([&] { return outcome->has_value(); }));
  EXPECT_EQ((*outcome)->Result, "error_connectFail");
}

TEST_F(NetTest, RequestsWaitForOneNewSession) {
  BeginSession();
  server->Misbehave({.path = "GetTransferID", .error = "401"});
  server->Misbehave({.path = "GetAnnouncement", .error = "401"});
  long before = Asked("CreateSession");
  Outcome first = Begin(), second = Begin();
  ServerAPI::GetTransferID(Into(first));
  kGetAnnouncement(Into(second));
  // Begin() gives a pointer that is not null, so the star matters: it asks whether the optional
  // behind it is filled.
  ASSERT_TRUE(RunUntil([&] { return *first && *second; }));
  EXPECT_FALSE((*first)->IsFailed || (*second)->IsFailed);
  // One new session for each refused request is the most that is allowed.
  EXPECT_LE(Asked("CreateSession"), before + 2);
}

TEST_F(NetTest, RequestsThatWaitForASessionEndAsItDoes) {
  BeginSession();
  // forceReLogin now writes down the reason without beginning the sign-in, which leaves the time
  // in which the third request is made.
  readsAtOnce = false;
  server->Misbehave({.path = "GetTransferID", .error = "401"});
  server->Misbehave({.path = "GetAnnouncement", .error = "401", .delay = 0.1});
  // The refusals come at once and after 0.1 seconds and the session's after 0.3, so by then both
  // requests are waiting for it.
  server->Misbehave({.path = "CreateSession", .captcha = "NotPass", .delay = 0.3});
  const long before = Asked("CreateSession");
  Outcome first = Begin(), second = Begin(), third = Begin();
  ServerAPI::GetTransferID(Into(first));
  kGetAnnouncement(Into(second));
  ASSERT_TRUE(RunUntil([&] { return !reLogins.empty(); }));
  // One more, while the player reads why.
  server->Misbehave({.path = "GetTransferID", .error = "401"});
  ServerAPI::GetTransferID(Into(third));
  Settle();
  EXPECT_FALSE(*first || *second || *third);
  // The third request is refused as well but asks for no session of its own, and there is no
  // second message to the player.
  EXPECT_EQ(Asked("CreateSession"), before + 1);
  EXPECT_EQ(reLogins.size(), 1u);
  // Takes the place of the sign-in that readsAtOnce has held back; from here on requests go
  // through again.
  ServerAPI::UnlockAPI();
  EXPECT_FALSE(Ask(GetTransferID).IsFailed);
}

TEST_F(NetTest, SigningInWhileAnotherRequestIsOnItsWaySendsNobodyAway) {
  // With the session from before, or waiting for one of its own.
  for (const auto& [error, asked] :
       {std::pair("800", "GetAnnouncement"), {"401", "CreateSession"}}) {
    BeginSession();
    server->Misbehave({.path = "GetAnnouncement", .error = error, .delay = 0.2});
    server->Misbehave({.path = "CreateSession", .lag = 0.5});
    const long before = Asked(asked);
    Outcome other = Begin();
    kGetAnnouncement(Into(other));
    // The name is copied into the lambda because a structured binding could not be captured before
    // C++20.
    ASSERT_TRUE(RunUntil([&, what = asked] { return Asked(what) > before; }));
    EXPECT_FALSE(Ask([](auto cb) { ServerAPI::Login(std::string(), std::move(cb)); }).IsFailed);
    ASSERT_TRUE(RunUntil([&] { return other->has_value(); }));
    EXPECT_FALSE((*other)->IsFailed) << error;
    EXPECT_FALSE(Ask(GetTransferID).IsFailed);
    // front() runs only when the expectation fails, and then the list is not empty.
    EXPECT_TRUE(reLogins.empty()) << reLogins.front();
  }
}

TEST_F(NetTest, ASessionThatIsRefusedFailsTheRequest) {
  server->Misbehave({.path = "CreateSession", .times = -1, .error = "401"});
  ServerResponseObject response = Ask(GetTransferID);
  EXPECT_TRUE(response.IsFailed);
  // Here it is the session that is refused, and its number becomes the result. Where the request
  // itself keeps being refused, as in the NeverASession case, the caller gets a sentence instead.
  EXPECT_EQ(response.Result, "401");
}

TEST_F(NetTest, KeepsOutsideTextOutOfTheHeaders) {
  // A line break inside the value would start a header of its own, so the request has to fail
  // before anything is sent.
  NetPorts::Current().portalHeaders = [] {
    return OrderedMap<std::string, std::string>{{"corvina-access-token", "a\r\nevil: yes"}};
  };
  EXPECT_EQ(Ask(GetClientInfo).Result, "error_connectFail");
  EXPECT_EQ(Asked("GetClientInfo"), 0);
}

TEST_F(NetTest, SpeaksHttpsHoweverItIsSpelled) {
  for (auto [setting, protocol] : {std::pair("HTTPS", "https"), {"https", "https"}, {"", "http"}}) {
    LocalFileHandler::instance().Save(Json::Object({{"game_server_protocol", setting}}).Write(),
                                      SystemConfig::config_file_name, false);
    // The settings are kept once they are read, so each new file needs a Reset().
    SystemConfig::Reset();
    EXPECT_EQ(ServerUtil::GetServerProtocol(), protocol) << setting;
  }
}

TEST_F(NetTest, TokensFollowOneAnother) {
  int token = ServerUtil::GenToken();
  EXPECT_EQ(ServerUtil::GenToken(), token + 1);
}

TEST_F(NetTest, WritesNothingOfRequestsAndRepliesToTheLog) {
  Ask([](auto cb) { ServerAPI::Login(std::string("secret-code"), std::move(cb)); });
  ServerResponseObject response;
  response.IsFailed = false;
  // "userdata" is a number where an object belongs, so the reply cannot be merged as usual. That
  // is a moment at which its text could slip into the log.
  response.Result = "{\"userdata\":5,\"name\":\"somebody\"}";
  ServerAPI::ProcessUpdateUserData(response, false, {});
  EXPECT_EQ(Logged("secret-code") + Logged("somebody") + Logged("U1"), 0);
}
