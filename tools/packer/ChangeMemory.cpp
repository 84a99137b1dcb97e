/*
 * Skips work whose sources have not changed. A state is a hash over the packer and the path, size
 * and time of each source; it is kept by name in a file and compared on the next run.
 */
#include "ChangeMemory.h"

#include "SourceFiles.h"
#include "engine/packages/PackageCache.h"
#include "engine/values/Fields.h"

namespace fs = std::filesystem;

namespace {
std::string Describe(const fs::path& file) {
  auto changed = fs::last_write_time(file).time_since_epoch().count();
  return file.string() + " " + std::to_string(fs::file_size(file)) + " " + std::to_string(changed) +
         "\n";
}
}  // namespace

std::string StateOf(const std::vector<fs::path>& files) {
  // The packer counts as a source too. The build leaves the digests of its sources beside it.
  static const std::string packer = [] {
    fs::path program = fs::read_symlink("/proc/self/exe");
    fs::path digests = program.string() + ".sources";
    return fs::exists(digests) ? ReadSource(digests) : Describe(program);
  }();
  std::string all = packer;
  for (const fs::path& file : files) all += Describe(file);
  return PackageCache::HashOf(all);
}

ChangeMemory::ChangeMemory(fs::path file) : file_(std::move(file)) {
  if (fs::exists(file_)) ReadJson(ReadSource(file_), states_);
}

bool ChangeMemory::Update(const fs::path& result, const std::vector<fs::path>& sources,
                          const std::function<std::string()>& make) {
  std::string state = StateOf(sources);
  // A name not seen before has an empty state and so counts as changed. A deleted result is made
  // again.
  if (states_[result.string()] == state && fs::exists(result)) return false;
  WriteResult(result, make());
  // Remembered last: if make or the writing throws, the next run tries again.
  Remember(result, std::move(state));
  return true;
}

void ChangeMemory::Check(const std::string& name, const std::vector<fs::path>& sources,
                         const std::function<void()>& check) {
  std::string state = StateOf(sources);
  if (states_[name] == state) return;
  check();
  Remember(name, std::move(state));
}

void ChangeMemory::Remember(const std::string& name, std::string state) {
  states_[name] = std::move(state);
  // Saved after each step, so a run that breaks off later keeps what it has done.
  WriteResult(file_, WriteJson(states_));
}
