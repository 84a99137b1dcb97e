// How things stood when a battle ended, for the screen that explains a loss.
#pragma once

#include <string>
#include <vector>

#include "battle/session/ObservableBattleState.h"

struct BattleEnding {
  std::vector<RBattleSystem::Client::ShownUnit> crew;
  // The opponents who were left.
  std::vector<RBattleSystem::Client::ShownUnit> standing;
  // The captions of reason and advice begin so.
  std::string captions = "loss_";
  // The wave and how many there were, or the turn.
  int moment = 0, outOf = 0;
  // The quest has brought a crew of its own.
  bool isCrewGiven = false;
};
