// Something laid over an icon: a sprite, or an asset of a package.
#pragma once

#include <string>

#include "engine/values/Fields.h"
#include "engine/values/VectorFields.h"

struct IconDecorator {
  // The item whose icon serves when no atlas and sprite are named.
  int itemID = -1;
  std::string atlasName, iconName;
  int widgetDepth = 0;
  // Off: the depth counts from that of the icon.
  bool isAbsoluteDepth = false;
  std::string prefabBundle, prefabAsset;
  // Counts from the caller's order.
  int renderOrder = 0;
  // Each applies only when it is not zero.
  Vec3 localPosition, localScale;
  float rotate_z = 0;

  FIELDS(IconDecorator, void, itemID, atlasName, iconName, widgetDepth, isAbsoluteDepth,
         prefabBundle, prefabAsset, renderOrder, localPosition, localScale, rotate_z)
};
