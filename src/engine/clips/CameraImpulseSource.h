// Jolts a camera, which comes to rest by itself: the reaction to a blow. The jolt lies on top of
// whatever else moves the camera.
#pragma once

#include "engine/objects/ComponentType.h"

class Camera;

class CameraImpulseSource : public Component {
 public:
  void GenerateImpulse() { GenerateImpulseWithForce(1); }
  void GenerateImpulseWithForce(float force);

  // Where none is named: the nearest one in the tree that sees this object, or else any that does.
  Ref<Camera> camera;
  // How far at most, in the units of the camera's parent, and for how many seconds.
  float amplitude = 24, duration = 0.3f;

 private:
  Camera* FindCamera() const;

  FIELDS(CameraImpulseSource, Component, camera, amplitude, duration)
  OPERATIONS(CameraImpulseSource, GenerateImpulse, GenerateImpulseWithForce)
};
