#include "engine/clips/CameraImpulseSource.h"

#include <cmath>

#include "engine/loop/Time.h"
#include "engine/widgets/Camera.h"

REGISTER_COMPONENT(CameraImpulseSource);

namespace {
// Sits on the camera. Where others have put it anew in this frame, that is its place of rest.
class CameraJolt : public Component {
 public:
  void Begin(float amplitude, float duration) {
    amplitude_ = amplitude;
    duration_ = duration;
    time_ = 0;
    SetEnabled(true);
  }
  void frame() override { TakeBack(); }
  void afterFrame() override {
    time_ += Time::Delta();
    if (time_ >= duration_) return SetEnabled(false);
    // Two swings that do not keep step, so that it does not move along a line.
    const Vec3 swing{std::sin(time_ * 71), std::cos(time_ * 89)};
    rest_ = GetObject().Position();
    jolted_ = rest_ + swing * (amplitude_ * (1 - time_ / duration_));
    GetObject().SetPosition(jolted_);
  }
  void disabled() override {
    TakeBack();
    time_ = duration_;
  }

 private:
  void TakeBack() {
    if (GetObject().Position() == jolted_) GetObject().SetPosition(rest_);
    jolted_ = rest_;
  }

  float amplitude_ = 0, duration_ = 0, time_ = 0;
  Vec3 rest_, jolted_;

  FIELDS(CameraJolt, Component)
};
}  // namespace

void CameraImpulseSource::GenerateImpulseWithForce(float force) {
  if (Camera* found = FindCamera()) {
    found->GetObject().GetOrAdd<CameraJolt>().Begin(amplitude * force, duration);
  }
}

Camera* CameraImpulseSource::FindCamera() const {
  if (camera) return camera.Get();
  const int layer = GetObject().Layer();
  for (const Object* above = &GetObject(); above; above = above->Parent()) {
    for (Camera* near : above->GetAllInChildren<Camera>()) {
      if (near->IsActiveAndEnabled() && near->Sees(layer)) return near;
    }
  }
  return Camera::ForLayer(layer);
}
