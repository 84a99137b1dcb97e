#include "engine/packages/Package.h"

#include <zip.h>

#include <algorithm>
#include <ranges>

#include "engine/Log.h"
#include "engine/packages/PackageCount.h"

namespace {
constexpr uint64_t kLargestAsset = uint64_t{1} << 30;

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
bool IsPictureOfAnother(std::string_view entry) {
  return entry.ends_with(".png") && (entry.starts_with("atlas/") || entry.starts_with("figure/"));
}
}  // namespace

std::function<std::string(AssetKind kind, std::string_view path)> checkAsset;

std::shared_ptr<Package> Package::OpenFile(std::string name, const std::string& file) {
  std::shared_ptr<Package> package(new Package(std::move(name)));
  package->archive_ = zip_open(file.c_str(), ZIP_RDONLY, nullptr);
  return Register(std::move(package));
}

std::shared_ptr<Package> Package::OpenBytes(std::string name, std::string bytes) {
  std::shared_ptr<Package> package(new Package(std::move(name)));
  package->bytes_ = std::move(bytes);
  zip_source_t* source =
      zip_source_buffer_create(package->bytes_.data(), package->bytes_.size(), 0, nullptr);
  package->archive_ = source ? zip_open_from_source(source, ZIP_RDONLY, nullptr) : nullptr;
  if (source && !package->archive_) zip_source_free(source);
  return Register(std::move(package));
}

std::shared_ptr<Package> Package::Register(std::shared_ptr<Package> package) {
  // An empty file passes for an archive without entries.
  if (!package->archive_ || zip_get_num_entries(package->archive_, 0) == 0) {
    LogWarning("Package " + package->name_ + " is damaged");
    return nullptr;
  }
  package->ReadEntries();
  auto& others = OpenPackages()[package->name_];
  std::erase_if(others, [](const auto& open) { return open.expired(); });
  others.push_back(package);
  return package;
}

std::shared_ptr<Package> Package::Find(std::string_view name) {
  const auto found = OpenPackages().find(name);
  if (found == OpenPackages().end()) return nullptr;
  for (const auto& open : std::views::reverse(found->second)) {
    if (std::shared_ptr<Package> package = open.lock()) return package;
  }
  return nullptr;
}

int CountOpenPackages() {
  return static_cast<int>(std::ranges::count_if(
      OpenPackages(), [](const auto& entry) { return Package::Find(entry.first) != nullptr; }));
}

Package::~Package() {
  if (archive_) zip_discard(archive_);
}

void Package::ReadEntries() {
  for (int64_t i = 0, count = zip_get_num_entries(archive_, 0); i < count; ++i) {
    const char* text = zip_get_name(archive_, static_cast<uint64_t>(i), ZIP_FL_ENC_GUESS);
    std::string_view name = text ? text : "";
    if (name.ends_with('/')) continue;
    bool isPicture = IsPictureOfAnother(name);
    std::string_view key = name.substr(0, name.rfind('.'));
    Entry& entry = entries_[std::string(key)];
    (isPicture ? entry.picture : entry.data) = i;
  }
}

bool Package::Has(AssetKind kind, std::string_view name) const {
  return entries_.contains(KeyOf(kind, name));
}

std::vector<std::string> Package::Names(AssetKind kind) const {
  std::vector<std::string> names;
  std::string folder = KeyOf(kind, "");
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
  Taken& taken = taken_[{type, key}];
  if (taken.damaged) return nullptr;
  if (std::shared_ptr<const void> asset = taken.asset.lock()) return asset;

  AssetBytes bytes{.path = name_ + "/" + std::string(name)};
  std::shared_ptr<const void> asset;
  if (Read(entry->second.data, bytes.data) &&
      (entry->second.picture < 0 || Read(entry->second.picture, bytes.picture))) {
    asset = make(std::move(bytes));
  }
  if (!asset) {
    LogWarning("The " + std::string(NameOf(kind)) + " " + name_ + "/" + std::string(name) +
               " is damaged");
    taken.damaged = true;
  }
  taken.asset = asset;
  return asset;
}

bool Package::Read(int64_t index, std::string& bytes) const {
  if (index < 0) return false;
  zip_stat_t about;
  if (zip_stat_index(archive_, static_cast<uint64_t>(index), 0, &about) != 0) return false;
  if (!(about.valid & ZIP_STAT_SIZE) || about.size > kLargestAsset) return false;
  std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(
      zip_fopen_index(archive_, static_cast<uint64_t>(index), 0), zip_fclose);
  if (!file) return false;
  bytes.resize(about.size);
  if (zip_fread(file.get(), bytes.data(), about.size) != static_cast<int64_t>(about.size)) {
    return false;
  }
  // The checksum is compared when the end is reached.
  char beyond;
  return zip_fread(file.get(), &beyond, 1) == 0;
}

AssetPath::AssetPath(std::string_view path) {
  size_t slash = path.rfind('/');
  if (slash != path.npos) package = path.substr(0, slash);
  name = path.substr(slash + 1);  // the whole path when there is no "/"
}
