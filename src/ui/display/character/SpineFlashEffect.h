// Lets a figure that was hit flash.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/values/Color.h"
#include "engine/values/VectorFields.h"

class Figure;

class SpineFlashEffect : public Component {
 public:
  void PlayFlash();
  // The flash's colour, or the figure's own ones.
  void ApplyFlashColor(bool flash);
  void ResetFlash();

  // The one on the same object unless set.
  Ref<Figure> skeletonAnimation;
  Color flashColor{0.3f, 0, 0, 1};
  // In seconds, and how often it changes in each.
  float flashDuration = 0.4f, flashRate = 6;

  void started() override;
  void frame() override;

 private:
  std::vector<Color> originalColors_;
  float flashTimer_ = 0, flashToggleTimer_ = 0;
  bool flashOn_ = false, isFlashing_ = false;

  FIELDS(SpineFlashEffect, Component, skeletonAnimation, flashColor, flashDuration, flashRate)
  OPERATIONS(SpineFlashEffect, PlayFlash, ResetFlash)
};
