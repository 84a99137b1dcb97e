// Says that a picture is opaque and the lowest on its panel: the one beside this, unless another is
// named. Once it covers the whole screen and has faded in, nothing that lies below the panel is
// drawn, and the pictures there may be put away.
#pragma once

#include "engine/objects/ComponentType.h"

class Widget;

class Backdrop : public Component {
 public:
  Ref<Widget> picture;

  void created() override;

 private:
  FIELDS(Backdrop, Component, picture)
};
