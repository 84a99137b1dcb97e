/*
 * Gives each child a cell by its index, filling one line before the next begins, and keeps the
 * child's z.
 */
#include "engine/widgets/Grid.h"

#include <algorithm>

REGISTER_COMPONENT(Grid);

void Grid::Arrange(const std::vector<Object*>& children) {
  const int count = static_cast<int>(children.size());
  if (count == 0) return;
  const int perLine = maxPerLine > 0 ? std::min(maxPerLine, count) : count;
  // Rounds up, so a line that is only partly filled counts: 7 children at 3 per line make 3 lines.
  const int lines = (count + perLine - 1) / perLine;
  const int columns = isVertical ? lines : perLine, rows = isVertical ? perLine : lines;
  // The pivot lies among the middles of the cells, so that a page's place follows from its number.
  const float left = -pivot.x * static_cast<float>(columns - 1);
  // Row 0 is the highest: 3 rows with a pivot of 0.5 lie at 1, 0 and -1 cell heights.
  const float top = (1 - pivot.y) * static_cast<float>(rows - 1);
  for (int i = 0; i < count; ++i) {
    const int column = isVertical ? i / perLine : i % perLine;
    const int row = isVertical ? i % perLine : i / perLine;
    Object& child = *children[static_cast<size_t>(i)];
    child.SetPosition({cellWidth * (left + static_cast<float>(column)),
                       cellHeight * (top - static_cast<float>(row)), child.Position().z});
  }
}
