/*
 * Makes the status whole numbers, then view values, then battle power.
 */
#include "masterdata/skills/Strength.h"

using namespace AbilityStatus;

int StrengthOf(const ForDouble& status) { return GetBP_Int(ParseForView(ParseToInt(status))); }
