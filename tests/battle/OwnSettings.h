// Keeps a test program from the settings of whoever runs it.
#pragma once

#include "OwnFolder.h"
#include "engine/files/Files.h"

inline void UseOwnSettings() {
  static const OwnFolder folder;
  SetPersistentFolder(folder.path);
}
