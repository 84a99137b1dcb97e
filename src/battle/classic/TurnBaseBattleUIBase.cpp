/*
 * Supplies the screenless defaults: one static view shared by all units, and one-frame waits.
 */
#include "battle/classic/TurnBaseBattleUIBase.h"

REGISTER_COMPONENT(TurnBaseBattleUIBase);

TurnUnitView& TurnBaseBattleUIBase::GetUnit(const TurnUnit&) {
  static TurnUnitView unseen;
  return unseen;
}

Routine TurnBaseBattleUIBase::OneFrame() { co_await NextFrame(); }
