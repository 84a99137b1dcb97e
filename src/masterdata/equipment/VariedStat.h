#pragma once

#include <string_view>

// A stat that differs from piece to piece: `value` moved by `steps` out of `grades`. How far all of
// them move it is configured for each stat under the key and the stat's name. Whole stats move to
// the next whole number away from 0.
double VariedStat(std::string_view configKey, std::string_view ability, double value, int steps,
                  int grades, bool isInt);
