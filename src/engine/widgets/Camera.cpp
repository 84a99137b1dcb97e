#include "engine/widgets/Camera.h"

#include <algorithm>

#include "engine/values/StableSort.h"
#include "engine/widgets/Painter.h"

REGISTER_COMPONENT(Camera);

namespace {
std::vector<Camera*>& Shown() {
  static auto& cameras = *new std::vector<Camera*>();
  return cameras;
}
}  // namespace

Camera::~Camera() { std::erase(Shown(), this); }
void Camera::enabled() { Shown().push_back(this); }
void Camera::disabled() { std::erase(Shown(), this); }

const std::vector<Camera*>& Camera::Sorted() {
  StableSort(Shown(), [](const Camera* a, const Camera* b) { return a->order < b->order; });
  return Shown();
}

Camera* Camera::ForLayer(int layer) {
  const std::vector<Camera*>& cameras = Sorted();
  auto found = std::find_if(cameras.rbegin(), cameras.rend(),
                            [layer](const Camera* camera) { return camera->Sees(layer); });
  return found == cameras.rend() ? nullptr : *found;
}

View Camera::GetView() const {
  Vec2 screen = Painter::ScreenSize();
  return {GetObject().World(), {screen.y > 0 ? size * screen.x / screen.y : 0, size}};
}

Vec3 Camera::ScreenToWorld(Vec2 screen) const {
  Vec2 pixels = Painter::ScreenSize();
  float unit = size / std::max(1.f, pixels.y);
  return GetObject().ToWorld({(screen.x - pixels.x / 2) * unit, (screen.y - pixels.y / 2) * unit});
}

Vec2 Camera::WorldToScreen(Vec3 world) const {
  Vec2 pixels = Painter::ScreenSize();
  Vec2 seen = GetObject().ToLocal(world).XY();
  return size > 0 ? pixels * 0.5f + seen * (pixels.y / size) : Vec2{};
}
