// The one way in which the platform's client sends a request.
#include "engine/Log.h"
#include "engine/values/Json.h"
#include "engine/values/TextFormat.h"
#include "engine/web/WebRequest.h"
#include "startup/platform/VuzevaZovaziduSDK.h"

namespace VuzevaZovazidu::SDK {

WebRequest VuzevaZovaziduSDK::Prepare(const Request& request) const {
  const std::string address = Config::API_BASE_URL() + request.endpoint;
  WebRequest web =
      request.body ? WebRequest::Post(address, *request.body) : WebRequest::Get(address);
  if (request.body) web.SetHeader("Content-Type", "application/json");
  const std::string& token = AccessToken.empty() ? GameAccessToken : AccessToken;
  if (request.useAuth && !token.empty()) web.SetHeader("Authorization", "Bearer " + token);
  return web;
}

RoutineOf<Reply<std::string>> VuzevaZovaziduSDK::SendRequest(Request request) {
  if (!Ref(this)) co_return {};
  WebRequest web = Prepare(request);
  web.Send();
  co_await Until([&web] { return web.IsDone(); });

  if (web.Succeeded()) {
    if (web.Body().empty()) co_return {};
    // Without the body, which may be a part of a reply with tokens.
    if (!Json::Parse(web.Body()).IsObject()) throw Failure::NoReply();
    co_return {web.TakeBody()};
  }
  if (web.Status() != 401 || request.renewal == Renewal::Never) co_return HandleError(web);

  LogWarning(Format("[SDK] 偵測到 401 Unauthorized，嘗試自動續期並重試 ({0} {1})...",
                    request.body ? "POST" : "GET", request.endpoint));
  co_await RefreshAccessTokenAsync();
  co_await EnsureGameSessionAsync(Renewal::Never);
  request.renewal = Renewal::Never;
  co_return co_await SendRequest(std::move(request));
}

Reply<std::string> VuzevaZovaziduSDK::HandleError(const WebRequest& refused) {
  // What came before a connection broke is no reply.
  const bool isReply = refused.GetOutcome() == WebRequest::Outcome::ProtocolError;
  const std::string body = isReply ? refused.Body() : "";
  const bool isReadable = body.empty() || Json::Parse(body).IsObject();
  if (Config::DEBUG_LOG()) {
    LogError(Format("[SDK Error] {0} : {1}\nResponse: {2}", refused.Address(), refused.Error(),
                    isReadable ? body : ForLog(UnreadableReply(body))));
  }
  if (!isReadable) throw UnreadableReply(body);

  ErrorResponse response;
  if (!body.empty()) ReadJson(body, response);
  if (!response.error) return {};
  const std::string& code = response.error->code;
  if (code == "NO_GAME_ACCOUNT" || code == "NO_GAME_ACCOUNT_TO_RESTORE") return {{}, true};
  ShowErrorResponseMsgBox(body);
  throw Failure(body);
}

}  // namespace VuzevaZovazidu::SDK
