// One star of a row: lit when it has been reached.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"

class Grid;
class Sprite;

class StarAnimation : public Component {
 public:
  void Setup(bool isReach, bool isNew);
  void SetActive(bool isActive);
  // Shows `max` of the stars, lights the first `starSize` and marks those from `origSize` on as
  // new.
  static void AutoInitializeList(Grid* grid, const std::vector<Ref<StarAnimation>>& stars, int max,
                                 int starSize, int origSize);

  Ref<Sprite> reach, reach_new;

  void enabled() override;

 private:
  FIELDS(StarAnimation, Component, reach, reach_new)
};
