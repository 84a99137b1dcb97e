// The list of all packages of a content server, or of those that ship with the program.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/packages/Asset.h"

class PackageManifest {
 public:
  struct Entry {
    std::string name;
    std::string hash;  // the digest of the package's bytes
    std::vector<std::string> dependencies;
  };
  static constexpr const char* kAssetName = "AssetBundleManifest";

  std::vector<std::string> Names() const;
  // Packages named "name.variant".
  std::vector<std::string> NamesWithVariant() const;
  // Empty for an unknown package.
  std::string Hash(std::string_view package) const;
  // Everything that the package needs, directly or through others.
  std::vector<std::string> AllDependencies(std::string_view package) const;

  std::vector<Entry> packages;

  static constexpr AssetKind kAssetKind = AssetKind::Manifest;
  static std::shared_ptr<PackageManifest> FromAsset(AssetBytes bytes);
  std::string Write() const;

 private:
  const Entry* Find(std::string_view package) const;
};
