// What players leave here as it came, such as a profile or a sign, is told to others, whose game
// could not read a reply with a value of another kind in it. So it is held against an example:
//
//   guild.Set("flag", Like(Json::Object({{"iconID", 0}}), wanted["flag"]));
#pragma once

#include "engine/values/Json.h"

// The value, when it is made as the example is; refuses it otherwise. An example's list stands for
// any number of such entries, its member "*" for all that it does not name, and null for anything.
// What is missing or null always fits.
const Json& Like(const Json& example, const Json& value);
