// Shows an object, or hides it again. Hidden itself while it has none.
#pragma once

#include "engine/objects/ComponentType.h"

class Tweener;

class OpenGameObjectButton : public Component {
 public:
  void SwitchStatus();
  bool IsVisible() const;

  Ref<Object> target;
  // Played whenever the target is shown; the target's own where none is given.
  Ref<Tweener> tweener;

  void enabled() override;

 private:
  FIELDS(OpenGameObjectButton, Component, target, tweener)
  OPERATIONS(OpenGameObjectButton, SwitchStatus)
};
