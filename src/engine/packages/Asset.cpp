/*
 * Gives the kinds of asset their words and reads an encoded picture or sound, from memory or from
 * the archive it shares.
 */
#include "engine/packages/Asset.h"

#include <utility>

#include "engine/packages/PackageArchive.h"

std::string_view NameOf(AssetKind kind) {
  // In the order of AssetKind, whose value is the index: Picture is 2 and gives "picture".
  constexpr std::string_view kNames[] = {"template", "atlas",  "picture", "text",
                                         "sound",    "figure", "effect",  "clip",
                                         "timeline", "video",  "mesh",    "manifest"};
  return kNames[static_cast<size_t>(kind)];
}

AssetFile::AssetFile(std::shared_ptr<PackageArchive> archive, int64_t place, std::string start)
    : start_(std::move(start)), archive_(std::move(archive)), place_(place) {}

std::optional<std::string> AssetFile::Read() const {
  // Without an archive the start is the whole.
  if (!archive_) return start_;
  std::string bytes;
  if (!archive_->ReadBeside(place_, bytes)) return {};
  return bytes;
}

std::shared_ptr<TextAsset> TextAsset::FromAsset(AssetBytes bytes) {
  return std::make_shared<TextAsset>(TextAsset{std::move(bytes.data)});
}
