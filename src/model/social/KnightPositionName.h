// The names by which captions go for the positions in a guild.
#pragma once

#include <iterator>
#include <string_view>

#include "masterdata/KnightPosition.h"

constexpr std::string_view PositionName(KnightPosition position) {
  constexpr std::string_view kNames[] = {"Undefined", "President", "VicePresident",
                                         "Member1",   "Member2",   "Member3"};
  const auto index = static_cast<size_t>(position);
  return kNames[index < std::size(kNames) ? index : 0];
}
