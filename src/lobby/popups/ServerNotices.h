// Shows a notice of the server in the way that its type asks for.
#pragma once

#include <string>

#include "engine/loop/Routine.h"
#include "model/account/Notify.h"

namespace ServerNotices {
// The key of its entry in the queue of pop-ups.
std::string KeyOf(const Notify& notice);
// Reports it as finished afterwards, ends its entry, and brings up the next that the server has.
Routine Present(Notify notice);
}  // namespace ServerNotices
