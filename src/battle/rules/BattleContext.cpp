/*
 * Creates the shared context on first use, with tracing on.
 */
#include "battle/rules/BattleContext.h"

BattleContext& BattleContext::Main() {
  static BattleContext main{.isTraced = true};
  return main;
}
