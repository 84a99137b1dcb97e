// What tests of the requests share: a local server, a client that knows where it is, and a record
// of what the player would see.
#pragma once

#include "core/CoreTest.h"
#include "core/files/LocalFileHandler.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/SystemConfig.h"
#include "engine/loop/BesideFrame.h"
#include "engine/values/Json.h"
#include "localserver/Account.h"
#include "localserver/LocalServer.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "net/APIData.h"
#include "net/Ports.h"
#include "net/ServerUtil.h"
#include "net/SignInAPI.h"

class NetTest : public CoreTest {
 protected:
  NetTest() {
    Connect(server->Port());
    ClientData::instance().myLocalDataCache =
        std::make_shared<LocalDataCacheObject>(LocalDataCacheObject{"U1", "device", "P1"});
    server->ChangeAccount("U1", [](Account& account) { account["_deviceID"] = "device"; });
    NetPorts& ports = NetPorts::Current();
    ports.showMessage = [this](const std::string&, const std::string& message, auto closed) {
      messages.push_back(message);
      if (closed) closed();
    };
    ports.switchScene = [this](GoScene scene) { scenes.push_back(static_cast<int>(scene)); };
    ports.forceReLogin = [this](const std::string& reason, GoScene back) {
      reLogins.push_back(reason + " " + std::to_string(static_cast<int>(back)));
      if (readsAtOnce) ServerUtil::BeginSignIn();
    };
    // The clock has been told, so that no test meets a request for the time that it did not make.
    ServerUtil::SetServerTime(Clock::UtcNow().UnixMilliseconds());
    ClientConfig::Set(ClientConfigKey::ForString::lastUpdate_announcement,
                      ServerUtil::serverTime().ToString("yyyy-MM-dd"));
  }
  ~NetTest() override { SystemConfig::LoadFromURL = true; }

  // Stands for what a callback holds until its request has ended.
  std::shared_ptr<void> Cover() {
    ++covers;
    return {nullptr, [this](void*) { --covers; }};
  }

  void Connect(int port) {
    SystemConfig::LoadFromURL = false;
    Json settings = Json::Object({{"game_server_protocol", "http"},
                                  {"game_server_address", "127.0.0.1"},
                                  {"game_server_port", std::to_string(port)}});
    LocalFileHandler::instance().Save(settings.Write(), SystemConfig::config_file_name, false);
    SystemConfig::Reset();
  }

  // How a request ended; none while it is on its way, and for ever when nobody is told.
  using Outcome = std::shared_ptr<std::optional<ServerResponseObject>>;
  static ServerAPI::callback_sro Into(const Outcome& outcome) {
    return [outcome](ServerResponseObject& response) { *outcome = response; };
  }
  static Outcome Begin() { return std::make_shared<std::optional<ServerResponseObject>>(); }
  template <typename Call>
  ServerResponseObject Ask(Call call) {
    Outcome outcome = Begin();
    call(Into(outcome));
    EXPECT_TRUE(RunUntil([&] { return outcome->has_value(); }));
    return outcome->value_or(ServerResponseObject());
  }
  // As in the middle of a game.
  void BeginSession() {
    Ask([](auto cb) { ServerAPI::GetTransferID(std::move(cb)); });
  }
  // Until nothing is on its way any more.
  void Settle() {
    for (int quiet = 0; quiet < 5; ++quiet) {
      RunUntil([] { return BesideFrame::Count() == 0; });
      FrameLoop::Step(0.02f);
    }
  }
  long Asked(std::string_view function) const {
    std::vector<std::string> asked = server->Asked();
    return std::count(asked.begin(), asked.end(), function);
  }

  std::unique_ptr<LocalServer> server = std::make_unique<LocalServer>();
  std::vector<std::string> messages, reLogins;
  // Why she has to sign in anew.
  bool readsAtOnce = true;
  std::vector<int> scenes;
  int covers = 0;
};
