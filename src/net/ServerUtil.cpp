#include "net/ServerUtil.h"

#include <sys/utsname.h>

#include <algorithm>
#include <initializer_list>
#include <stdexcept>

#include "core/Base64.h"
#include "core/Caption.h"
#include "core/DeEncode.h"
#include "core/LangMaintainData.h"
#include "core/ProjectConfig.h"
#include "core/SystemConfig.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/Random.h"
#include "engine/web/WebRequest.h"
#include "model/ClientData.h"
#include "model/LocalDataCacheObject.h"
#include "net/Ports.h"
#include "net/UICaptcha.h"

namespace {
struct State {
  OrderedMap<std::string, ServerUtil::Session> sessions;
  int32_t token = 0;
  int sessionsInCreation = 0;
  bool transferAccountBySDK = false;
};
State& Current() { return Singleton<State>(); }

// While one lives, requests whose session has ended wait for the new one.
struct SessionCreation {
  SessionCreation() { ++Current().sessionsInCreation; }
  ~SessionCreation() { --Current().sessionsInCreation; }
  SessionCreation(const SessionCreation&) = delete;
};

constexpr int kMaxRenewals = 11;
// After answers that say nothing at all.
constexpr int kMaxResends = 3;
#ifdef __ANDROID__
constexpr int kDevicePlatform = 11;
#else
constexpr int kDevicePlatform = 0;
#endif

bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
  return std::find(names.begin(), names.end(), name) != names.end();
}
// Requests about the session itself, which have a cipher of their own.
bool IsAboutSession(std::string_view function) {
  return IsOneOf(function, {"CreateSession", "CheckCaptcha"});
}

std::string OperatingSystem() {
  utsname system{};
  uname(&system);
  return std::string(system.sysname) + " " + system.release;
}

// ---- A request on its way, with all the times that it is sent.
struct Delivery {
  std::string host, function;
  RequestParameters parameters;
  std::shared_ptr<ServerResponseObject> output;
  std::optional<ServerUtil::Session> session;
  int renewals = 0, resends = 0;

  void Fail(std::string reason, bool isDisconnect = false) {
    output->IsFailed = true;
    output->IsDisconnect = isDisconnect;
    output->Result = std::move(reason);
  }
  void Succeed(std::string reply) {
    output->IsFailed = false;
    output->Result = std::move(reply);
  }
};

enum class Next { Done, SendAgain, RenewSession };

void AddCommonParameters(Delivery& delivery) {
  RequestParameters& parameters = delivery.parameters;
  const auto& identity = ClientData::instance().myLocalDataCache;
  if (identity) parameters.Add("UID", identity->seqID);
  parameters.Add("platform", ServerUtil::platform);
  parameters.Add("device_platform", kDevicePlatform);
  parameters.Add("device_os", OperatingSystem());
  parameters.Add("game_version", SystemConfig::instance().global().Get("game_version"));
  if (delivery.function != "CreateSession") {
    parameters.Add("system_language", LangMaintainData::GetLangTag());
  }
  parameters.Add("symbol", ProjectConfig::GetSymbolForServer());
}

std::string Body(const Delivery& delivery) {
  std::string parameters = delivery.parameters.Write();
  RequestParameters body;
  if (delivery.session) {
    body.Add("sessionID", delivery.session->ID);
    body.Add("param", DeEncode::EncryptFast(parameters, delivery.session->Key));
  } else {
    body.Add("param",
             DeEncode::EncryptString(parameters, ServerUtil::cryptKey(), ServerUtil::cryptIV())
                 .value_or(""));
  }
  return body.Write();
}

WebRequest MakeRequest(const Delivery& delivery) {
  WebRequest request = WebRequest::Post(delivery.host + delivery.function, Body(delivery));
  request.SetHeader("X-Parse-Application-Id", ServerUtil::sid());
  request.SetHeader("X-Parse-REST-API-Key", ServerUtil::rest_id());
  request.SetHeader("Content-Type", "application/json;charset=utf-8");
  request.SetHeader("Access-Control-Allow-Origin", "*");
  request.SetHeader("Access-Control-Allow-Headers", "*");
  request.SetHeader("Access-Control-Allow-Methods", "*");
  request.SetHeader("Access-Control-Request-Header",
                    "Origin, X-Requested-With, content-Type, Accept, Authorization");
  for (const auto& [name, value] : NetPorts::Current().portalHeaders()) {
    request.SetHeader(name, value);
  }
  request.SetHeader("uid", delivery.parameters.Text("UID"));
  if (IsAboutSession(delivery.function)) {
    request.SetHeader("captcha", delivery.parameters.Text("captcha"));
  }
  return request;
}

// ---- Answers.
Next SignInAgain(Delivery& delivery, const std::string& reason, GoScene back) {
  ServerUtil::RemoveSession(delivery.host);
  delivery.output->IsDuplicateLogin = true;
  NetPorts::Current().forceReLogin(reason, back);
  return Next::Done;
}

Next SendAgain(Delivery& delivery, std::string_view why) {
  LogWarning("The answer to " + delivery.function + " " + std::string(why));
  if (++delivery.resends <= kMaxResends) return Next::SendAgain;
  delivery.Fail("error_connectFail", true);
  return Next::Done;
}

Next ReadFailure(const WebRequest& request, Delivery& delivery) {
  std::string code = request.Error().substr(0, 3);
  if (IsOneOf(code, {"403", "410", "429", "502"})) {
    return SignInAgain(delivery, code, GoScene::Title);
  }
  LogError(delivery.host + delivery.function + ": " + request.Error());
  delivery.Fail("error_connectFail", true);
  return Next::Done;
}

Next ReadRefusal(const std::string& error, Delivery& delivery) {
  bool isCode = error.size() == 3;
  LogWarning(delivery.function + " was refused: " + (isCode ? error : "in words"));
  if (error == "401" && !IsAboutSession(delivery.function)) return Next::RenewSession;
  if (IsOneOf(error, {"800", "801", "404", "429", "502", "403", "410"})) {
    delivery.output->IsFailed = false;
    return SignInAgain(delivery, error, GoScene::Start);
  }
  if (ServerUtil::IsInMaintenance(error)) {
    delivery.Succeed(ServerUtil::ReadNotice(error));
  } else {
    delivery.Fail(error);
  }
  return Next::Done;
}

struct Payload {
  // All but the key are Base64.
  std::string output, sessionID, sessionKey;
  FIELDS(Payload, void, output, sessionID, sessionKey)
};

// Throws std::invalid_argument for what is no payload.
Payload Decipher(const std::string& result, const Delivery& delivery) {
  std::string text;
  if (IsAboutSession(delivery.function)) {
    text = DeEncode::Decrypt(result, ServerUtil::cryptKey(), ServerUtil::cryptIV()).value_or("");
  } else if (delivery.session) {
    text = DeEncode::DecryptFast(result, delivery.session->Key);
  } else {
    text = FromBase64(result);
  }
  Payload payload;
  std::string problems;
  if (!ReadJson(std::move(text), payload, &problems)) throw std::invalid_argument(problems);
  return payload;
}

Next ReadResult(const std::string& result, Delivery& delivery) {
  try {
    Payload payload = Decipher(result, delivery);
    if (delivery.function == "CreateSession") {
      delivery.Succeed(WriteJson(
          ServerUtil::Session{FromBase64(payload.sessionID), std::move(payload.sessionKey)}));
    } else {
      std::string reply = FromBase64(payload.output);
      bool isNotice = ServerUtil::CheckMaintenanceKeyword(reply);
      delivery.Succeed(isNotice ? ServerUtil::ReadNotice(reply) : std::move(reply));
    }
  } catch (const std::invalid_argument& problem) {
    LogError("The answer to " + delivery.function + " (" + std::to_string(result.size()) +
             " bytes) cannot be read: " + problem.what());
    ServerUtil::RemoveSession(delivery.host);
    delivery.Fail("error_jsonParse");
  }
  return Next::Done;
}

struct Envelope {
  std::string result;
  std::optional<std::string> error;
  FIELDS(Envelope, void, result, error)
};

Next ReadAnswer(WebRequest& request, Delivery& delivery) {
  if (!request.Succeeded()) return ReadFailure(request, delivery);
  std::string body = request.TakeBody();
  if (body.empty()) return SendAgain(delivery, "is empty");
  std::shared_ptr<Envelope> envelope;
  if (!ReadJson(std::move(body), envelope) || !envelope) {
    return SendAgain(delivery, "is not one of the game server's");
  }
  if (envelope->error) return ReadRefusal(*envelope->error, delivery);
  if (envelope->result.empty()) {
    delivery.Succeed("");
    return Next::Done;
  }
  if (ServerUtil::IsInMaintenance(envelope->result)) {
    delivery.Succeed(ServerUtil::ReadNotice(envelope->result));
    return Next::Done;
  }
  return ReadResult(envelope->result, delivery);
}

// ---- Sessions.
Routine Deliver(std::shared_ptr<Delivery> delivery);

struct Puzzle {
  bool isOver = false;
  std::optional<std::string> token;
};

Routine CreateSessionRESTCall(std::string host, std::shared_ptr<ServerResponseObject> output) {
  std::string captcha;
  while (true) {
    auto creation = std::make_shared<Delivery>();
    creation->host = host;
    creation->function = "CreateSession";
    creation->parameters.Add("captcha", captcha);
    creation->output = output;
    output->Init();
    co_await Deliver(creation);
    if (output->HasNoReply() || output->IsDuplicateLogin) co_return;
    if (ServerUtil::IsInMaintenance(output->Result)) co_return;

    ServerUtil::Session session;
    ReadJson(output->Result, session);
    bool isWhole = !session.ID.empty() && !session.Key.empty();
    if (isWhole && session.ID != "DoCaptcha") {
      ServerUtil::SetSession(host, std::move(session));
      co_return;
    }
    // From here on there is no session unless the player passes.
    output->Init();
    if (!isWhole) co_return;
    if (session.Key == "NotPass" || session.Key == "Expire") {
      output->IsDuplicateLogin = true;
      std::string reason = session.Key == "Expire" ? "CaptchaExpire" : "CaptchaFail";
      NetPorts::Current().forceReLogin(reason, GoScene::Start);
      co_return;
    }
    auto puzzle = std::make_shared<Puzzle>();
    if (!UICaptcha::Open(session.Key, [puzzle](const auto& token) {
          puzzle->token = token;
          puzzle->isOver = true;
        })) {
      co_return;
    }
    co_await Until([puzzle] { return puzzle->isOver; });
    if (!puzzle->token) {
      output->IsDuplicateLogin = true;
      co_return;
    }
    captcha = *puzzle->token;
  }
}

// Ends the request when there is none to be had.
Routine BeginSession(std::shared_ptr<Delivery> delivery, std::shared_ptr<bool> hasSession) {
  auto outcome = std::make_shared<ServerResponseObject>();
  {
    SessionCreation creation;
    co_await CreateSessionRESTCall(delivery->host, outcome);
  }
  *hasSession = !outcome->HasNoReply() && !outcome->IsDuplicateLogin &&
                !ServerUtil::IsInMaintenance(outcome->Result);
  if (!*hasSession) *delivery->output = *outcome;
}

Routine RenewSession(std::shared_ptr<Delivery> delivery, std::shared_ptr<bool> hasSession) {
  if (++delivery->renewals > kMaxRenewals) {
    *hasSession = false;
    delivery->Fail(
        Json::Object({{"errorCode", -1}, {"result", Caption::Get("ui_retryTooManyTimes")}})
            .Write());
    co_return;
  }
  auto isUnderWay = [] { return Current().sessionsInCreation > 0 || UICaptcha::isChecking(); };
  if (!isUnderWay()) co_return co_await BeginSession(delivery, hasSession);
  *hasSession = true;
  co_await Until([isUnderWay] { return !isUnderWay(); });
}

Routine Deliver(std::shared_ptr<Delivery> delivery) {
  auto hasSession = std::make_shared<bool>(true);
  while (true) {
    AddCommonParameters(*delivery);
    if (ServerUtil::NeedCreateSession(delivery->function)) {
      ServerUtil::RemoveSession(delivery->host);
      ServerUtil::transferAccountBySDK() = false;
      co_await BeginSession(delivery, hasSession);
      if (!*hasSession) co_return;
    }
    bool takesSession = ServerUtil::NeedCheckSession(delivery->function);
    delivery->session = takesSession ? ServerUtil::GetSession(delivery->host) : std::nullopt;
    delivery->parameters.Add("token", ServerUtil::GenToken());

    WebRequest request = MakeRequest(*delivery);
    LogInfo("Ask " + request.Address());
    request.Send();
    co_await Until([&request] { return request.IsDone(); });
    Next next = ReadAnswer(request, *delivery);
    if (next == Next::Done) co_return;
    if (next == Next::RenewSession) co_await RenewSession(delivery, hasSession);
    if (!*hasSession) co_return;
    delivery->output->Init();
  }
}
}  // namespace

void ServerResponseObject::Init() {
  IsDisconnect = false;
  IsFailed = true;
  Result.clear();
}

Routine ServerUtil::RESTCall(std::string functionName, RequestParameters param,
                             std::shared_ptr<ServerResponseObject> output) {
  if (HasDayChanged() && CanActiveCrossDayProcess(functionName)) {
    output->IsPassDay = true;
    NetPorts::Current().forceReLogin("CrossDays", GoScene::Start);
    co_return;
  }
  auto delivery = std::make_shared<Delivery>();
  delivery->host = GetDefaultGateWay();
  delivery->function = std::move(functionName);
  delivery->parameters = std::move(param);
  delivery->output = std::move(output);
  co_await Deliver(delivery);
}

const std::string& ServerUtil::sid() { return BuiltInContent::Setting("gatewayApplicationID"); }
const std::string& ServerUtil::rest_id() { return BuiltInContent::Setting("gatewayRestKey"); }
const std::string& ServerUtil::cryptKey() { return BuiltInContent::Setting("gatewayCryptKey"); }
const std::string& ServerUtil::cryptIV() { return BuiltInContent::Setting("gatewayCryptIV"); }
bool& ServerUtil::transferAccountBySDK() { return Current().transferAccountBySDK; }

std::string ServerUtil::GetServerProtocol() {
  std::string protocol = SystemConfig::instance().global().Get("game_server_protocol");
  std::transform(protocol.begin(), protocol.end(), protocol.begin(),
                 [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter + 32 : letter; });
  if (protocol == "https") return protocol;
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
  return !IsAboutSession(functionName) &&
         !IsOneOf(functionName,
                  {"GetServerTime", "GetClientInfo", "GetClientDataMD5", "UseTransferID",
                   "CheckTransferStatus", "GetUserInfoForQuillonGamer",
                   "TransferToTollenGamesAccount", "GetTollenGamesTransferStatus"});
}

std::optional<ServerUtil::Session> ServerUtil::GetSession(std::string_view host) {
  const Session* session = Current().sessions.Find(host);
  return session ? std::optional(*session) : std::nullopt;
}
void ServerUtil::SetSession(std::string_view host, Session session) {
  Current().sessions[host] = std::move(session);
}
void ServerUtil::RemoveSession(std::string_view host) { Current().sessions.Remove(host); }

int ServerUtil::GenToken() {
  int32_t& token = Current().token;
  if (token != 0) {
    token = static_cast<int32_t>(static_cast<uint32_t>(token) + 1);
    return token;
  }
  while (token == 0) token = Random::Shared().Range(0, std::numeric_limits<int32_t>::max());
  return token;
}
