// Gives another widget a colour for as long as this object is shown: the words of a tab turn to ink
// while its paper lies under them.
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

class Widget;

class TintWhileShown : public Component {
 public:
  Ref<Widget> widget;
  Color color;

  void enabled() override;
  void disabled() override;

 private:
  Color before_;

  FIELDS(TintWhileShown, Component, widget, color)
};
