// Makes a new player's avatar on the server: at the title without a question, or in the prologue.
#pragma once

#include <string>

#include "engine/loop/Routine.h"
#include "model/account/UserInfo.h"

namespace NewAvatar {

// Without a name, with today for a birthday, and with the first face and hair.
UserInfo Usual();

struct Result {
  explicit operator bool() const { return isCreated; }

  bool isCreated = false;
  // What to tell a player who may try another name. Without it a failure has been shown and read,
  // and the way leads back to the title.
  std::string nameRefusal;
};
// On success the account holds both profile records.
RoutineOf<Result> Create(UserInfo avatar, std::string eventName);

}  // namespace NewAvatar

// What the download scene asks of the prologue in which players make their avatar themselves.
class Prologue {
 public:
  virtual ~Prologue() = default;
  // True once there is an avatar.
  virtual RoutineOf<bool> Show() = 0;
};
