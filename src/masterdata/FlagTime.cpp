/*
 * Builds the server's key for a timed event out of a type and the fields that count for it.
 * Types() says which fields those are and in what order; GetFlagName looks the type up there and
 * appends each field that is set. A card with id 7 and level 50 becomes "Card_id#7_level#50".
 */
#include "masterdata/FlagTime.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <vector>

#include "engine/values/TextFormat.h"

namespace {
struct Part {
  std::string_view name;
  int FlagTime::*value;
  // Days before a birthday count down, so every number but 0 names some.
  bool isOffset = false;

  bool Counts(int number) const { return isOffset ? number != 0 : number >= 1; }
};
struct Type {
  std::string_view name;
  std::vector<Part> parts;
};

const std::vector<Type>& Types() {
  // The order of the parts is the order in the finished name, so changing it gives a key that no
  // longer equals the server's.
  static const std::vector<Type> types = {
      {"BattleProgress", {{"areaID", &FlagTime::areaID}, {"questID", &FlagTime::questID}}},
      {"Card",
       {{"id", &FlagTime::id},
        {"limit", &FlagTime::limit},
        {"rare", &FlagTime::rare},
        {"level", &FlagTime::level}}},
      {"Account", {{"level", &FlagTime::level}}},
      {"Birthday",
       {{"beforeDays", &FlagTime::beforeDays, true}, {"afterDays", &FlagTime::afterDays}}},
  };
  return types;
}
}  // namespace

std::string FlagTime::GetFlagName() const {
  auto found = std::find_if(Types().begin(), Types().end(),
                            [this](const Type& known) { return known.name == type; });
  if (found == Types().end()) return {};
  std::string name = type;
  for (const Part& part : found->parts) {
    // Reads the field through its member pointer. Unset parts are left out altogether, not written
    // as 0.
    int number = this->*part.value;
    if (part.Counts(number)) name += Format("_{0}#{1}", part.name, number);
  }
  return name;
}
