// The content packages as people edit them: a folder for each package, in it a folder for each kind
// of asset. See content/README.md.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Archive.h"

struct PackageSource {
  std::string name;
  // It is there without a download: the program brings it along.
  bool ships = false;
  std::vector<std::string> assets;  // "picture/quay-far"
  // A change to one of these means packing again.
  std::vector<std::filesystem::path> files;
  std::function<std::vector<ArchiveEntry>()> pack;
  // The text of each model's template, by its name, for templates that include it.
  std::map<std::string, std::string> models;
};

// All packages of a content folder, sorted by name. Throws ContentProblem.
std::vector<PackageSource> FindPackages(const std::filesystem::path& content);
// The built-in resources, which the program finds by path.
PackageSource FindResources(const std::filesystem::path& content);
