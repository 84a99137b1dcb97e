// Keeps a test program from the settings of whoever runs it, and from those that another run has
// left: they may be encrypted with another key.
#pragma once

#include <unistd.h>

#include <filesystem>
#include <string>
#include <system_error>

#include "engine/files/Files.h"

inline void UseOwnSettings() {
  struct Folder {
    Folder() { Remove(); }
    ~Folder() { Remove(); }
    void Remove() const {
      std::error_code ignored;
      std::filesystem::remove_all(path, ignored);
    }
    const std::string path =
        std::filesystem::temp_directory_path() / ("battles-" + std::to_string(getpid()));
  };
  static const Folder folder;
  SetPersistentFolder(folder.path);
}
