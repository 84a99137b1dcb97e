/*
 * Reads from a node's stat members which one it raises and by how much. The members are tried in a
 * fixed order and the first that is not 0 counts, so a node with `atk` 30 answers 30 and "atk".
 */
#include "masterdata/account/YggdrasillData.h"

REGISTER_TABLE(YggdrasillData, "Yggdrasill.json");

namespace {
template <typename Value>
Value FirstSet(std::initializer_list<Value> values) {
  for (Value value : values) {
    if (value != 0) return value;
  }
  return 0;
}
}  // namespace

// A node that raises nothing also gives true here, and its double value is then 0.
bool YggdrasillInformation::ValueIsDouble() const { return GetIntValue() == 0; }
int YggdrasillInformation::GetIntValue() const { return FirstSet({hp, atk, def, mag, mdef}); }
double YggdrasillInformation::GetDoubleValue() const {
  return FirstSet({criRate, criDamageRate, skillPowerRate});
}

// The order must stay that of FirstSet's lists above, whole numbers before rates, or key and value
// could belong to different stats.
std::string_view YggdrasillInformation::GetAbilityKey() const {
  const std::pair<std::string_view, double> stats[] = {{"hp", hp},
                                                       {"atk", atk},
                                                       {"def", def},
                                                       {"mag", mag},
                                                       {"mdef", mdef},
                                                       {"criRate", criRate},
                                                       {"criDamageRate", criDamageRate},
                                                       {"skillPowerRate", skillPowerRate}};
  for (const auto& [key, value] : stats) {
    if (value != 0) return key;
  }
  return {};
}
