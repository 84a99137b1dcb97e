// Takes a player who comes back from a battle to the screen that it was started from.
#pragma once

namespace AfterBattle {

// False when there is no such place.
bool ReturnToItsPlace();

// The last battle, -1 for none. It is asked for once, by the screen to which the player returns.
struct Fought {
  int areaID = -1, questID = -1;
  bool wasPassedBefore = false;
};
Fought TakeLast();

}  // namespace AfterBattle
