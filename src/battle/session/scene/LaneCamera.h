// What follows the fight along the lane: the camera, and the place behind it.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/values/OrderedMap.h"

// Keeps its object at the x of the fighters' middle.
class AutoCamera : public Component {
 public:
  // Seconds in which it makes up for most of a lead; with 0 it is there at once.
  float lag = 0;

  void frame() override;

 private:
  FIELDS(AutoCamera, Component, lag)
};

// Lets a place that is hardly wider than the screen go on as far as the lane does: each of its
// layers gets its mirror image on either side, and the far ones go along with the camera.
class LaneBackdrop : public Component {
 public:
  // The place's children are its layers.
  void Spread(Object& place);

  Ref<Object> camera;
  // How much of the camera's way a layer goes along, by its name; others lie still.
  OrderedMap<std::string, float> following;

  void afterFrame() override;

 private:
  std::vector<Ref<Object>> layers_;

  FIELDS(LaneBackdrop, Component, camera, following)
};
