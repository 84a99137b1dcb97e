// The keys and other secrets of one's own builds. They are made when first needed and stand in a
// file that is never committed; `wanted` in the content says which there are.
#pragma once

#include <filesystem>

#include "engine/values/Json.h"

// Adds to `file` what is missing, and answers all of it. `wanted` names for each setting its
// value, or the letters it is made of and how many.
Json SupplySettings(const std::filesystem::path& wanted, const std::filesystem::path& file);
