// Shows a packed figure at several moments of its animations on one picture, for whoever changes
// them.
#pragma once

#include <string>
#include <vector>

#include "engine/graphics/Pixels.h"
#include "figures/FigurePacker.h"

struct FigureSheetOptions {
  // All of the figure's own when empty.
  std::vector<std::string> animations;
  std::string skin;
  int moments = 8;
  // Pixels for each unit of the figure.
  float scale = 0.3f;
};

// One row for each animation.
Pixels DrawFigureSheet(const PackedFigure& figure, const FigureSheetOptions& options);
