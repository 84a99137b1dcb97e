// Whether the player has come far enough for a feature of the game.
#pragma once

#include <string>

struct UnlockConditions;

// False also without any condition. `hint`, where it is still empty, becomes what the player has to
// do, met or not.
bool IsUnlocked(std::string& hint, const UnlockConditions& conditions);
