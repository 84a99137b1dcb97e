#include "lobby/ProfileRequest.h"

#include "core/texts/Caption.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "net/ServerAPI.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopUp_.h"

namespace {

std::string CaptionOrNothing(const std::string& key) {
  return key.empty() ? "" : Caption::Get(key);
}

std::string ReasonOf(const ProfileRequest& request, int errorCode, const std::string& errorRes) {
  using Error = ServerAPI::ERROR;
  if (errorCode == Error::CONNECT || errorCode == Error::RESULT_EMPTY) {
    return CaptionOrNothing(request.connectKey) +
           Caption::Get(errorCode == Error::CONNECT ? "error_connect" : "error_resultEmpty");
  }
  return CaptionOrNothing(request.refusedKey) + (errorRes.empty() ? "" : "\n" + errorRes);
}

}  // namespace

void ProfileRequest::Send(Action done, Action failed) const {
  auto merged = [request = *this, cover = UILoading::Cover(), done = std::move(done),
                 failed = std::move(failed)](bool isFailed, int errorCode,
                                             const std::string& errorRes, auto&&) {
    if (isFailed) {
      UIPopUp_::Open(Caption::Get("uipop_system"), ReasonOf(request, errorCode, errorRes), [] {});
    }
    if (const Action& next = isFailed ? failed : done) next();
  };
  const auto& send = isFirst ? ServerAPI::ChangeProfileFirst : ServerAPI::ChangeProfile;
  send(profile, own, [merged](ServerResponseObject& reply) {
    ServerAPI::ProcessUpdateUserData(reply, true, merged);
  });
}
