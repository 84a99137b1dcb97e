// Tells code when its object is hidden.
#pragma once

#include <functional>

#include "engine/objects/ComponentType.h"

class ActionWhenDisable : public Component {
 public:
  using Callback = std::function<void(Object& self)>;
  // Replaces the callback given before; an empty one ends the calls.
  void Setup(Callback callback) { callback_ = std::move(callback); }

  void disabled() override;

 private:
  // Empty until Setup, so disabled() tests it first.
  Callback callback_;

  FIELDS(ActionWhenDisable, Component)
};
