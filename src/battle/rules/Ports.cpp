/*
 * Fetches the battle rules' ports from FillPort, which keeps the current set.
 */
#include "battle/rules/Ports.h"

#include "core/Port.h"

BattleRulesPorts& BattleRulesPorts::Current() { return FillPort<BattleRulesPorts>::Current(); }
