/*
 * Packs the packages whose sources have changed, several at a time, and brings the served and the
 * built-in folder in line with them. Pack compares the state of a package's files with the record
 * that the constructor read from memory_, and takes over that record or makes a new one with
 * PackOne. Only when the new records have replaced packages_ do the later steps run, since
 * removing leftovers, following mentions and writing the lists look packages up there. The memory
 * file is written last, so a run that throws earlier leaves the former record standing.
 */
#include "PackedPackages.h"

#include <zlib.h>

#include <algorithm>
#include <atomic>
#include <set>

#include "ChangeMemory.h"
#include "Parallel.h"
#include "SourceFiles.h"
#include "engine/packages/Package.h"
#include "engine/packages/PackageCache.h"
#include "engine/packages/PackageManifest.h"

namespace fs = std::filesystem;

namespace {
constexpr const char* kPlatform = "android";
constexpr const char* kFileList = "filelist";

// Only values are looked at, not the keys of an object. "ui/button" is taken, "on / off" is not,
// for its blanks. Texts that are no paths may slip in; DependenciesOf drops those whose package it
// cannot find.
void CollectMentions(const Json& json, std::set<std::string>& mentions) {
  for (const Json& item : json.Items()) CollectMentions(item, mentions);
  for (const auto& [key, value] : json.Entries()) CollectMentions(value, mentions);
  if (!json.IsText()) return;
  std::string text = json.ToText();
  if (text.find('/') != text.npos && text.find(' ') == text.npos) mentions.insert(text);
}

std::vector<std::string> MentionsIn(const std::vector<ArchiveEntry>& entries) {
  // One set for each entry, so that the workers share nothing they write to and need no lock.
  std::vector<std::set<std::string>> found(entries.size());
  ForEachInParallel(entries.size(), [&](size_t i) {
    const ArchiveEntry& entry = entries[i];
    bool namesAssets = entry.name.starts_with("template/") || entry.name.starts_with("effect/");
    if (namesAssets) CollectMentions(Json::Parse(entry.bytes), found[i]);
  });
  std::set<std::string> mentions;
  for (std::set<std::string>& some : found) mentions.merge(some);
  return {mentions.begin(), mentions.end()};
}
}  // namespace

PackedPackages::PackedPackages(fs::path served, fs::path builtIn, fs::path memory)
    : served_(std::move(served) / kPlatform),
      builtIn_(std::move(builtIn) / kPlatform),
      memory_(std::move(memory)) {
  if (fs::exists(memory_)) ReadJson(ReadSource(memory_), packages_);
}

int PackedPackages::Pack(const std::vector<PackageSource>& sources) {
  std::atomic<int> packed = 0;
  std::vector<PackedPackage> packages(sources.size());
  ForEachInParallel(sources.size(), [&](size_t i) {
    const PackageSource& source = sources[i];
    std::string state = StateOf(source.files);
    const PackedPackage* known = Find(source.name);
    // A served file that was deleted is made again although its sources are the same.
    bool isKept = known && known->sources == state && fs::exists(served_ / source.name);
    packages[i] = isKept ? *known : PackOne(source, std::move(state));
    // A kept record holds the value of last time, so the present one is set over it.
    packages[i].ships = source.ships;
    if (!isKept) ++packed;
  });
  // Find reads the old records while the workers run, so the new ones may not take their place
  // before.
  packages_ = std::move(packages);
  for (const PackedPackage& package : packages_) {
    if (package.ships) WriteResult(builtIn_ / package.name, ReadSource(served_ / package.name));
  }
  RemoveOthers(served_, false);
  RemoveOthers(builtIn_, true);
  WriteLists(served_, false);
  WriteLists(builtIn_, true);
  WriteResult(memory_, WriteJson(packages_));
  return packed;
}

PackedPackage PackedPackages::PackOne(const PackageSource& source, std::string sources) const {
  std::vector<ArchiveEntry> entries = source.pack();
  PackedPackage package{source.name, std::move(sources)};
  package.mentions = MentionsIn(entries);
  // The entries are moved away here, so their mentions have to be gathered before.
  std::string bytes = WriteArchive(std::move(entries));
  package.hash = PackageCache::HashOf(bytes);
  package.size = static_cast<int64_t>(bytes.size());
  package.crc = crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
  WriteResult(served_ / source.name, bytes);
  return package;
}

void PackedPackages::WriteLists(const fs::path& folder, bool onlyShipped) const {
  PackageManifest manifest;
  Json files = Json::Array();
  for (const PackedPackage& package : packages_) {
    if (onlyShipped && !package.ships) continue;
    manifest.packages.push_back({package.name, package.hash, DependenciesOf(package)});
    files.Add(
        Json::Object({{"filename", package.name}, {"size", package.size}, {"crc", package.crc}}));
  }
  std::string name =
      std::string(NameOf(AssetKind::Manifest)) + "/" + PackageManifest::kAssetName + ".json";
  WriteResult(folder / kPlatform, WriteArchive({{name, manifest.Write()}}));
  WriteResult(folder / kFileList, files.Write());
}

// Packages that are no longer in the content.
void PackedPackages::RemoveOthers(const fs::path& folder, bool onlyShipped) const {
  for (const fs::path& file : FilesBelow(folder)) {
    std::string name = file.lexically_relative(folder).generic_string();
    if (name == kPlatform || name == kFileList) continue;
    const PackedPackage* package = Find(name);
    if (!package || (onlyShipped && !package->ships)) fs::remove(file);
  }
}

// Everything that the package mentions, and what that mentions in turn.
std::vector<std::string> PackedPackages::DependenciesOf(const PackedPackage& package) const {
  std::set<std::string> found;
  std::vector<const PackedPackage*> open = {&package};
  while (!open.empty()) {
    const PackedPackage* next = open.back();
    open.pop_back();
    for (const std::string& mention : next->mentions) {
      const PackedPackage* mentioned = Find(AssetPath(mention).package);
      // If "menu" mentions "ui", and "ui" mentions "bg" and "menu", the answer for "menu" is "bg"
      // and "ui". The package itself is recognised by its address, so it has to be an element of
      // packages_.
      if (!mentioned || mentioned == &package) continue;
      // A package is opened only when its name is new, which ends the walk where packages mention
      // each other.
      if (found.insert(mentioned->name).second) open.push_back(mentioned);
    }
  }
  return {found.begin(), found.end()};
}

const PackedPackage* PackedPackages::Find(std::string_view name) const {
  auto found = std::find_if(packages_.begin(), packages_.end(),
                            [&](const PackedPackage& package) { return package.name == name; });
  return found == packages_.end() ? nullptr : &*found;
}
