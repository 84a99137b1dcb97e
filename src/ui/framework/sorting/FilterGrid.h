// Lays the entries of the sort dialog out by their groups: "RARE_1" to "RARE_6" begin a line of
// their own, under the caption "2_lobby_filter_group_RARE". Each cell brings a heading along, and
// the first of a group shows it.
#pragma once

#include <string>
#include <vector>

#include "engine/widgets/Arrangement.h"

class FilterGrid : public Arrangement {
 public:
  float cellWidth = 200, cellHeight = 200, headingHeight = 48;
  int maxPerLine = 6;
  // The path of the heading in a cell; the first label in it takes the text.
  std::string heading;

 protected:
  // The first heading's upper edge lies at the object's position, above the middle of its cell.
  void Arrange(const std::vector<Object*>& children) override;

 private:
  FIELDS(FilterGrid, Arrangement, cellWidth, cellHeight, headingHeight, maxPerLine, heading)
};
