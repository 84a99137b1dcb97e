/*
 * Turns a quest into a battle plan, leaving the rest at its defaults.
 */
#include "battle/rules/BattlePlan.h"

#include "masterdata/quests/BattleMapInformation.h"

BattlePlan PlanFor(const BattleMapInformation& quest) {
  return {.areaID = quest.areaID, .questID = quest.questID, .type = quest.teamType()};
}
