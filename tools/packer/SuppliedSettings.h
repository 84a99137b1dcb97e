// The keys and other secrets of one's own builds. They are made when first needed and stand in a
// file that is never committed; `wanted` in the content says which there are.
#pragma once

#include <filesystem>

#include "engine/values/Json.h"

// Adds to `file` what is missing, and answers all of it. `wanted` gives for each setting its
// usual value, or the letters it is drawn from and how many.
Json SupplySettings(const std::filesystem::path& wanted, const std::filesystem::path& file);
