/*
 * Starts a local server for each test and talks to it over HTTP. The fixture's helpers seal a
 * call's parameters with the built-in gateway key, send the request and wait until it is done,
 * then unwrap the layers of the answer. A new session has to go through Login before other
 * functions accept it, and the session tests build on that order. The other tests look at what is
 * served, what is refused, and the faults that the server produces when told to.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "core/files/Base64.h"
#include "core/files/DeEncode.h"
#include "engine/Log.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/Package.h"
#include "engine/packages/PackageManifest.h"
#include "engine/packages/PackageRequest.h"
#include "engine/values/Json.h"
#include "engine/web/WebRequest.h"
#include "localserver/Handler.h"
#include "localserver/LocalServer.h"

namespace {
class LocalServerTest : public testing::Test {
 protected:
  WebRequest Ask(WebRequest request) {
    // The loop has no limit of its own, so a request that may stay unanswered needs SetTimeLimit
    // before it comes here.
    request.Send();
    while (!request.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return request;
  }
  WebRequest Get(const std::string& path) { return Ask(WebRequest::Get(server.Address() + path)); }
  // An empty object is sealed when nothing is wanted, so each call carries a "param".
  WebRequest Call(const std::string& function, const Json& wanted = Json::Object()) {
    std::string parameters =
        DeEncode::EncryptString(wanted.Write(), BuiltInContent::Setting("gatewayCryptKey"),
                                BuiltInContent::Setting("gatewayCryptIV"))
            .value();
    return Ask(WebRequest::Post(server.Address() + function,
                                Json::Object({{"param", parameters}}).Write()));
  }
  // The result is encrypted with the gateway's key and IV too. What comes out holds the sessionID
  // and sessionKey that IsAccepted needs.
  Json CreateSession(const char* uid, const char* deviceID) {
    const std::string result =
        Json::Parse(Call("CreateSession", Json::Object({{"UID", uid}, {"deviceID", deviceID}}))
                        .Body())["result"]
            .ToText();
    return Json::Parse(DeEncode::Decrypt(result, BuiltInContent::Setting("gatewayCryptKey"),
                                         BuiltInContent::Setting("gatewayCryptIV"))
                           .value());
  }
  // Whether the function is carried out for that player.
  bool IsAccepted(const Json& session, const char* function, const char* uid) {
    // The identity stays U1 on "phone" whatever uid is asked for, so only the UID differs between
    // players.
    const Json identity = Json::Object({{"seqID", "U1"}, {"deviceID", "phone"}});
    const Json parameters = Json::Object({{"UID", uid}, {"userCache", identity}});
    // From here on the session's own key seals the parameters, no longer the gateway's.
    const std::string sealed =
        DeEncode::EncryptFast(parameters.Write(), session["sessionKey"].ToText());
    const Json body =
        Json::Object({{"sessionID", FromBase64(session["sessionID"].ToText())}, {"param", sealed}});
    const WebRequest request = Ask(WebRequest::Post(server.Address() + function, body.Write()));
    // Only the error 401 counts as a refusal. An answer with some other error still means that the
    // session was let through.
    return Json::Parse(request.Body())["error"].ToText() != "401";
  }
  // Takes off two layers of Base64: one around the JSON payload and one around its "output".
  static std::string Reply(const WebRequest& request) {
    Json payload = Json::Parse(FromBase64(Json::Parse(request.Body())["result"].ToText()));
    return FromBase64(payload["output"].ToText());
  }

  LocalServer server;
};
}  // namespace

TEST_F(LocalServerTest, TellsTheDigestOfTheTablesThatItServes) {
  std::string digest = Reply(Call("GetClientDataMD5"));
  WebRequest tables = Get("table/clientData.zip?r=17");
  ASSERT_TRUE(tables.Succeeded());
  // The digest covers the zip as it is sent, not the tables inside it.
  EXPECT_EQ(digest, DeEncode::GetMd5Hash(tables.Body()));
}

TEST_F(LocalServerTest, AnswersFromFilesWithItsOwnAddress) {
  EXPECT_EQ(Json::Parse(Reply(Call("GetClientInfo")))["CDNDomain"].ToText(), server.Host());
}

TEST_F(LocalServerTest, ServesPackagesThatTheManifestNames) {
  auto bring = [&](const std::string& name, const std::string& hash) {
    PackageRequest request(name, server.Address() + "android/" + name + "?R=5", hash);
    while (!request.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return request.GetPackage();
  };
  // The lists come first and with an empty hash, since the hashes of the other packages are read
  // from the manifest in them.
  auto lists = bring("android", "");
  ASSERT_TRUE(lists);
  auto manifest = lists->Load<PackageManifest>(PackageManifest::kAssetName);
  ASSERT_TRUE(manifest);
  auto effects = bring("sfx", manifest->Hash("sfx"));
  ASSERT_TRUE(effects);
  EXPECT_TRUE(effects->Has(AssetKind::Sound, "click"));
}

TEST_F(LocalServerTest, TellsWhyAnAnswerFailed) {
  // Nothing hands this handler to the server; constructing it is enough to make its path known.
  // Being static, it outlives the test.
  static const Handler broken("shed/pot",
                              [](const auto&) -> Json { throw std::runtime_error("no such pot"); });
  std::string error;
  WatchErrors([&](std::string_view text) { error = text; });
  EXPECT_EQ(Get("shed/pot").Status(), 500);
  // The watcher refers to the local string, so it has to go before the test ends.
  WatchErrors({});
  EXPECT_EQ(error, "The local server's answer to /shed/pot failed: no such pot");
}

TEST_F(LocalServerTest, MisbehavesAsAsked) {
  server.Misbehave({.path = "GetServerTime", .times = 2, .status = 502});
  EXPECT_EQ(Call("GetServerTime").Status(), 502);
  // A request for another path neither fails nor uses up one of the two times: the calls give 502,
  // 502 and then 200.
  EXPECT_EQ(Get("android/filelist").Status(), 200);
  EXPECT_EQ(Call("GetServerTime").Status(), 502);
  EXPECT_EQ(Call("GetServerTime").Status(), 200);

  // Without a path, the order holds for whatever is asked next.
  server.Misbehave({.error = "401"});
  EXPECT_EQ(Json::Parse(Call("GetServerTime").Body())["error"].ToText(), "401");
  server.Misbehave({.empty = true});
  EXPECT_EQ(Call("GetServerTime").Body(), "");
  server.Misbehave({.cut = true});
  EXPECT_EQ(Call("GetServerTime").GetOutcome(), WebRequest::Outcome::ConnectionError);
  server.Misbehave({.silent = true});
  WebRequest unanswered = WebRequest::Get(server.Address() + "android/filelist");
  // Only this limit ends a request that the server leaves unanswered.
  unanswered.SetTimeLimit(0.1);
  EXPECT_EQ(Ask(std::move(unanswered)).GetOutcome(), WebRequest::Outcome::ConnectionError);
}

TEST_F(LocalServerTest, KeepsToItsFolder) {
  EXPECT_EQ(Get("%2e%2e/builtin/settings.json").Status(), 404);
  // %2e is an encoded dot. This path begins in a folder that is served and climbs out of it from
  // there, so its beginning alone does not decide.
  EXPECT_EQ(Get("android/%2e%2e/%2e%2e/builtin/settings.json").Status(), 404);
}

TEST_F(LocalServerTest, ShowsNothingOfTheGameServerToTheWeb) {
  for (const char* path : {"CreateSession", "GetClientInfo", "account/coupons", "tables/Card"}) {
    EXPECT_EQ(Get(path).Status(), 404) << path;
  }
  EXPECT_EQ(Call("account/coupons").Status(), 404);
}

TEST_F(LocalServerTest, MisbehavesForNoWebPage) {
  // Builds a new request each time, because Ask takes it over.
  auto order = [&] {
    return WebRequest::Post(server.Address() + "misbehave", R"({"status": 500})");
  };
  WebRequest fromPage = order();
  // Browsers send Origin with a page's POST, and here it is all that tells the two orders apart.
  fromPage.SetHeader("Origin", "https://example.org");
  EXPECT_EQ(Ask(std::move(fromPage)).Status(), 403);
  // The refused order must have no effect; the 500 comes only after the same order without Origin.
  EXPECT_EQ(Get("android/filelist").Status(), 200);
  EXPECT_EQ(Ask(order()).Status(), 200);
  EXPECT_EQ(Get("android/filelist").Status(), 500);
}

TEST_F(LocalServerTest, SharesItsPortWithNobody) {
  EXPECT_THROW(LocalServer({.port = server.Port()}), std::runtime_error);
}

TEST_F(LocalServerTest, KeepsASessionForThePlayerWhoSignedInWithIt) {
  const Json session = CreateSession("U1", "phone");
  // Before Login the session belongs to no player, so even U1 is refused. Login ties it to U1, and
  // U2 stays shut out.
  EXPECT_FALSE(IsAccepted(session, "GetTransferID", "U1"));
  EXPECT_FALSE(IsAccepted(session, "GetTransferID", ""));
  EXPECT_TRUE(IsAccepted(session, "Login", "U1"));
  EXPECT_TRUE(IsAccepted(session, "GetTransferID", "U1"));
  EXPECT_FALSE(IsAccepted(session, "GetTransferID", "U2"));
}

// The chat tells everybody's id.
TEST_F(LocalServerTest, RenewsASessionOnlyForThePlayersDevice) {
  // This Login makes "phone" the device of U1. The later sessions skip Login, so only the deviceID
  // given to CreateSession can make them U1's.
  IsAccepted(CreateSession("U1", "phone"), "Login", "U1");
  for (const char* device : {"", "tablet"}) {
    EXPECT_FALSE(IsAccepted(CreateSession("U1", device), "GetTransferID", "U1")) << device;
  }
  EXPECT_TRUE(IsAccepted(CreateSession("U1", "phone"), "GetTransferID", "U1"));
}

TEST_F(LocalServerTest, AnswersOnlyToItsOwnName) {
  auto ask = [&](const std::string& host) {
    WebRequest request = WebRequest::Get(server.Address() + "android/filelist");
    // The connection goes to the same address both times, so the header alone decides.
    request.SetHeader("Host", host);
    return Ask(std::move(request)).Status();
  };
  EXPECT_EQ(ask("localhost:" + std::to_string(server.Port())), 200);
  EXPECT_EQ(ask("harbour.example:" + std::to_string(server.Port())), 403);
}

TEST_F(LocalServerTest, AnswersWhileOthersSayNothing) {
  std::vector<int> idle;
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(static_cast<uint16_t>(server.Port()));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  // A server that served one connection after the other would be stuck on these sixty silent ones,
  // and the real request would run out of its 5 seconds.
  for (int i = 0; i < 60; ++i) {
    idle.push_back(socket(AF_INET, SOCK_STREAM, 0));
    ASSERT_EQ(connect(idle.back(), reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  }
  WebRequest request = WebRequest::Get(server.Address() + "android/filelist");
  request.SetTimeLimit(5);
  EXPECT_EQ(Ask(std::move(request)).Status(), 200);
  for (int connection : idle) close(connection);
}
