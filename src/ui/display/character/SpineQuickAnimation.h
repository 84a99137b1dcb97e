// Starts a figure in a skin and with one animation or several side by side, as its layout says.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Figure;

class SpineQuickAnimation : public Component {
 public:
  // The one on the same object unless set.
  Ref<Figure> target;
  std::string skinName;
  std::vector<std::string> animationName;

  void started() override;

  FIELDS(SpineQuickAnimation, Component, target, skinName, animationName)
};
