// Who has signed in: the answer to "Login" and to "CreateAvatar".
#pragma once

#include <memory>

#include "model/account/LocalDataCacheObject.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "net/APIData.h"

namespace APIData {

struct LoginResult : Response {
  std::shared_ptr<LocalDataCacheObject> userDataCache;
  // None before the player has an avatar.
  std::shared_ptr<UserInfo> avatarData;
  std::shared_ptr<UserInfoPrivate> privateData;
  // The account was taken over from another device.
  bool isTakeOver = false;
  FIELDS(LoginResult, Response, userDataCache, avatarData, privateData, isTakeOver)
};

}  // namespace APIData
