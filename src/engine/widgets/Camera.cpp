/*
 * Keeps a shared list of the cameras that are on, finds the one for a layer or a tag, and converts
 * between screen pixels and world points. GetView turns the fields into the size of what is seen
 * at a reference distance, and ScreenToWorld and WorldToScreen both scale from that size, so the
 * three have to change together. The list is sorted at each lookup, so a changed order counts from
 * the next call.
 */
#include "engine/widgets/Camera.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/graphics/RenderTexture.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Painter.h"

REGISTER_COMPONENT(Camera);

namespace {
std::vector<Camera*>& Shown() {
  // The list is never freed, so a camera destroyed while the program exits can still take itself
  // out of it.
  static auto& cameras = *new std::vector<Camera*>();
  return cameras;
}
}  // namespace

Camera::~Camera() { std::erase(Shown(), this); }
void Camera::JoinLists() { Shown().push_back(this); }
void Camera::LeaveLists() { std::erase(Shown(), this); }

const std::vector<Camera*>& Camera::Sorted() {
  StableSort(Shown(), [](const Camera* a, const Camera* b) { return a->order < b->order; });
  return Shown();
}

Camera* Camera::ForLayer(int layer) {
  const std::vector<Camera*>& cameras = Sorted();
  // The search runs from the back, because the camera drawn last lies on top.
  auto found = std::find_if(cameras.rbegin(), cameras.rend(), [layer](const Camera* camera) {
    return !camera->targetTexture && camera->Sees(layer);
  });
  return found == cameras.rend() ? nullptr : *found;
}

Camera* Camera::Main() {
  for (Camera* camera : Sorted()) {
    if (camera->GetObject().Tag() == kMainTag) return camera;
  }
  return nullptr;
}

Vec2 Camera::PixelSize() const {
  return targetTexture ? targetTexture->Size() : Painter::ScreenSize();
}

Vec3 Camera::Forward() const {
  const Vec3 ahead = GetObject().World().z;
  // An object scaled to nothing has no z direction, and dividing by its length would fail.
  return ahead.Length() > 0 ? ahead * (1 / ahead.Length()) : Vec3{0, 0, 1};
}

View Camera::GetView() const {
  const Vec2 pixels = PixelSize();
  // Half the angle in radians, so 90 degrees gives pi/4 and a height of 2 at distance 1. The cap
  // keeps the tangent from running off at 180 degrees.
  const float half = std::min(fieldOfView, 179.f) * std::numbers::pi_v<float> / 360;
  const float height = fieldOfView > 0 ? 2 * std::tan(half) : size;
  const float byPixels = pixels.y > 0 ? height * pixels.x / pixels.y : 0;
  return {.place = GetObject().World(),
          .size{aspect > 0 ? height * aspect : byPixels, height},
          .distance = fieldOfView > 0 ? 1.f : 0.f,
          .nearest = nearest,
          .farthest = farthest};
}

Vec3 Camera::ScreenToWorld(Vec2 screen, float distance) const {
  const View view = GetView();
  const Vec2 pixels = PixelSize();
  // With a field of view the visible size grows in step with the distance: a height of 2 at
  // distance 1 is 10 at distance 5.
  const float scale = view.IsFlat() ? 1 : distance / view.distance;
  const float unitY = view.size.y * scale / std::max(1.f, pixels.y);
  const float unitX = aspect > 0 ? view.size.x * scale / std::max(1.f, pixels.x) : unitY;
  return GetObject().ToWorld(
      {(screen.x - pixels.x / 2) * unitX, (screen.y - pixels.y / 2) * unitY, distance});
}

Vec2 Camera::WorldToScreen(Vec3 world) const {
  const View view = GetView();
  if (view.size.x <= 0 || view.size.y <= 0) return {};
  const Vec2 pixels = PixelSize();
  const Vec3 seen = GetObject().ToLocal(world);
  // A point beside or behind the camera counts as lying at the nearest distance, which avoids a
  // division by zero.
  const float scale = view.IsFlat() ? 1 : view.distance / std::max(seen.z, nearest);
  const float perY = pixels.y / view.size.y * scale;
  const float perX = aspect > 0 ? pixels.x / view.size.x * scale : perY;
  return pixels * 0.5f + Vec2{seen.x * perX, seen.y * perY};
}
