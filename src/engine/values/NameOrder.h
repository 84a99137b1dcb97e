// The order in which lists sort their rows by name: below 0 when `a` comes first, 0 when neither
// does. Two whole numbers compare by value ("9" before "010"); everything else as text, "_" and "-"
// before digits, digits before letters, upper and lower case together.
//
// A list that mixes numbers and texts can go round in circles (2 < 10 < 1a < 2), so it is sorted by
// StableSort.h.
#pragma once

#include <string_view>

int CompareNames(std::string_view a, std::string_view b);
