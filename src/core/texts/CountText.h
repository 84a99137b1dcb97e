// A count as players read it: 12,500.
#pragma once

#include <string>

#include "engine/values/NumberFormat.h"

inline std::string CountText(WholeNumber count) { return FormatNumber(count, "N0"); }
