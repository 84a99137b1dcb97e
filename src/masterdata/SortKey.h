// The texts by which lists sort what they show. They are compared as texts, so the format pads its
// numbers.
#pragma once

#include "core/texts/Caption.h"
#include "engine/values/TextFormat.h"

// Sorts by the value, and equal ones by what comes next.
template <typename Value, typename Next>
std::string SortKey(const Value& value, const Next& next) {
  return Format(Caption::Get("2_lobby_sort_format_8_8"), value, next);
}
