// What the game server's side answers to the folders below.
#include "core/Port.h"
#include "core/Ports.h"
#include "model/ClientData.h"
#include "model/Ports.h"
#include "model/account/Notify.h"
#include "model/battle/Team.h"
#include "net/APIData.h"
#include "net/AccountAPI.h"
#include "net/Ports.h"
#include "net/ProxyHandler.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"

namespace {
// The result is shared with the caller because the routine is suspended while the request is under
// way. It is left untouched when no reply comes, so the caller can tell that from a digest.
Routine RequestArchiveDigest(std::shared_ptr<std::optional<std::string>> digest) {
  RequestParameters parameters;
  parameters.Add("UID", "none");
  auto response = std::make_shared<ServerResponseObject>();
  co_await ServerUtil::RESTCall("GetClientDataMD5", std::move(parameters), response);
  if (!response->HasNoReply()) *digest = response->Result;
}

const FillPort<CorePorts> core([](CorePorts& ports) {
  ports.serverTime = ServerUtil::serverTime;
  ports.requestArchiveDigest = RequestArchiveDigest;
  // Looks at clientInfo on each call, so the ports can be filled before it exists; the two ports
  // below answer with an empty text until then.
  ports.hasClientInfo = [] { return ClientData::instance().clientInfo != nullptr; };
  ports.contentDomain = [] {
    const auto& info = ClientData::instance().clientInfo;
    return info ? info->GetCDNDomain() : std::string();
  };
  ports.gameServerVersion = [] {
    const auto& info = ClientData::instance().clientInfo;
    return info ? info->game_server_version : std::string();
  };
  ports.configPlace = []() -> std::optional<CorePorts::ConfigPlace> {
    const ProxyHandler::Information& found = ProxyHandler::GetInformation();
    // No place is given before the proxy's information is there, instead of one made of empty
    // parts.
    if (!found.isInitialized()) return {};
    return CorePorts::ConfigPlace{found.configPath, found.configSuffix, found.area()};
  };
});

// The answer of a request that the account itself sends is merged before the account hears of it.
ServerAPI::callback_sro Merged(bool triggerLobbyThings, MergeCallback done) {
  // Owns `done` until the answer comes. The inner callback merely borrows it, so it may be called
  // only while this answer is being handled.
  return [triggerLobbyThings, done = std::move(done)](ServerResponseObject& response) {
    ServerAPI::ProcessUpdateUserData(
        response, triggerLobbyThings,
        [&done](bool isFailed, int errorCode, const std::string& errorRes, const auto&) {
          // `done` may be empty, and the user data that comes as fourth argument is not passed on.
          if (done) done(isFailed, errorCode, errorRes);
        });
  };
}

const FillPort<ModelPorts> model([](ModelPorts& ports) {
  ports.setFlag = [](const std::string& flag, MergeCallback done) {
    // Merges without triggering the lobby's things, unlike updateTotalCardBp below.
    ServerAPI::SetFlag(flag, Merged(false, std::move(done)));
  };
  ports.setNotifyFinish = [](const Notify& notify) { ServerAPI::SetNotifyFinish(notify); };
  ports.updateTeam = [](const std::shared_ptr<Team>& team, const ResponseCallback& cb) {
    // Here the callback gets the answer as the request delivers it, without Merged in between.
    ServerAPI::UpdateTeam(team, cb);
  };
  ports.updateTotalCardBp = [](int totalCardBp, MergeCallback done) {
    ServerAPI::UpdateTotalCardBp(totalCardBp, Merged(true, std::move(done)));
  };
  ports.showMessage = [](const std::string& title, const std::string& message) {
    // Looks up the port when the message is shown, so a dialog filled in later is used. Nothing
    // follows its closing.
    NetPorts::Current().showMessage(title, message, {});
  };
});
}  // namespace
