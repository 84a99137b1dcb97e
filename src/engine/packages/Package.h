// An open content package: an archive of assets.
//
//   std::shared_ptr<Texture> quay = LoadAsset<Texture>("bg/quay-far");
//
// A package is open as long as someone holds it. What was taken from it lives on by itself, and
// taking it again gives the same object while anyone still uses it. What is damaged reads as
// missing and is logged once.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/packages/Asset.h"

class PackageArchive;

class Package {
 public:
  // None, and a line in the log, when this is no package.
  static std::shared_ptr<Package> OpenFile(std::string name, const std::string& file);
  static std::shared_ptr<Package> OpenBytes(std::string name, std::string bytes);
  // The open package of that name; of several, the one that was opened last.
  static std::shared_ptr<Package> Find(std::string_view name);

  Package(const Package&) = delete;

  const std::string& Name() const { return name_; }
  bool Has(AssetKind kind, std::string_view name) const;
  std::vector<std::string> Names(AssetKind kind) const;

  template <IsAsset T>
  std::shared_ptr<T> Load(std::string_view name) {
    Make make = [](AssetBytes bytes) -> std::shared_ptr<const void> {
      return T::FromAsset(std::move(bytes));
    };
    return std::const_pointer_cast<T>(
        std::static_pointer_cast<const T>(Load(typeid(T), T::kAssetKind, name, make)));
  }

 private:
  using Make = std::shared_ptr<const void> (*)(AssetBytes bytes);
  struct Entry {
    int64_t data = -1;
    int64_t file = -1;
  };
  struct Taken {
    std::weak_ptr<const void> asset;
    bool damaged = false;
  };

  Package(std::string name, std::shared_ptr<PackageArchive> archive)
      : name_(std::move(name)), archive_(std::move(archive)) {}
  static std::shared_ptr<Package> Register(std::string name,
                                           std::shared_ptr<PackageArchive> archive);
  void ReadEntries();
  friend struct PackagesRelease;
  std::shared_ptr<const void> Load(std::type_index type, AssetKind kind, std::string_view name,
                                   Make make);
  bool Read(const Entry& entry, AssetBytes& bytes) const;

  std::string name_;
  std::shared_ptr<PackageArchive> archive_;
  std::map<std::string, Entry, std::less<>> entries_;  // by "kind/name"
  std::map<std::pair<std::type_index, std::string>, Taken> taken_;
};

// Where screens are only checked, this takes the place of loading and answers what is wrong with an
// asset's path, or nothing.
extern std::function<std::string(AssetKind kind, std::string_view path)> checkAsset;

// Splits "package/name" at its last "/"; the package may hold more of them.
struct AssetPath {
  std::string_view package;
  std::string_view name;
  explicit AssetPath(std::string_view path);
};

// None when no open package of that name holds such an asset.
template <IsAsset T>
std::shared_ptr<T> LoadAsset(std::string_view path) {
  AssetPath split(path);
  std::shared_ptr<Package> package = Package::Find(split.package);
  return package ? package->Load<T>(split.name) : nullptr;
}
