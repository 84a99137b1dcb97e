/*
 * Opens archives as packages, finds them by name and hands out their assets. Register() indexes an
 * archive's entries and lists the package under its name, where Find() looks it up. Load() gives
 * out an asset that is still in use, or else reads its bytes and has the wanted type make itself
 * of them. Both the list and the taken assets are weak, so users alone decide how long things
 * live. Neither has a lock, so these calls must not overlap on different threads.
 */
#include "engine/packages/Package.h"

#include <algorithm>
#include <ranges>

#include "engine/Log.h"
#include "engine/objects/Scene.h"
#include "engine/packages/PackageArchive.h"
#include "engine/packages/PackageCount.h"

namespace {
// By name, the latest last.
using Packages = std::map<std::string, std::vector<std::weak_ptr<Package>>, std::less<>>;
Packages& OpenPackages() {
  static Packages packages;
  return packages;
}

std::string KeyOf(AssetKind kind, std::string_view name) {
  return std::string(NameOf(kind)).append("/").append(name);
}

// Atlases and figures have their picture beside them.
bool IsFile(std::string_view entry) {
  return entry.starts_with("picture/") || entry.starts_with("sound/") || entry.ends_with(".png");
}
}  // namespace

// What was taken and let go of again leaves a little memory behind.
struct PackagesRelease {
  const int listens = SceneManager::OnReleaseUnused().Add([] {
    for (const auto& [name, packages] : OpenPackages()) {
      for (const auto& open : packages) {
        const auto package = open.lock();
        if (!package) continue;
        std::erase_if(package->taken_, [](const auto& entry) {
          // Damaged ones stay, or they would be read and logged again.
          return !entry.second.damaged && entry.second.asset.expired();
        });
      }
    }
  });
};
// Its construction adds the listener.
static const PackagesRelease release;

std::function<std::string(AssetKind kind, std::string_view path)> checkAsset;

std::shared_ptr<Package> Package::OpenFile(std::string name, const std::string& file) {
  return Register(std::move(name), PackageArchive::OpenFile(file));
}

std::shared_ptr<Package> Package::OpenBytes(std::string name, std::string bytes) {
  return Register(std::move(name), PackageArchive::OpenBytes(std::move(bytes)));
}

std::shared_ptr<Package> Package::Register(std::string name,
                                           std::shared_ptr<PackageArchive> archive) {
  // An empty file passes for an archive without entries.
  if (!archive || archive->Names().empty()) {
    LogWarning("Package " + name + " is damaged");
    return nullptr;
  }
  // The constructor is private, which rules out make_shared.
  std::shared_ptr<Package> package(new Package(std::move(name), std::move(archive)));
  package->ReadEntries();
  auto& others = OpenPackages()[package->name_];
  std::erase_if(others, [](const auto& open) { return open.expired(); });
  others.push_back(package);
  return package;
}

std::shared_ptr<Package> Package::Find(std::string_view name) {
  const auto found = OpenPackages().find(name);
  if (found == OpenPackages().end()) return nullptr;
  // The newest that is still open wins; once it is closed, an older one of the same name is found
  // again.
  for (const auto& open : std::views::reverse(found->second)) {
    if (std::shared_ptr<Package> package = open.lock()) return package;
  }
  return nullptr;
}

// Counts names: two open packages of the same name count once.
int CountOpenPackages() {
  return static_cast<int>(std::ranges::count_if(
      OpenPackages(), [](const auto& entry) { return Package::Find(entry.first) != nullptr; }));
}

void Package::ReadEntries() {
  int64_t place = -1;
  for (const std::string& name : archive_->Names()) {
    // Folders count too, since the place is the index in the archive.
    ++place;
    if (name.empty()) continue;
    // Without the ending, files that belong together share an entry: "atlas/ui.json" becomes the
    // data and "atlas/ui.png" the file of "atlas/ui".
    Entry& entry = entries_[name.substr(0, name.rfind('.'))];
    (IsFile(name) ? entry.file : entry.data) = place;
  }
}

bool Package::Has(AssetKind kind, std::string_view name) const {
  return entries_.contains(KeyOf(kind, name));
}

std::vector<std::string> Package::Names(AssetKind kind) const {
  std::vector<std::string> names;
  std::string folder = KeyOf(kind, "");
  // The map is sorted, so the names of a kind stand together, beginning at its folder.
  for (auto i = entries_.lower_bound(folder); i != entries_.end(); ++i) {
    if (!i->first.starts_with(folder)) break;
    names.push_back(i->first.substr(folder.size()));
  }
  return names;
}

std::shared_ptr<const void> Package::Load(std::type_index type, AssetKind kind,
                                          std::string_view name, Make make) {
  std::string key = KeyOf(kind, name);
  auto entry = entries_.find(key);
  if (entry == entries_.end()) return nullptr;
  // The type is part of the key, as the pointer is kept without its type and cast back by the
  // caller. The reference stays valid if `make` loads more from this package, because a map does
  // not move its elements.
  Taken& taken = taken_[{type, key}];
  if (taken.damaged) return nullptr;
  if (std::shared_ptr<const void> asset = taken.asset.lock()) return asset;

  AssetBytes bytes{.path = name_ + "/" + std::string(name)};
  std::shared_ptr<const void> asset;
  if (Read(entry->second, bytes)) asset = make(std::move(bytes));
  // Null from unreadable bytes and null from `make` are treated alike: the mark makes later calls
  // return early.
  if (!asset) {
    LogWarning("The " + std::string(NameOf(kind)) + " " + name_ + "/" + std::string(name) +
               " is damaged");
    taken.damaged = true;
  }
  taken.asset = asset;
  return asset;
}

// Reads the data whole but only the first 4096 bytes of the file. The AssetFile shares the
// archive, so the rest can be read even after the package is gone.
bool Package::Read(const Entry& entry, AssetBytes& bytes) const {
  if (entry.data >= 0 && !archive_->Read(entry.data, bytes.data)) return false;
  if (entry.file < 0) return true;
  constexpr size_t kStart = 4096;
  std::string start;
  if (!archive_->Read(entry.file, start, kStart)) return false;
  bytes.file = AssetFile(archive_, entry.file, std::move(start));
  return true;
}

// "bg/quay/far" gives the package "bg/quay" and the name "far". Both are views into `path`, whose
// text must outlive them.
AssetPath::AssetPath(std::string_view path) {
  size_t slash = path.rfind('/');
  if (slash != path.npos) package = path.substr(0, slash);
  name = path.substr(slash + 1);  // the whole path when there is no "/"
}
