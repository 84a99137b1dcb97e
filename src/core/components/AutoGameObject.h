// Lets a screen's controls show, hide and remove an object.
#pragma once

#include "engine/objects/ComponentType.h"

class AutoGameObject : public Component {
 public:
  void DestorySelf();
  void ActiveSelf();
  void DisactiveSelf();

 private:
  FIELDS(AutoGameObject, Component)
  OPERATIONS(AutoGameObject, DestorySelf, ActiveSelf, DisactiveSelf)
};
