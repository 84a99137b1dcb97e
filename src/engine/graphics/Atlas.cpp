/*
 * Loads a picture with its table of sprites and keeps the sprites that can be drawn. Without a
 * picture there is no atlas, while problems in the table are logged and the rest is used.
 */
#include "engine/graphics/Atlas.h"

#include <algorithm>
#include <utility>

#include "engine/Log.h"
#include "engine/graphics/Texture.h"

namespace {
bool LiesOn(const AtlasSprite& sprite, const Texture& texture) {
  auto [left, top, width, height] = sprite.area;
  // Subtracting from the picture's size, once left and top are known not to be negative, avoids
  // the overflow that left + width could have.
  return left >= 0 && top >= 0 && width > 0 && height > 0 && width <= texture.Width() - left &&
         height <= texture.Height() - top;
}

// Margins that meet would turn the middle inside out.
void FitBorder(AtlasSprite& sprite) {
  for (int side : {0, 1}) {
    int& low = sprite.border[side];
    int& high = sprite.border[side + 2];
    int whole = side == 0 ? sprite.Width() : sprite.Height();
    // The low margin goes first and the high one gets what remains: 70 and 50 on a width of 100
    // become 70 and 30.
    low = std::clamp(low, 0, whole);
    high = std::clamp(high, 0, whole - low);
  }
}
}  // namespace

const AtlasSprite* Atlas::Find(std::string_view name) const {
  auto found = sprites.find(name);
  return found == sprites.end() ? nullptr : &found->second;
}

std::shared_ptr<Atlas> Atlas::FromAsset(AssetBytes bytes) {
  auto atlas = std::make_shared<Atlas>();
  atlas->texture = Texture::FromFile(std::move(bytes.file), bytes.path);
  if (!atlas->texture) return nullptr;
  std::string problems;
  if (!ReadJson(std::move(bytes.data), *atlas, &problems)) {
    LogWarning("Atlas " + bytes.path + ": " + problems);
  }
  for (auto entry = atlas->sprites.begin(); entry != atlas->sprites.end();) {
    if (LiesOn(entry->second, *atlas->texture)) {
      FitBorder(entry->second);
      ++entry;
    } else {
      LogWarning("Atlas " + bytes.path + ": " + entry->first + " does not lie on the picture");
      entry = atlas->sprites.erase(entry);
    }
  }
  return atlas;
}
