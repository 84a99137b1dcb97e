/*
 * Fetches the battle's current port from the holder, FillPort.
 */
#include "masterdata/skills/BattlePort.h"

#include "core/Port.h"

BattlePort& BattlePort::Current() { return FillPort<BattlePort>::Current(); }
