/*
 * Starts requests to the game server and keeps what they share across the program: sessions by
 * host, the action token, the number of the sign-in and whether the player has been sent away.
 * RESTCall either turns the player towards a new sign-in, when the day has changed, or hands a
 * filled Delivery on and waits for it. SendAway makes SignIn answer 0 until BeginSignIn gives a
 * new number, so a number noted earlier no longer matches.
 */
#include "net/ServerUtil.h"

#include <algorithm>
#include <iterator>
#include <limits>

#include "core/settings/ProjectConfig.h"
#include "core/settings/SystemConfig.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/Random.h"
#include "net/Delivery.h"
#include "net/Ports.h"

namespace {
struct State {
  // By gateway host, so each host has at most one session; setting another replaces it.
  OrderedMap<std::string, ServerUtil::Session> sessions;
  int32_t token = 0;
  bool transferAccountBySDK = false;
  // Counts from 1, because SignIn keeps 0 for a player who has been sent away.
  int signIn = 1;
  bool isSentAway = false;
};
State& Current() { return Singleton<State>(); }
}  // namespace

Routine ServerUtil::RESTCall(std::string functionName, RequestParameters param,
                             std::shared_ptr<ServerResponseObject> output) {
  // HasDayChanged stands first, so it runs for every request, even for functions that may not act
  // on its answer. On this path nothing is sent, and the output keeps its IsFailed, which is true
  // in a fresh object.
  if (HasDayChanged() && CanActiveCrossDayProcess(functionName)) {
    output->IsPassDay = true;
    SendAway("CrossDays", GoScene::Start);
    co_return;
  }
  auto delivery = std::make_shared<Delivery>();
  delivery->host = GetDefaultGateWay();
  delivery->function = std::move(functionName);
  delivery->parameters = std::move(param);
  delivery->output = std::move(output);
  co_await Delivery::Send(delivery);
}

void ServerUtil::SendAway(const std::string& reason, GoScene back) {
  Current().isSentAway = true;
  NetPorts::Current().forceReLogin(reason, back);
}
int ServerUtil::SignIn() { return Current().isSentAway ? 0 : Current().signIn; }
// Clears the flag as well as counting, or SignIn would stay at 0. After sign-in 1 and a SendAway
// the next number is 2.
void ServerUtil::BeginSignIn() {
  Current().isSentAway = false;
  ++Current().signIn;
}

const std::string& ServerUtil::sid() { return BuiltInContent::Setting("gatewayApplicationID"); }
const std::string& ServerUtil::rest_id() { return BuiltInContent::Setting("gatewayRestKey"); }
const std::string& ServerUtil::cryptKey() { return BuiltInContent::Setting("gatewayCryptKey"); }
const std::string& ServerUtil::cryptIV() { return BuiltInContent::Setting("gatewayCryptIV"); }
bool& ServerUtil::transferAccountBySDK() { return Current().transferAccountBySDK; }

std::string ServerUtil::GetServerProtocol() {
  std::string protocol = SystemConfig::instance().global().Get("game_server_protocol");
  // Lowers ASCII letters only, whatever the locale: 'H' is 72 and becomes 104, 'h'.
  std::transform(protocol.begin(), protocol.end(), protocol.begin(),
                 [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter + 32 : letter; });
  if (protocol == "https") return protocol;
  // An empty setting means http without a word in the log; an unknown one is logged and then
  // treated as http too.
  if (!protocol.empty() && protocol != "http") {
    LogError("The server settings name an unknown protocol: " + protocol);
  }
  return "http";
}

std::string ServerUtil::GetDefaultGateWay() {
  const SystemConfig::Settings& global = SystemConfig::instance().global();
  return GetServerProtocol() + "://" + global.Get("game_server_address") + ":" +
         global.Get("game_server_port") + "/";
}

bool ServerUtil::NeedCreateSession(std::string_view functionName) {
  if (functionName == "GetUserData") return *ProjectConfig::SYMBOL && transferAccountBySDK();
  return functionName.starts_with("Login") || functionName == "CreateAvatar";
}

bool ServerUtil::NeedCheckSession(std::string_view functionName) {
  static constexpr std::string_view kWithoutSession[] = {
      "CreateSession",
      "CheckCaptcha",
      "GetServerTime",
      "GetClientInfo",
      "GetClientDataMD5",
      "UseTransferID",
      "CheckTransferStatus",
      "GetUserInfoForQuillonGamer",
      "TransferToTollenGamesAccount",
      "GetTollenGamesTransferStatus",
  };
  // Only exact names are exempt, so a function that is not listed counts as needing a session.
  return std::find(std::begin(kWithoutSession), std::end(kWithoutSession), functionName) ==
         std::end(kWithoutSession);
}

std::optional<ServerUtil::Session> ServerUtil::GetSession(std::string_view host) {
  const Session* session = Current().sessions.Find(host);
  // A copy, which stays valid when the stored session is replaced or removed.
  return session ? std::optional(*session) : std::nullopt;
}
void ServerUtil::SetSession(std::string_view host, Session session) {
  Current().sessions[host] = std::move(session);
}
void ServerUtil::RemoveSession(std::string_view host) { Current().sessions.Remove(host); }

int ServerUtil::GenToken() {
  int32_t& token = Current().token;
  // 0 means that no token has been drawn yet.
  if (token != 0) {
    // Added as unsigned because signed overflow is undefined: 2147483647 is followed by
    // -2147483648.
    token = static_cast<int32_t>(static_cast<uint32_t>(token) + 1);
    return token;
  }
  while (token == 0) token = Random::Shared().Range(0, std::numeric_limits<int32_t>::max());
  return token;
}
