// Places opponents in a group: side by side, every other one a step further back, and the closer
// together the more they are. Those who stand already glide to their new places.
#pragma once

#include <vector>

#include "engine/widgets/Grid.h"

class Ranks : public Grid {
 public:
  // From the first one's feet to the last one's, at most.
  float width = 600;
  // How much of a cell lies between neighbours.
  float closeness = 0.5f;

 protected:
  void Arrange(const std::vector<Object*>& children) override;

 private:
  FIELDS(Ranks, Grid, width, closeness)
};
