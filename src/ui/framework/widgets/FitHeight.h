// Keeps a list no higher than its rows. What is authored is the most.
#pragma once

#include "engine/objects/ComponentType.h"

class FitHeight : public Component {
 public:
  void enabled() override { Fit(); }
  void frame() override { Fit(); }

 private:
  void Fit();

  float most_ = 0;

  FIELDS(FitHeight, Component)
};
