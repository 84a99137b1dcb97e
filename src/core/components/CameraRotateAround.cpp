/*
 * Adds RotSpeed to the y angle in each fixed step; at 0.5, a full turn takes 720 steps.
 */
#include "core/components/CameraRotateAround.h"

#include "engine/objects/Object.h"

REGISTER_COMPONENT(CameraRotateAround);

void CameraRotateAround::fixedStep() {
  GetObject().SetRotation(GetObject().Rotation() + Vec3{0, RotSpeed, 0});
}
