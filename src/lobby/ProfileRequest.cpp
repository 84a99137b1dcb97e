#include "lobby/ProfileRequest.h"

#include "lobby/LobbyAPI.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"

RoutineOf<Answer> ProfileRequest::Send() const {
  return Ask({.captions = captions, .followsUp = true, .showsFailure = showsFailure},
             isFirst ? ServerAPI::ChangeProfileFirst : ServerAPI::ChangeProfile, profile, own);
}
