// For widgets that a screen's template may leave out. Every other widget is used with `->`, so that
// a forgotten binding is noticed.
#pragma once

#include <string>

#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"

inline void SetText(const Ref<Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}

// An object, or any component's.
template <typename T>
void SetShown(const Ref<T>& widget, bool isShown) {
  if (widget) widget->SetActive(isShown);
}
