// The keys and addresses that a build is given and that the source does not hold. Programs read
// them once, before anything else.
#pragma once

#include <string>

// From a JSON file with the texts "cryptKey" (32 digits), "cryptIV" (16 digits), "pathKey",
// "dataKey" and "configFolder", the address of the remote configuration. Throws std::runtime_error
// that says what is missing or wrong.
void LoadBuildSettings(const std::string& path);
