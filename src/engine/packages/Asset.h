// Assets by kind and name, as content packages hold them.
#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>

enum class AssetKind {
  Template,
  Atlas,
  Picture,
  Text,
  Sound,
  Figure,
  Effect,
  Clip,
  Timeline,
  Video,
  Mesh,
  Manifest
};

// The word for a kind: "template", "atlas" ... Packages keep each kind in a folder of that name.
std::string_view NameOf(AssetKind kind);

struct AssetBytes {
  std::string path;     // "package/name", for messages
  std::string data;     // the text, the sound or the encoded picture
  std::string picture;  // the encoded picture that belongs to an atlas or a figure
};

// What can be taken from packages names the kind of asset it is made from, and makes itself of the
// bytes; none means that they are damaged.
template <typename T>
concept IsAsset = requires(AssetBytes bytes) {
  { T::kAssetKind } -> std::convertible_to<AssetKind>;
  { T::FromAsset(std::move(bytes)) } -> std::convertible_to<std::shared_ptr<T>>;
};

struct TextAsset {
  std::string text;

  static constexpr AssetKind kAssetKind = AssetKind::Text;
  static std::shared_ptr<TextAsset> FromAsset(AssetBytes bytes);
};
