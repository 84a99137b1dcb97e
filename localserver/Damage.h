// A reply as a faulty server would send it: one member, somewhere in it, is missing or holds
// something else. The same seed does the same damage.
#pragma once

#include <cstdint>

#include "engine/values/Json.h"

Json Damage(Json reply, uint64_t seed);
