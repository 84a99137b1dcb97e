// Shows a picture of its own for each language. Without one for the player's, the picture stays as
// it is.
#pragma once

#include <memory>
#include <string>

#include "engine/graphics/Texture.h"
#include "engine/objects/ComponentType.h"
#include "engine/packages/AssetField.h"
#include "engine/values/OrderedMap.h"

class Localizer_Image : public Component {
 public:
  // The object that carries the picture.
  Ref<Object> target;
  // By language tag.
  OrderedMap<std::string, std::shared_ptr<Texture>> images;

  void created() override;

 private:
  FIELDS(Localizer_Image, Component, target, images)
};
