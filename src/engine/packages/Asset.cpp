#include "engine/packages/Asset.h"

std::string_view NameOf(AssetKind kind) {
  constexpr std::string_view kNames[] = {"template", "atlas",  "picture", "text",
                                         "sound",    "figure", "effect",  "clip",
                                         "timeline", "video",  "mesh",    "manifest"};
  return kNames[static_cast<size_t>(kind)];
}

std::shared_ptr<TextAsset> TextAsset::FromAsset(AssetBytes bytes) {
  return std::make_shared<TextAsset>(TextAsset{std::move(bytes.data)});
}
