// Turns its object slowly about its vertical axis.
#pragma once

#include "engine/objects/ComponentType.h"

class CameraRotateAround : public Component {
 public:
  // Degrees for each fixed step.
  float RotSpeed = 0.5f;

  void fixedStep() override;

 private:
  FIELDS(CameraRotateAround, Component, RotSpeed)
};
