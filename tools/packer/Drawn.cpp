#include "Drawn.h"

#include <cstdlib>
#include <optional>
#include <sstream>

#include "engine/files/Files.h"
#include "engine/packages/PackageCache.h"

namespace fs = std::filesystem;

namespace {
using Entries = std::vector<ArchiveEntry>;

// For the code that draws as it is now: the build leaves its digests beside the packer. Empty where
// nothing can be kept.
fs::path CacheFolder() {
  const auto digests = ReadFile(fs::read_symlink("/proc/self/exe").string() + ".drawing");
  const char *cache = std::getenv("XDG_CACHE_HOME"), *home = std::getenv("HOME");
  if (!digests || !(cache || home)) return {};
  return (cache ? fs::path(cache) : fs::path(home) / ".cache") / "ninebells" / "drawn" /
         PackageCache::HashOf(*digests).substr(0, 16);
}

// Each entry is a line with its size and its name, and then its bytes.
std::string Join(const Entries& entries) {
  std::string joined;
  for (const ArchiveEntry& entry : entries) {
    joined += std::to_string(entry.bytes.size()) + " " + entry.name + "\n" + entry.bytes;
  }
  return joined;
}

std::optional<Entries> Split(const std::string& joined) {
  Entries entries;
  std::istringstream in(joined);
  for (size_t size = 0; in >> size;) {
    ArchiveEntry& entry = entries.emplace_back();
    if (size > joined.size() || !std::getline(in.ignore(), entry.name)) return {};
    entry.bytes.resize(size);
    if (!in.read(entry.bytes.data(), static_cast<std::streamsize>(size))) return {};
  }
  if (entries.empty() || !in.eof()) return {};
  return entries;
}
}  // namespace

Entries DrawnOnce(const std::string& name, const std::vector<fs::path>& sources,
                  const std::function<Entries()>& draw) {
  static const fs::path folder = CacheFolder();
  if (folder.empty()) return draw();
  std::string key = name;
  for (const fs::path& source : sources) {
    key += "\n" + source.filename().string() + " " + PackageCache::HashOfFile(source);
  }
  const fs::path file = folder / PackageCache::HashOf(key);
  if (auto kept = Split(ReadFile(file).value_or(""))) return *kept;
  Entries entries = draw();
  try {
    WriteFile(file, Join(entries));
  } catch (const std::exception&) {
    // It is drawn again next time.
  }
  return entries;
}
