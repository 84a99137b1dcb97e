/*
 * Turns a JSON array of packages into a list of entries and back, and answers questions about
 * single packages from it. FromAsset and Write use the same three keys, so what one writes the
 * other reads. Lookups by name go through Find, which walks the list from the front; of two
 * entries with one name the first counts.
 */
#include "engine/packages/PackageManifest.h"

#include <algorithm>

#include "engine/values/Json.h"

std::vector<std::string> PackageManifest::Names() const {
  std::vector<std::string> names;
  for (const Entry& entry : packages) names.push_back(entry.name);
  return names;
}

std::vector<std::string> PackageManifest::NamesWithVariant() const {
  std::vector<std::string> names = Names();
  std::erase_if(names, [](const std::string& name) { return name.find('.') == name.npos; });
  return names;
}

std::string PackageManifest::Hash(std::string_view package) const {
  const Entry* entry = Find(package);
  return entry ? entry->hash : std::string();
}

// Answers the entry's own list as it stands. Dependencies of dependencies are not looked up here,
// so the manifest has to name them itself.
std::vector<std::string> PackageManifest::AllDependencies(std::string_view package) const {
  const Entry* entry = Find(package);
  return entry ? entry->dependencies : std::vector<std::string>();
}

const PackageManifest::Entry* PackageManifest::Find(std::string_view package) const {
  auto found = std::find_if(packages.begin(), packages.end(),
                            [&](const Entry& entry) { return entry.name == package; });
  // The pointer goes into `packages` and holds only until that vector changes.
  return found == packages.end() ? nullptr : &*found;
}

std::shared_ptr<PackageManifest> PackageManifest::FromAsset(AssetBytes bytes) {
  Json json = Json::Parse(bytes.data);
  if (!json.IsArray()) return nullptr;
  auto manifest = std::make_shared<PackageManifest>();
  for (const Json& item : json.Items()) {
    Entry entry{item["name"].ToText(), item["hash"].ToText(), {}};
    for (const Json& name : item["dependencies"].Items()) {
      entry.dependencies.push_back(name.ToText());
    }
    manifest->packages.push_back(std::move(entry));
  }
  return manifest;
}

std::string PackageManifest::Write() const {
  Json list = Json::Array();
  for (const Entry& entry : packages) {
    Json item;
    item.Set("name", entry.name);
    item.Set("hash", entry.hash);
    // This refers into `item`, so it has to be filled before `item` is moved into the list.
    Json& dependencies = item.Member("dependencies") = Json::Array();
    for (const std::string& name : entry.dependencies) dependencies.Add(name);
    list.Add(std::move(item));
  }
  return list.Write();
}
