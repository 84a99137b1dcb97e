// Arranges its children in cells of one size.
#pragma once

#include "engine/widgets/Arrangement.h"

class Grid : public Arrangement {
 public:
  float cellWidth = 200, cellHeight = 200;
  // Cells in a line before the next one begins; 0 for a single line.
  int maxPerLine = 0;
  // Lines go down and not to the right.
  bool isVertical = false;

 protected:
  void Arrange(const std::vector<Object*>& children) override;

 private:
  FIELDS(Grid, Arrangement, cellWidth, cellHeight, maxPerLine, isVertical)
};
