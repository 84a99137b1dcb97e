// Fades its widget, and all that stands on it, while another screen lies over the one that it
// belongs to: of two dialogs that are about as wide, only the upper one is seen.
#pragma once

#include "engine/objects/ComponentType.h"

class FadedWhileCovered : public Component {
 public:
  void frame() override;

 private:
  FIELDS(FadedWhileCovered, Component)
};
