// Places opponents in a group: side by side, every other one a step further back, and the closer
// together the more they are. Those who stand already glide to their new places.
#pragma once

#include <vector>

#include "engine/widgets/Grid.h"

class Ranks : public Grid {
 public:
  // The opponents close up while the player gives orders beside them.
  void SetCrowded(bool isCrowded);

  // The whole group's width from its first feet to its last, usually and closed up.
  float width = 800, crowdedWidth = 600;
  // The distance between neighbours, as a share of a cell.
  float closeness = 0.5f;

 protected:
  void Arrange(const std::vector<Object*>& children) override;

 private:
  bool isCrowded_ = false;

  FIELDS(Ranks, Grid, width, crowdedWidth, closeness)
};
