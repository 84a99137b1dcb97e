// What a player has typed is shown as it was typed, without reading marks in it.
#pragma once

#include <string>

#include "engine/widgets/Optional.h"

// The label may be missing.
inline void ShowTyped(const Ref<Label>& label, const std::string& text) {
  if (label) label->SetPlain(true);
  SetText(label, text);
}
