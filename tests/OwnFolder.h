// A new, empty folder that goes with the test. No two runs share one: what a killed run has left
// may be enciphered with another key, and the number of its process comes again.
#pragma once

#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <string>
#include <system_error>

class OwnFolder {
 public:
  OwnFolder() : path(Make()) {}
  ~OwnFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
  }
  OwnFolder(const OwnFolder&) = delete;

  const std::string path;

 private:
  static std::string Make() {
    std::string name = std::filesystem::temp_directory_path() / "ninebells-XXXXXX";
    if (!mkdtemp(name.data())) throw std::runtime_error("No folder can be made for " + name);
    return name;
  }
};
