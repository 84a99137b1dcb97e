/*
 * Moves an object each frame to where a camera sees its target. PositionTracker::afterFrame finds
 * the camera, asks the subclass's Locate for a place in the parent's space and adds the offset.
 * Locate may therefore use `cam` unchecked, and when it returns nothing the object stays put.
 */
#include "battle/session/hud/PositionTrackers.h"

#include "engine/widgets/Camera.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(PositionTracker);
REGISTER_COMPONENT(WidgetPositionTracker);
REGISTER_COMPONENT(WidgetPositionTrackerForRenderTexture);
REGISTER_COMPONENT(UIPositionTracker);

namespace {
Vec3 InParentOf(const Object& object, Vec3 world) {
  return object.Parent() ? object.Parent()->ToLocal(world) : world;
}
}  // namespace

// The screen is the common ground of both cameras; depth is dropped.
Vec3 Reproject(Vec3 world, const Camera& from, const Camera& to) {
  const Vec3 seen = to.ScreenToWorld(from.WorldToScreen(world));
  return {seen.x, seen.y, 0};
}

// Pixel 1440 of 1920 gives 0.25. Nothing is clamped, so a place outside the picture goes beyond
// half.
Vec2 ShareOfView(Vec3 world, const Camera& camera) {
  const Vec2 seen = camera.WorldToScreen(world), size = camera.PixelSize();
  return {seen.x / size.x - 0.5f, seen.y / size.y - 0.5f};
}

void PositionTracker::enabled() {
  if (!trackingTarget) SetEnabled(false);
}

void PositionTracker::afterFrame() {
  if (!cam) cam = Camera::Main();
  if (!cam || !trackingTarget) return;
  if (const std::optional<Vec3> place = Locate(trackingTarget->WorldPosition())) {
    GetObject().SetPosition(*place + Vec3{offset.x, offset.y, 0});
  }
}

std::optional<Vec3> WidgetPositionTracker::Locate(Vec3 target) {
  if (!uiCam) uiCam = Camera::ForLayer(GetObject().Layer());
  if (!uiCam) return std::nullopt;
  return InParentOf(GetObject(), Reproject(target, *cam, *uiCam));
}

std::optional<Vec3> WidgetPositionTrackerForRenderTexture::Locate(Vec3 target) {
  if (!targetTextrue) return std::nullopt;
  // Adding 0.5 counts from the picture's corner, and taking off the pivot counts from the widget's
  // own origin.
  const Vec2 share = ShareOfView(target, *cam) + Vec2{0.5f, 0.5f} - targetTextrue->Pivot();
  const Vec2 size = targetTextrue->Size();
  return InParentOf(GetObject(), targetTextrue->GetObject().WorldPosition()) +
         Vec3{share.x * size.x, share.y * size.y, 0};
}

// Replaces the base check, so it tests the target too. Locate relies on the canvas found here.
void UIPositionTracker::enabled() {
  if (auto* panel = canvas ? nullptr : GetObject().GetInParents<Panel>()) {
    canvas = panel->GetObject();
  }
  if (!trackingTarget || !canvas) SetEnabled(false);
}

std::optional<Vec3> UIPositionTracker::Locate(Vec3 target) {
  const Vec2 share = ShareOfView(target, *cam), size = canvas->Size();
  return Vec3{share.x * size.x, share.y * size.y, 0};
}
