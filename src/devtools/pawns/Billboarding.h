// Turns a flat figure towards the camera, and says whether it is then seen from behind.
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/values/Vector.h"

class Camera;
class Figure;

class Billboarding : public Component {
 public:
  void Calc();
  void frame() override { Calc(); }

  // It stays upright.
  bool IsXZLocked = true;
  // Front or back follow from the angle between the camera and the figure's parent.
  bool IsNeedDot = true;
  bool IsBack = false;
  Ref<Figure> Spine;

 private:
  void FaceCamera();

  Ref<Camera> mainCamera;

  FIELDS(Billboarding, Component, IsXZLocked, IsNeedDot, IsBack, Spine)
};

// Where an object's z points in the world, at length 1.
Vec3 ForwardOf(const Object& object);
