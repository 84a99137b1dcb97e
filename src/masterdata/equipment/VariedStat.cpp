/*
 * Adds a configured share of the value: with a factor of 0.5, a value of 50 and 3 of 10 steps the
 * change is 7.5, for whole stats 8, which gives 58.
 */
#include "masterdata/equipment/VariedStat.h"

#include <cmath>
#include <string>

#include "core/settings/ConfigDoubleData.h"

double VariedStat(std::string_view configKey, std::string_view ability, double value, int steps,
                  int grades, bool isInt) {
  constexpr double kMissing = -1;
  std::string key = std::string(configKey) + std::string(ability);
  double factor = ConfigDoubleData::GetInstance().GetConfig(key, kMissing);
  // A stat without a configured factor does not vary.
  if (factor == kMissing) return value;
  double change = factor * value / grades * steps;
  if (isInt) change = value >= 0 ? std::ceil(change) : std::floor(change);
  return value + change;
}
