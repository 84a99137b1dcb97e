// Packs the content packages and writes what a content server holds and what the program brings
// along. Packages whose files have not changed since the last time are left as they are.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "PackageSource.h"
#include "engine/values/Fields.h"

struct PackedPackage {
  std::string name;
  std::string sources;  // tells whether a source has changed
  std::string hash;
  int64_t size = 0;
  int64_t crc = 0;
  std::vector<std::string> mentions;  // every text in its data that may be an asset's path
  bool ships = false;

  FIELDS(PackedPackage, void, name, sources, hash, size, crc, mentions, ships)
};

class PackedPackages {
 public:
  // `served` and `builtIn` receive the folder "android" with the packages, their manifest and the
  // file list. `memory` keeps what is known of the last time.
  PackedPackages(std::filesystem::path served, std::filesystem::path builtIn,
                 std::filesystem::path memory);

  // Answers how many were packed anew.
  int Pack(const std::vector<PackageSource>& sources);

 private:
  PackedPackage PackOne(const PackageSource& source, std::string sources) const;
  void WriteLists(const std::filesystem::path& folder, bool onlyShipped) const;
  void RemoveOthers(const std::filesystem::path& folder, bool onlyShipped) const;
  std::vector<std::string> DependenciesOf(const PackedPackage& package) const;
  const PackedPackage* Find(std::string_view name) const;

  std::filesystem::path served_, builtIn_, memory_;
  std::vector<PackedPackage> packages_;
};
