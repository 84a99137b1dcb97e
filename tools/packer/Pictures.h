// Drawings become the pictures that the client loads.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/graphics/Pixels.h"

// An SVG, one pixel for each of its units, which are those of the interface; other pictures as they
// are. Throws ContentProblem.
Pixels DrawPicture(const std::filesystem::path& file);

// A folder of pictures on one sheet. `slices.json` in it gives the margins that keep their size,
// by name: left, top, right, bottom.
struct PackedAtlas {
  std::string data;
  std::string picture;
};
PackedAtlas PackAtlas(const std::filesystem::path& folder);
