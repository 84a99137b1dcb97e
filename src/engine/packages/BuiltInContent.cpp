/*
 * Keeps one state for the whole program: the content folder, the packages opened from it and its
 * settings. Resources and settings are read when first asked for, while the shipped packages wait
 * for OpenPackages(). SetFolder() starts over with an empty state, so it belongs before the other
 * calls.
 */
#include "engine/packages/BuiltInContent.h"

#include <SDL_filesystem.h>

#include <map>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <vector>

#include "engine/files/Files.h"
#include "engine/packages/PackageManifest.h"
#include "engine/values/Json.h"

namespace {
// Holding the packages here is what keeps them open, since Package::Find() knows them only by weak
// pointers.
struct State {
  std::string folder;
  std::shared_ptr<Package> resources;
  std::vector<std::shared_ptr<Package>> packages;
  std::optional<std::map<std::string, std::string, std::less<>>> settings;
};

std::string FolderBesideProgram() {
  // SDL hands over this string, so it is released with SDL_free. Without a base path the folder is
  // relative to the working directory.
  std::unique_ptr<char, decltype(&SDL_free)> base(SDL_GetBasePath(), SDL_free);
  return std::string(base ? base.get() : "") + "content/builtin";
}

State& Current() {
  static State state{.folder = FolderBesideProgram()};
  return state;
}

// A local server in the same program reads them from its own threads.
std::mutex settingsMutex;

// To be called with settingsMutex held, since the first call fills the map. A settings file that
// cannot be read counts as an empty one.
auto& Settings() {
  auto& settings = Current().settings;
  if (settings) return *settings;
  settings.emplace();
  Json json = Json::Parse(ReadFile(Current().folder + "/settings.json").value_or("{}"));
  for (const auto& [name, value] : json.Entries()) settings->emplace(name, value.ToText());
  return *settings;
}
}  // namespace

const std::string& BuiltInContent::Folder() { return Current().folder; }

void BuiltInContent::SetFolder(std::string folder) {
  // Also drops values from SetSetting(); the next request reads the new folder's file.
  Current() = State{.folder = std::move(folder)};
}

void BuiltInContent::OpenPackages() {
  Current().packages.clear();
  std::string folder = Folder() + "/android/";
  // Needed only for its manifest, which names the packages to open.
  std::shared_ptr<Package> lists = Package::OpenFile("android", folder + "android");
  auto manifest = lists ? lists->Load<PackageManifest>(PackageManifest::kAssetName) : nullptr;
  if (!manifest) return;
  for (const PackageManifest::Entry& entry : manifest->packages) {
    Current().packages.push_back(Package::OpenFile(entry.name, folder + entry.name));
  }
}

std::shared_ptr<Package> BuiltInContent::Resources() {
  std::shared_ptr<Package>& resources = Current().resources;
  // A failed attempt leaves null and is repeated at the next call.
  if (!resources) resources = Package::OpenFile("resources", Folder() + "/resources");
  return resources;
}

const std::string& BuiltInContent::Setting(std::string_view name) {
  std::lock_guard lock(settingsMutex);
  auto setting = Settings().find(name);
  if (setting != Settings().end()) return setting->second;
  throw std::runtime_error("The setting \"" + std::string(name) + "\" is missing in " + Folder() +
                           "/settings.json");
}

void BuiltInContent::SetSetting(std::string_view name, std::string value) {
  std::lock_guard lock(settingsMutex);
  Settings().insert_or_assign(std::string(name), std::move(value));
}
