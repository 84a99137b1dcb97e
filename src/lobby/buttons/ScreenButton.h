// The base of the lobby's buttons that lead somewhere. One whose screen is not in the game hides,
// and its neighbours close up.
#pragma once

#include "engine/objects/ComponentType.h"

class ScreenButton : public Component {
 public:
  virtual bool HasScreen() const = 0;

  void started() override;

 private:
  FIELDS(ScreenButton, Component)
};
