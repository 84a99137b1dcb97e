// Several buttons under one heading. It hides when none of them leads anywhere.
#pragma once

#include "lobby/buttons/ScreenButton.h"

class ButtonShelf : public ScreenButton {
 public:
  bool HasScreen() const override;

 private:
  FIELDS(ButtonShelf, ScreenButton)
};
