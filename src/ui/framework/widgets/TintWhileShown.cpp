/*
 * Remembers the widget's colour on enabling and puts it back on disabling, over whatever colour it
 * got in between.
 */
#include "ui/framework/widgets/TintWhileShown.h"

#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(TintWhileShown);

void TintWhileShown::enabled() {
  before_ = widget->Color();
  widget->SetColor(color);
}

void TintWhileShown::disabled() {
  if (widget) widget->SetColor(before_);
}
