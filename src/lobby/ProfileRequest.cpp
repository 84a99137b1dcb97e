/*
 * Builds the data inside a callback given to Ask, from what the account holds when that callback
 * runs.
 */
#include "lobby/ProfileRequest.h"

#include "lobby/LobbyAPI.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"

RoutineOf<Answer> ProfileRequest::Send() const {
  // The request is copied because ChangeOwn calls Send on a temporary, which is gone once Send
  // returns.
  const auto send = [request = *this](ServerAPI::callback_sro cb) {
    const ClientData& account = ClientData::instance();
    std::shared_ptr<UserInfo> profile = account.myProfile;
    // Without `change`, the account's own object is passed on uncopied.
    if (request.change) {
      profile = std::make_shared<UserInfo>(profile->Duplicate());
      request.change(*profile);
    }
    std::shared_ptr<UserInfoPrivate> own;
    if (request.changeOwn) {
      const auto& newest = account.myProfilePrivate;
      // Missing private data starts from a default record.
      own = std::make_shared<UserInfoPrivate>(newest ? *newest : UserInfoPrivate());
      request.changeOwn(*own);
    }
    return (request.isFirst ? ServerAPI::ChangeProfileFirst : ServerAPI::ChangeProfile)(
        profile, own, std::move(cb));
  };
  return Ask({.captions = captions, .followsUp = true, .showsFailure = showsFailure}, send);
}
