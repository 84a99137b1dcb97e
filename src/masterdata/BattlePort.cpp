/*
 * Gives callers the one BattlePort instance that FillPort holds for this type.
 */
#include "masterdata/BattlePort.h"

#include "core/Port.h"

BattlePort& BattlePort::Current() { return FillPort<BattlePort>::Current(); }
