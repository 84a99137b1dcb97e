// Many small pictures on one, each with a name. As JSON beside the picture:
//
//   { "sprites": { "panel": { "area": [2, 2, 128, 128], "border": [48, 48, 48, 48] } } }
//
// `area` is left, top, width, height in pixels; `border` the margins (left, top, right, bottom)
// that keep their size when the sprite is stretched. Sprites need two free pixels between them.
#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/packages/Asset.h"
#include "engine/values/Fields.h"

class Texture;

struct AtlasSprite {
  std::array<int, 4> area{};
  std::array<int, 4> border{};

  int Width() const { return area[2]; }
  int Height() const { return area[3]; }
  bool HasBorder() const { return border != std::array<int, 4>{}; }

  FIELDS(AtlasSprite, void, area, border)
};

class Atlas {
 public:
  std::shared_ptr<Texture> texture;
  std::map<std::string, AtlasSprite, std::less<>> sprites;

  // Null where there is none of that name.
  const AtlasSprite* Find(std::string_view name) const;

  static constexpr AssetKind kAssetKind = AssetKind::Atlas;
  static std::shared_ptr<Atlas> FromAsset(AssetBytes bytes);

  FIELDS(Atlas, void, sprites)
};
