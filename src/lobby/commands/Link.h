// Where a banner or a campaign leads: to a web page, or by a navigation command written as JSON.
#pragma once

#include <string>

namespace Link {
// Nothing happens for an empty one.
void Follow(const std::string& link);
bool IsWebPage(const std::string& link);
// False for an empty one, and for a command whose screen is not in the game.
bool LeadsSomewhere(const std::string& link);
}  // namespace Link
