// Places opponents in a group: side by side, every other one a step further back, and the closer
// together the more they are. Those who stand already glide to their new places.
#pragma once

#include <vector>

#include "engine/widgets/Grid.h"

class Ranks : public Grid {
 public:
  // They close up while something else needs the room.
  void SetCrowded(bool isCrowded);

  // From the first one's feet to the last one's, at most.
  float width = 800, crowdedWidth = 600;
  // How much of a cell lies between neighbours.
  float closeness = 0.5f;

 protected:
  void Arrange(const std::vector<Object*>& children) override;

 private:
  bool isCrowded_ = false;

  FIELDS(Ranks, Grid, width, crowdedWidth, closeness)
};
