// Keeps its object around all that is shown below another one: the plate under a row of buttons of
// which some may be hidden.
#pragma once

#include "engine/objects/Object.h"
#include "engine/values/VectorFields.h"

class FitAround : public Component {
 public:
  Ref<Object> content;
  // On each side.
  Vec2 padding;

  void afterFrame() override;

 private:
  FIELDS(FitAround, Component, content, padding)
};
