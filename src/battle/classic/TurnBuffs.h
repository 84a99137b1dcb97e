// What buffs do to their holder by themselves: give or take HP and MP at the start of each turn,
// and keep it from acting.
#pragma once

#include "battle/classic/TurnField.h"

namespace TurnBuffs {

// Applies the buffs of everyone who fights, clears their commands and settles who is ready for the
// ultimate.
Routine Tick(TurnField* field);
// Draws for each buff that blocks by chance, up to the first that does. Null when the unit may act.
const BuffInformation* DrawBlock(TurnField& field, const TurnUnit& unit);
Routine ShowBlock(TurnField* field, TurnUnit* unit, const BuffInformation* buff);

}  // namespace TurnBuffs
