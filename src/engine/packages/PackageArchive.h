// The file of a package. Whatever works beside the frames has a reader of its own, so that a frame
// never waits for a large picture that is being read.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

struct zip;

class PackageArchive {
 public:
  // None when this is no package.
  static std::shared_ptr<PackageArchive> OpenFile(const std::string& file);
  static std::shared_ptr<PackageArchive> OpenBytes(std::string bytes);

  // By place. A folder has an empty name.
  std::vector<std::string> Names() const;
  // Both answer false for a damaged entry. `most` is for who only wants its beginning.
  bool Read(int64_t place, std::string& bytes, size_t most = SIZE_MAX) const;
  // For any thread.
  bool ReadBeside(int64_t place, std::string& bytes);

 private:
  struct Close {
    void operator()(zip* archive) const;
  };
  using Reader = std::unique_ptr<zip, Close>;

  static bool ReadFrom(zip* archive, int64_t place, std::string& bytes, size_t most);
  Reader OpenOwnBytes() const;

  std::string bytes_;
  Reader reader_;
  std::mutex mutex_;
  // Made when it is first needed.
  std::function<Reader()> openBeside_;
  Reader beside_;
};
