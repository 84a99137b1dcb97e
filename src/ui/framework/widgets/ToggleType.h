// The number by which a screen knows one of its toggles.
// Source: UIToggleKeyGroup.cpp
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/objects/Object.h"

class ToggleType : public Component {
 public:
  int index = 0;

  // What else is on the toggle's object; null when it has none.
  template <typename T>
  static T* GetUI(const ToggleType& type) {
    return type.GetComponent<T>();
  }

 private:
  FIELDS(ToggleType, Component, index)
};
