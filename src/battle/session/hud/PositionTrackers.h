// What keeps a piece of the interface over something that moves on the battlefield. Each needs its
// target before it is shown, and switches itself off without one.
#pragma once

#include <optional>

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

class Camera;
class Widget;

// Where `to` sees what `from` sees at that place.
Vec3 Reproject(Vec3 world, const Camera& from, const Camera& to);
// How far across the camera's picture it is seen, from -0.5 to 0.5.
Vec2 ShareOfView(Vec3 world, const Camera& camera);

class PositionTracker : public Component {
 public:
  Ref<Object> trackingTarget;
  // The one that sees the target; the main one unless set.
  Ref<Camera> cam;
  Vec2 offset;

  void enabled() override;
  void afterFrame() override;

 protected:
  // In the parent's space; nothing while it cannot be told.
  virtual std::optional<Vec3> Locate(Vec3 target) { return std::nullopt; }

 private:
  FIELDS(PositionTracker, Component, trackingTarget, cam, offset)
};

class WidgetPositionTracker : public PositionTracker {
 public:
  // The one that draws this object unless set.
  Ref<Camera> uiCam;

 private:
  std::optional<Vec3> Locate(Vec3 target) override;

  FIELDS(WidgetPositionTracker, PositionTracker, uiCam)
};

// For a target that is seen in a camera's texture, which a widget shows.
class WidgetPositionTrackerForRenderTexture : public PositionTracker {
 public:
  Ref<Widget> targetTextrue;

 private:
  std::optional<Vec3> Locate(Vec3 target) override;

  FIELDS(WidgetPositionTrackerForRenderTexture, PositionTracker, targetTextrue)
};

// Lays the camera's picture over a canvas, in whose middle the parent stands.
class UIPositionTracker : public PositionTracker {
 public:
  // The object of the nearest panel upwards unless set.
  Ref<Object> canvas;

  void enabled() override;

 private:
  std::optional<Vec3> Locate(Vec3 target) override;

  FIELDS(UIPositionTracker, PositionTracker, canvas)
};
