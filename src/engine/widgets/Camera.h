// Looks at a part of the world and draws it onto the screen. Cameras draw one after the other.
// Screen places are in pixels from the lower left corner.
#pragma once

#include "engine/graphics/Canvas.h"
#include "engine/objects/Object.h"

class Camera : public Component {
 public:
  ~Camera() override;

  // The lower is drawn first.
  int order = 0;
  // One bit for each layer that it draws.
  int layers = -1;
  // How much of the world is seen from bottom to top.
  float size = 1080;

  Vec3 ScreenToWorld(Vec2 screen) const;
  Vec2 WorldToScreen(Vec3 world) const;
  bool Sees(int layer) const { return layers >> layer & 1; }
  View GetView() const;

  // The camera that draws an object, the last one where there are several; null for none.
  static Camera* ForLayer(int layer);
  // Those that are on, in the order of drawing.
  static const std::vector<Camera*>& Sorted();

  void enabled() override;
  void disabled() override;

  FIELDS(Camera, Component, order, layers, size)
};
