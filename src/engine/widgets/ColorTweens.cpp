/*
 * Reads and writes the alpha or colour that the tweens change, looking up the component at each
 * call.
 */
#include "engine/widgets/ColorTweens.h"

#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(TweenAlpha);
REGISTER_COMPONENT(TweenColor);

float TweenAlpha::Value() const {
  // A panel goes before a widget on the same object. SetValue has to choose in the same order, or
  // the tween would read one and write the other.
  if (const Panel* panel = GetComponent<Panel>()) return panel->alpha;
  const Widget* widget = GetComponent<Widget>();
  return widget ? widget->Alpha() : 1;
}

void TweenAlpha::SetValue(const float& alpha) {
  if (Panel* panel = GetComponent<Panel>()) {
    panel->alpha = alpha;
  } else if (Widget* widget = GetComponent<Widget>()) {
    widget->SetAlpha(alpha);
  }
}

Color TweenColor::Value() const {
  const Widget* widget = GetComponent<Widget>();
  return widget ? widget->Color() : Color();
}

void TweenColor::SetValue(const Color& color) {
  if (Widget* widget = GetComponent<Widget>()) widget->SetColor(color);
}
