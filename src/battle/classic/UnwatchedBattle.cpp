/*
 * Steps a battle's logic in a plain loop instead of once per frame. The logic is started only
 * after Setup succeeds, and the outcome comes back through ExitBattle into `result_`.
 */
#include "battle/classic/UnwatchedBattle.h"

#include <utility>

#include "engine/objects/Object.h"

UnwatchedBattle::UnwatchedBattle(TurnBattleInput input)
    : nobody_(&Object::Create("Unwatched battle")),
      battle_(std::move(input), nobody_->Add<TurnBaseBattleUIBase>(), *this) {}

UnwatchedBattle::UnwatchedBattle(TurnBattleInput input, TurnBaseBattleUIBase& player)
    : battle_(std::move(input), player, *this) {}

UnwatchedBattle::~UnwatchedBattle() {
  if (nobody_) nobody_->Destroy();
}

BATTLE_RESULT UnwatchedBattle::Run() {
  // A turn takes about one.
  constexpr int kMostSteps = 10000;
  if (!battle_.Setup()) return BATTLE_RESULT::NONE;
  bool& isTraced = BattleContext::Main().isTraced;
  const bool wasTraced = std::exchange(isTraced, false);
  SteppedRoutine logic(battle_.Logic());
  // At the cap the loop just ends, and `result_` keeps what ExitBattle last gave it.
  for (int step = 0; step < kMostSteps && !field().IsDecided(); ++step) {
    if (!logic.Step()) break;
  }
  isTraced = wasTraced;
  return result_;
}
