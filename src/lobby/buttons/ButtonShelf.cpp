/*
 * Decides whether a heading has anything to offer by asking the buttons below it.
 */
#include "lobby/buttons/ButtonShelf.h"

#include <algorithm>

#include "engine/objects/Object.h"

REGISTER_COMPONENT(ButtonShelf);

bool ButtonShelf::HasScreen() const {
  const auto buttons = GetObject().GetAllInChildren<ScreenButton>(true);
  return std::any_of(buttons.begin(), buttons.end(), [this](const ScreenButton* button) {
    // The shelf is a ScreenButton too, and asking itself would call this method without end.
    return button != this && button->HasScreen();
  });
}
