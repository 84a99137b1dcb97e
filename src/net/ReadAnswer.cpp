#include <algorithm>
#include <initializer_list>
#include <stdexcept>

#include "core/files/Base64.h"
#include "core/files/DeEncode.h"
#include "engine/Log.h"
#include "engine/web/WebRequest.h"
#include "net/Delivery.h"
#include "net/Ports.h"

namespace {
// After answers that say nothing at all.
constexpr int kMaxResends = 3;

bool IsOneOf(std::string_view code, std::initializer_list<std::string_view> codes) {
  return std::find(codes.begin(), codes.end(), code) != codes.end();
}

Next SignInAgain(Delivery& delivery, const std::string& reason, GoScene back) {
  ServerUtil::RemoveSession(delivery.host);
  delivery.output->IsDuplicateLogin = true;
  ServerUtil::SendAway(reason, back);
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

// This device itself has ended the session meanwhile, as at a sign-in while the title still asks.
bool HasOldSession(const Delivery& delivery) {
  const auto latest = ServerUtil::GetSession(delivery.host);
  return delivery.session && !(latest && latest->ID == delivery.session->ID);
}

Next ReadRefusal(const std::string& error, Delivery& delivery) {
  bool isCode = error.size() == 3;
  LogWarning(delivery.function + " was refused: " + (isCode ? error : "in words"));
  if (error == "401" && !delivery.IsAboutSession()) return Next::RenewSession;
  if (error == "800" && HasOldSession(delivery)) return Next::RenewSession;
  if (IsOneOf(error, {"800", "801", "404", "429", "502", "403", "410"})) {
    delivery.output->IsFailed = false;
    return SignInAgain(delivery, error, GoScene::Start);
  }
  if (ServerUtil::IsInMaintenance(error)) {
    delivery.SucceedWithNotice(error);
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
  if (delivery.IsAboutSession()) {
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
      if (ServerUtil::CheckMaintenanceKeyword(reply)) {
        delivery.SucceedWithNotice(reply);
      } else {
        delivery.Succeed(std::move(reply));
      }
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

}  // namespace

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
    delivery.SucceedWithNotice(envelope->result);
    return Next::Done;
  }
  return ReadResult(envelope->result, delivery);
}
