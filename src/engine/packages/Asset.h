// Assets by kind and name, as content packages hold them.
#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

class PackageArchive;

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

// A picture or a sound as it is encoded: so large that it is read beside the frame, when it is
// wanted. Any thread may do so, also after its package has been closed.
class AssetFile {
 public:
  AssetFile() = default;
  explicit AssetFile(std::string bytes) : start_(std::move(bytes)) {}
  AssetFile(std::shared_ptr<PackageArchive> archive, int64_t place, std::string start);

  // Enough of it to tell its kind and its size.
  const std::string& Start() const { return start_; }
  bool IsStartAll() const { return !archive_; }
  // None when it is damaged.
  std::optional<std::string> Read() const;

 private:
  std::string start_;
  std::shared_ptr<PackageArchive> archive_;
  int64_t place_ = 0;
};

struct AssetBytes {
  std::string path;  // "package/name", for messages
  std::string data;  // the text
  AssetFile file;    // the sound or the picture, also the one that belongs to an atlas or a figure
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
