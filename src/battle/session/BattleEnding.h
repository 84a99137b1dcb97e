// How things stood when a battle ended, for the screen that explains a loss.
#pragma once

#include <optional>
#include <vector>

#include "battle/session/ObservableBattleState.h"

struct BattleEnding {
  std::vector<RBattleSystem::Client::ShownUnit> crew;
  // The opponents who were left.
  std::vector<RBattleSystem::Client::ShownUnit> standing;
  // On the lane.
  int wave = 0, waves = 0;
  // Only for a battle in turns.
  std::optional<int> turn;
  // The quest has brought a crew of its own.
  bool isCrewGiven = false;
};
