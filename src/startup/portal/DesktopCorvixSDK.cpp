#include "startup/portal/DesktopCorvixSDK.h"

#include "core/scenes/CoRoutineHub.h"
#include "core/texts/Caption.h"
#include "engine/Singleton.h"
#include "engine/device/Device.h"
#include "engine/files/KeyValueStore.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/Json.h"
#include "engine/web/WebRequest.h"

namespace {

constexpr int kRefused = 401;
constexpr char kRefreshToken[] = "corvix_refresh_token";
constexpr char kAccessToken[] = "corvix_access_token";

KeyValueStore& Store() { return *Device::Current().protectedStore; }

using Answer = std::function<void(const std::string& body)>;

Routine Send(std::string page, Json question, Answer answer, CorvixSDK::Failure failure) {
  WebRequest request =
      WebRequest::Post(BuiltInContent::Setting("portal_url_root") + page, question.Write());
  request.SetHeader("Content-Type", "application/json");
  request.Send();
  co_await Until([&request] { return request.IsDone(); });
  if (request.Succeeded()) {
    answer(request.Body());
  } else {
    const bool isRefused = request.Status() == kRefused;
    failure(request.Status(), Caption::Get(isRefused ? "portal_refused" : "portal_silent"));
  }
}

struct Chosen {
  std::unique_ptr<CorvixSDK> sdk = std::make_unique<DesktopCorvixSDK>();
};

}  // namespace

CorvixSDK& CorvixSDK::Current() { return *Singleton<Chosen>().sdk; }
void CorvixSDK::Use(std::unique_ptr<CorvixSDK> sdk) { Singleton<Chosen>().sdk = std::move(sdk); }

bool DesktopCorvixSDK::HasLoginPanel() const { return Store().GetText(kRefreshToken).empty(); }

void DesktopCorvixSDK::Login(LoginSuccess success, Failure failure) {
  // Nobody has signed in on this device yet: the panel's name is waited for.
  if (HasLoginPanel()) return;
  RefreshAccessToken(std::move(success), [failure](int64_t code, std::string message) {
    // The portal knows this sign-in no longer, so the next attempt begins with a name.
    if (code == kRefused) Store().Remove(kRefreshToken);
    failure(code, message);
  });
}

void DesktopCorvixSDK::Login(const std::string& name, const std::string&, LoginSuccess success,
                             Failure failure) {
  Ask("login", Json::Object({{"name", name}}), std::move(success), std::move(failure));
}

void DesktopCorvixSDK::RefreshAccessToken(LoginSuccess success, Failure failure) {
  Ask("refresh", Json::Object({{"refresh_token", Store().GetText(kRefreshToken)}}),
      std::move(success), std::move(failure));
}

void DesktopCorvixSDK::Ask(const std::string& page, Json question, LoginSuccess success,
                           Failure failure) {
  Answer answer = [success, failure](const std::string& body) {
    LoginAPI::LoginResult result;
    if (!ReadJson(body, result) || result.access_token.empty()) {
      return failure(kRefused, Caption::Get("portal_refused"));
    }
    Store().Set(kRefreshToken, result.refresh_token);
    Store().Set(kAccessToken, result.access_token);
    success(result);
  };
  CoRoutineHub::GetInstance().StartRoutine(
      Send(page, std::move(question), std::move(answer), std::move(failure)));
}

void DesktopCorvixSDK::GetProfile(PeopleSuccess success, Failure failure) {
  Answer answer = [success](const std::string& body) {
    PeopleAPI::PeopleResult profile;
    ReadJson(body, profile);
    success(profile);
  };
  CoRoutineHub::GetInstance().StartRoutine(
      Send("profile", Json::Object({{"access_token", Store().GetText(kAccessToken)}}),
           std::move(answer), std::move(failure)));
}
