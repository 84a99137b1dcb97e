/*
 * Deactivates a button at its start when HasScreen() denies a screen.
 */
#include "lobby/buttons/ScreenButton.h"

void ScreenButton::started() {
  if (!HasScreen()) SetActive(false);
}
