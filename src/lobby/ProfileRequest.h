// Sends what the player has changed of their profile, and tells them when that fails.
#pragma once

#include <functional>

#include "ui/framework/screens/Ask.h"

struct UserInfo;
struct UserInfoPrivate;

struct ProfileRequest {
  static constexpr FailureCaptions kChangeCaptions{"2_profile_personal_changeProfile",
                                                   "2_profile_personal_changeProfileFailed"};

  // The whole profile is sent. So a change is laid onto a copy of the newest one just before, or it
  // would take back what has changed since the player began.
  std::function<void(UserInfo& copy)> change;
  // The same for what nobody else sees; none when nothing of it has changed.
  std::function<void(UserInfoPrivate& copy)> changeOwn;
  // A player does that once, before anything else.
  bool isFirst = false;
  FailureCaptions captions;
  // Off where the caller tells the player in its own way.
  bool showsFailure = true;

  RoutineOf<Answer> Send() const;
};
