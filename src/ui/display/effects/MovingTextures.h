// What moves the texture of a renderer's material.
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

class MeshRenderer;

// Rolls it without end, on the renderer of its own object.
class FXRollingUV : public Component {
 public:
  int materialIndex = 0;
  // Whole textures a second.
  Vec2 uvAnimationRate{1, 0};
  // Holds the renderer at that sorting order.
  bool OverwriteOrderLayer = false;
  int OrderLayer = 0;

  void afterFrame() override;

 private:
  Vec2 uvOffset_;

  FIELDS(FXRollingUV, Component, materialIndex, uvAnimationRate, OverwriteOrderLayer, OrderLayer)
};

// Plays a sheet of pictures, row by row from the upper left. It begins with the second one.
class AnimatedUV : public Component {
 public:
  // Otherwise the object is destroyed after the last picture.
  bool isLoop = true;
  // Columns and rows.
  int width = 0, height = 0;
  // Seconds for each picture.
  float playSpeed = 0.1f;
  Ref<MeshRenderer> renderer;

  void frame() override;

 private:
  // So that the first frame advances.
  float life_ = 990;
  int count_ = 0;

  FIELDS(AnimatedUV, Component, isLoop, width, height, playSpeed, renderer)
};
