/*
 * Carries one request to the game server until it is answered or given up, renewing the session on
 * the way. Delivery::Send adds the shared parameters, has Body encrypt them, posts the result and
 * lets ReadAnswer decide whether to finish, send again or first call RenewSession. Sessions come
 * from CreateSessionRESTCall, which sends a Delivery of its own and may have the player solve a
 * puzzle. Requests share the latest SessionAttempt, so that those whose session ended together
 * wait for one renewal. The outcome lands in the delivery's output, which counts as failed until
 * an answer says otherwise.
 */
#include "net/Delivery.h"

#include <sys/utsname.h>

#include <utility>

#include "core/files/DeEncode.h"
#include "core/settings/ProjectConfig.h"
#include "core/settings/SystemConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/LangMaintainData.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/Json.h"
#include "engine/web/WebRequest.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "net/Ports.h"
#include "net/ServerAPI.h"
#include "net/UICaptcha.h"

namespace {
constexpr int kMaxRenewals = 11;
#ifdef __ANDROID__
constexpr int kDevicePlatform = 11;
#else
constexpr int kDevicePlatform = 0;
#endif

std::string OperatingSystem() {
  utsname system{};
  uname(&system);
  return std::string(system.sysname) + " " + system.release;
}

// ---- What is sent.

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

// Encrypts with the session's key where there is one, else with the keys of ServerUtil; if that
// second encryption yields nothing, param is sent empty.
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
  // Taken from the parameters, so AddCommonParameters has to run first.
  request.SetHeader("uid", delivery.parameters.Text("UID"));
  if (delivery.IsAboutSession()) {
    request.SetHeader("captcha", delivery.parameters.Text("captcha"));
  }
  return request;
}

// ---- Sessions.

// For all requests whose session has ended meanwhile: they wait for it, and end as it does where
// it fails.
struct SessionAttempt {
  // isOver with hasSession false means failure, and outcome then says why to each waiting request.
  bool isOver = false, hasSession = false;
  std::shared_ptr<ServerResponseObject> outcome = std::make_shared<ServerResponseObject>();
};
// None before the first.
std::shared_ptr<SessionAttempt>& LatestAttempt() {
  return Singleton<std::shared_ptr<SessionAttempt>>();
}

struct Puzzle {
  bool isOver = false;
  std::optional<std::string> token;
};

// Leaves the token of a player who has passed. Everyone else has to sign in anew.
Routine SolvePuzzle(std::string how, std::shared_ptr<ServerResponseObject> output,
                    std::shared_ptr<std::string> token) {
  if (how == "NotPass" || how == "Expire") {
    output->IsDuplicateLogin = true;
    ServerUtil::SendAway(how == "Expire" ? "CaptchaExpire" : "CaptchaFail", GoScene::Start);
    co_return;
  }
  auto puzzle = std::make_shared<Puzzle>();
  bool isOpen = UICaptcha::Open(how, [puzzle](const std::optional<std::string>& passed) {
    puzzle->token = passed;
    puzzle->isOver = true;
  });
  // The token stays empty then, which ends the caller's loop with the output still failed.
  if (!isOpen) co_return;
  co_await Until([puzzle] { return puzzle->isOver; });
  if (puzzle->token) {
    *token = *puzzle->token;
  } else {
    output->IsDuplicateLogin = true;
  }
}

// Answers whether there is one.
RoutineOf<bool> CreateSessionRESTCall(std::string host, std::shared_ptr<SessionAttempt> attempt) {
  const auto output = attempt->outcome;
  auto captcha = std::make_shared<std::string>();
  // Goes round again only when the puzzle left a token. The next request takes it out of captcha,
  // so a further round needs a newly solved puzzle.
  do {
    auto creation = std::make_shared<Delivery>();
    creation->host = host;
    creation->function = "CreateSession";
    creation->parameters.Add("captcha", std::exchange(*captcha, {}));
    // The player's id alone is known to others.
    const auto& identity = ClientData::instance().myLocalDataCache;
    if (identity) creation->parameters.Add("deviceID", identity->deviceID);
    creation->output = output;
    co_await Delivery::Send(creation);
    if (creation->IsLeftBehind()) output->IsDuplicateLogin = true;
    // These answers hold no session to read.
    if (output->HasNoReply() || output->IsDuplicateLogin || creation->isNotice) co_return false;

    ServerUtil::Session session;
    ReadJson(output->Result, session);
    bool isWhole = !session.ID.empty() && !session.Key.empty();
    if (isWhole && session.ID != "DoCaptcha") {
      // A later one may have come first.
      if (attempt == LatestAttempt()) ServerUtil::SetSession(host, std::move(session));
      co_return true;
    }
    output->Init();  // a failure, unless the player solves the puzzle
    // With the ID "DoCaptcha" the Key tells which puzzle to open, or is "NotPass" or "Expire".
    if (isWhole) co_await SolvePuzzle(session.Key, output, captcha);
  } while (!captcha->empty());
  co_return false;
}

Routine Attempt(std::string host, std::shared_ptr<SessionAttempt> attempt) {
  // The deleter runs even for a null pointer, when this routine's frame goes; so isOver is set
  // however it ends, and after hasSession.
  const std::shared_ptr<void> end(nullptr, [attempt](void*) { attempt->isOver = true; });
  attempt->hasSession = co_await CreateSessionRESTCall(std::move(host), attempt);
}

void BeginSession(const std::string& host) {
  // Set before the routine starts, since CreateSessionRESTCall compares its attempt with the
  // latest one.
  const auto attempt = LatestAttempt() = std::make_shared<SessionAttempt>();
  StartRoutine(Attempt(host, attempt), "CreateSession");
}

// Answers whether the request can go on. Where not, its output says why.
RoutineOf<bool> EndOfAttempt(std::shared_ptr<Delivery> delivery) {
  // Asks for the latest attempt at each check, so a waiter follows a newer one that began
  // meanwhile. One must exist already.
  if (!LatestAttempt()->isOver) co_await Until([] { return LatestAttempt()->isOver; });
  const auto attempt = LatestAttempt();
  if (!attempt->hasSession) *delivery->output = *attempt->outcome;
  co_return attempt->hasSession;
}

RoutineOf<bool> RenewSession(std::shared_ptr<Delivery> delivery) {
  if (delivery->IsLeftBehind()) {
    delivery->output->IsDuplicateLogin = true;
    co_return false;
  }
  // Renewals count per delivery: the eleventh still goes on, the twelfth fails with a warning.
  if (++delivery->renewals > kMaxRenewals) {
    Json reply = Json::Object({{"errorCode", ServerAPI::ERROR::WARNING},
                               {"result", Caption::Get("ui_retryTooManyTimes")}});
    delivery->Fail(reply.Write());
    co_return false;
  }
  const auto latest = LatestAttempt();
  // Joins a renewal under way instead of starting a second.
  if (latest && !latest->isOver) co_return co_await EndOfAttempt(delivery);
  // Another request may have had it renewed while the answer to this one was on its way.
  const auto session = ServerUtil::GetSession(delivery->host);
  const std::string was = delivery->session ? delivery->session->ID : std::string();
  // A different ID means a renewed session is already there: if this request used "A" and "B" is
  // held now, sending again is enough.
  if (session && session->ID != was) co_return true;
  BeginSession(delivery->host);
  co_return co_await EndOfAttempt(delivery);
}
}  // namespace

void Delivery::Fail(std::string reason, bool isDisconnect) {
  output->IsFailed = true;
  output->IsDisconnect = isDisconnect;
  output->Result = std::move(reason);
}

void Delivery::Succeed(std::string reply) {
  output->IsFailed = false;
  output->Result = std::move(reply);
}

void Delivery::SucceedWithNotice(std::string_view text) {
  Succeed(ServerUtil::ReadNotice(text));
  // CreateSessionRESTCall checks this so as not to read the notice as a session.
  isNotice = true;
}

Routine Delivery::Send(std::shared_ptr<Delivery> delivery) {
  for (Next next = Next::SendAgain; next != Next::Done;) {
    delivery->output->Init();
    AddCommonParameters(*delivery);
    if (ServerUtil::NeedCreateSession(delivery->function)) {
      ServerUtil::RemoveSession(delivery->host);
      ServerUtil::transferAccountBySDK() = false;
      BeginSession(delivery->host);
      if (!co_await EndOfAttempt(delivery)) co_return;
    }
    bool takesSession = ServerUtil::NeedCheckSession(delivery->function);
    // Read anew each round, so that a resend carries the renewed session; nullopt makes Body use
    // the ServerUtil keys.
    delivery->session = takesSession ? ServerUtil::GetSession(delivery->host) : std::nullopt;
    delivery->parameters.Add("token", ServerUtil::GenToken());

    WebRequest request = MakeRequest(*delivery);
    LogInfo("Ask " + request.Address());
    request.Send();
    // request lives in this routine's frame, so the reference holds while it waits.
    co_await Until([&request] { return request.IsDone(); });
    next = ReadAnswer(request, *delivery);
    // Where the renewal fails, the output has been filled in already.
    if (next == Next::RenewSession && !co_await RenewSession(delivery)) co_return;
  }
}

void ServerResponseObject::Init() {
  IsDisconnect = false;
  // Stands as a failure until Succeed clears it; other members such as IsDuplicateLogin keep their
  // value here.
  IsFailed = true;
  Result.clear();
}
