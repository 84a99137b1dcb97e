// Lets the panel on its object show only through a picture, which is stretched over what the panel
// covers: as much as the picture is opaque. Panels, figures and particles below it are not masked.
#pragma once

#include <memory>

#include "engine/graphics/Texture.h"
#include "engine/objects/ComponentType.h"
#include "engine/packages/AssetField.h"

class PanelMask : public Component {
 public:
  std::shared_ptr<Texture> clipMask;

 private:
  FIELDS(PanelMask, Component, clipMask)
};

// The same for objects that make no sense without their panel: such an object hides.
class TextureClipAdder : public PanelMask {
 public:
  void started() override;

 private:
  FIELDS(TextureClipAdder, PanelMask)
};
