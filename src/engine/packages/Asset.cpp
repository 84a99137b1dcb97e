#include "engine/packages/Asset.h"

#include <array>

std::string_view NameOf(AssetKind kind) {
  constexpr std::array<std::string_view, 8> kNames = {"template", "atlas",  "picture", "text",
                                                      "sound",    "figure", "effect",  "manifest"};
  return kNames[static_cast<size_t>(kind)];
}

std::shared_ptr<TextAsset> TextAsset::FromAsset(AssetBytes bytes) {
  return std::make_shared<TextAsset>(TextAsset{std::move(bytes.data)});
}
