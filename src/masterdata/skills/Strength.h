// Strength, or battle power: the one number by which cards, equipment, teams and players are
// compared. Whatever shows, sums or sorts it asks here.
#pragma once

#include "masterdata/skills/AbilityStatus.h"

// Rates count as the percentages that players see.
int StrengthOf(const AbilityStatus::ForDouble& status);
