// Takes a player who comes back from a battle to the screen that it was started from.
#pragma once

namespace AfterBattle {

// False when there is no such place.
bool ReturnToItsPlace();

}  // namespace AfterBattle
