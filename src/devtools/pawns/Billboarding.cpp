/*
 * Calc turns the object to the camera's yaw, then compares the camera's direction with that of the
 * parent to set IsBack and mirror the figure. The parent carries the real heading, since the
 * object's own rotation is overwritten here.
 */
#include "devtools/pawns/Billboarding.h"

#include <cmath>

#include "engine/figures/Figure.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Camera.h"

REGISTER_COMPONENT(Billboarding);

namespace {
// Cameras and pawns hang on what turns about the upright axis only.
float YawOf(const Object* object) {
  return object ? object->Rotation().y + YawOf(object->Parent()) : 0;
}

float DotOf(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
}  // namespace

Vec3 ForwardOf(const Object& object) {
  const Vec3 way = object.ToWorld({0, 0, 1}) - object.WorldPosition();
  return way * (1 / std::sqrt(DotOf(way, way)));
}

void Billboarding::Calc() {
  if (mainCamera) {
    FaceCamera();
  } else {
    // The call that finds the camera does not turn the object yet; the next one does.
    mainCamera = Camera::Main();
  }
  const Object* parent = GetObject().Parent();
  if (!IsNeedDot || !Spine || !mainCamera || !parent) return;
  const float dot = DotOf(mainCamera->Forward(), ForwardOf(*parent));
  // At 0.5 the figure is seen from behind; at 0, side on, it counts as front and is mirrored.
  IsBack = dot > 0.2f && dot < 1;
  GetObject().SetScale({IsBack ? 1.f : -1.f, 1, 1});
}

void Billboarding::FaceCamera() {
  const Object& camera = mainCamera->GetObject();
  Vec3 turn = IsXZLocked ? Vec3{} : camera.Rotation();
  // The parent's yaw is added again in the world: camera 30 and parent 90 give -60, which ends at
  // 30.
  turn.y = YawOf(&camera) - YawOf(GetObject().Parent());
  GetObject().SetRotation(turn);
}
