// Moves an account to this device by the code that another one has issued. The title and the
// settings menu both offer it, and differ only in where the player goes afterwards.
#pragma once

#include <string>

#include "engine/loop/Routine.h"
#include "engine/objects/Ref.h"
#include "ui/framework/screens/UIPopUpInput.h"

class UIPopUpDoubleInput;

namespace TakeOver {

bool NeedsPassword();
UIPopUpInputData PasswordRules();

struct Result {
  enum End {
    Declined,
    // Before the account was asked for: by the game server, or on the portal's page.
    CheckFailed,
    PortalFailed,
    Refused,
    // The device has stored who the player is now.
    Done,
  };
  End end = Declined;
  // For the player; the caller shows it.
  std::string message;
};

// Asks for the code on the first dialog, or for code and password on the second.
RoutineOf<Result> Run(Ref<UIPopUpInput> oneField, Ref<UIPopUpDoubleInput> twoFields);

}  // namespace TakeOver
