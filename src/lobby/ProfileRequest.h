// Sends a profile that the player has changed, and tells them when that fails.
#pragma once

#include <memory>

#include "ui/framework/screens/Ask.h"

struct UserInfo;
struct UserInfoPrivate;

struct ProfileRequest {
  static constexpr FailureCaptions kChangeCaptions{"2_profile_personal_changeProfile",
                                                   "2_profile_personal_changeProfileFailed"};

  std::shared_ptr<UserInfo> profile;
  // Null when nothing of it has changed.
  std::shared_ptr<UserInfoPrivate> own;
  // A player does that once, before anything else.
  bool isFirst = false;
  FailureCaptions captions;
  // Off where the caller tells the player in its own way.
  bool showsFailure = true;

  RoutineOf<Answer> Send() const;
};
