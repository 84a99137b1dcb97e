// For a panel that is a screen of the stack in one layout and a mere part in another.
#pragma once

#include "engine/objects/Object.h"
#include "ui/framework/screens/UIViewFlow.h"

inline void CloseOrHide(Component& panel) {
  auto* screen = panel.GetComponent<UIViewFlow>();
  screen && screen->IsActive() ? screen->Close() : panel.SetActive(false);
}
