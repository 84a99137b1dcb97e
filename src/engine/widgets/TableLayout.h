// Stacks its children, each as large as what it shows.
#pragma once

#include "engine/widgets/Arrangement.h"

class TableLayout : public Arrangement {
 public:
  // 0 for a single row.
  int columns = 1;
  // Between neighbours.
  Vec2 gap;

 protected:
  // Each child is held to the side of its cell that the pivot tells.
  void Arrange(const std::vector<Object*>& children) override;

 private:
  FIELDS(TableLayout, Arrangement, columns, gap)
};
