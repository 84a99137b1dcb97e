// Shows the picture whose name ends in "_" and the player's language. Without one the picture stays
// as it is.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class Localizer_Widget2D : public Component {
 public:
  // Once more, after the names below have changed.
  void LoadLocalizer2D();
  // The same for a target with a sprite; `assetName` is then "atlas/sprite". False, and nothing to
  // be seen, when there is no such sprite.
  bool ProcessSprite();

  // The object that carries the picture.
  Ref<Object> target;
  // The package, where the program does not bring the picture along.
  std::string bundleName;
  std::string assetName;

  void created() override { LoadLocalizer2D(); }

 private:
  FIELDS(Localizer_Widget2D, Component, target, bundleName, assetName)
};
