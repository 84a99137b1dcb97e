// What the master data's rules ask of the signed-in account, of the server clock and of the screens
// above them. The account model and the other folders fill it in at start; a test fills in what it
// needs. Until then each question has the answer of a client that nobody has signed in to.
#pragma once

#include <functional>
#include <string>

#include "engine/values/DateTime.h"

struct AccountPort {
  static AccountPort& Current();

  // The server's time.
  std::function<DateTime()> serverTime;
  // The player's name in stories; none while there is no profile.
  std::function<std::string()> eventName;
};
