// Looks at a part of the world and draws it onto the screen or into a texture. Cameras draw one
// after the other. One is flat, or has a field of view and looks along its object's z, with x to
// its right. Screen places are in pixels from the lower left corner of what it draws on.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/graphics/Scenery.h"
#include "engine/objects/Object.h"
#include "engine/values/VectorFields.h"

class Camera : public Component {
 public:
  ~Camera() override;

  // The lower is drawn first.
  int order = 0;
  // One bit for each layer that it draws.
  int layers = -1;
  // How much of the world a flat camera sees from bottom to top.
  float size = 1080;
  // Degrees from bottom to top; 0 is a flat camera.
  float fieldOfView = 0;
  float nearest = 0.3f, farthest = 10000;
  // Width by height of what it sees; 0 follows what it draws on.
  float aspect = 0;
  // Drawn into instead of the screen. The first camera of a texture fills it with its background.
  std::shared_ptr<RenderTexture> targetTexture;
  Color background{0, 0, 0, 0};

  Vec2 PixelSize() const;
  Vec3 Forward() const;
  // The point that far in front of the camera.
  Vec3 ScreenToWorld(Vec2 screen, float distance = 0) const;
  Vec2 WorldToScreen(Vec3 world) const;
  bool Sees(int layer) const { return layers >> layer & 1; }
  View GetView() const;

  // The first one that is on and whose object has this tag; null for none.
  static constexpr std::string_view kMainTag = "MainCamera";
  static Camera* Main();
  // The camera that draws an object on the screen, the last one of several; null for none.
  static Camera* ForLayer(int layer);
  // Those that are on, in the order of drawing.
  static const std::vector<Camera*>& Sorted();

 private:
  void JoinLists() final;
  void LeaveLists() final;

  FIELDS(Camera, Component, order, layers, size, fieldOfView, nearest, farthest, aspect, background)
};
