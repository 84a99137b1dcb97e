// Which of the player's benefits a list shows, where each comes from and where it applies.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "lobby/commands/CommandData.h"
#include "model/account/Benefit.h"

struct Qualify;

struct BenefitFilter {
  // In their order, without those that are over or switched off.
  enum class Amount { All, OneOfEachCondition };
  Benefit::List Pick(const Benefit::List& benefits, Amount amount) const;
  bool Matches(const Benefit& benefit) const;

  // Empty lets all through.
  std::string paramType;
  // A list takes the place of the single number, which is -1 for any.
  std::vector<int> paramArray1, paramArray2;
  int param1 = -1, param2 = -1;
};

// The player's first qualification that grants it; null for none.
const Qualify* GrantOf(const Benefit& benefit);
// The way to where it applies; none for one that applies nowhere in particular.
std::optional<CommandData> SpeedAccessOf(const Benefit& benefit);
