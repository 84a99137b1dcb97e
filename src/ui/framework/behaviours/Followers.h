// What goes where something else is.
#pragma once

#include "engine/objects/ComponentType.h"

class Camera;

class UIFollower : public Component {
 public:
  Ref<Object> target;

  void afterFrame() override;

 private:
  FIELDS(UIFollower, Component, target)
};

// Lies on the ground below something, and shrinks to nothing as that rises to a height of 10.
class FollowingShadow : public Component {
 public:
  Ref<Object> Following;

  void frame() override;

 private:
  FIELDS(FollowingShadow, Component, Following)
};

// Leaves a short effect wherever the screen is touched. The first one stays through all scenes;
// later ones destroy themselves.
class ScreenTapFX : public Component {
 public:
  Ref<Object> effectGo;
  Ref<::Camera> Camera;
  // The tree that it belongs to.
  Ref<Object> Root;

  void started() override;
  void frame() override;

 private:
  static inline Ref<ScreenTapFX> ins_;

  FIELDS(ScreenTapFX, Component, effectGo, Camera, Root)
};
