// Fills the tables of the master data from the files that LocalDatabase keeps.
#pragma once

#include <string>
#include <string_view>

#include "engine/loop/Routine.h"

class MasterDataManager {
 public:
  MasterDataManager() = default;
  MasterDataManager(const MasterDataManager&) = delete;
  static MasterDataManager& instance();

  // Reads the captions and all tables, a few in each frame. A table that cannot be read ends it:
  // HasFailed then answers true, and the title offers to try again.
  Routine Setup();
  bool HasFailed() const { return hasFailed_; }
  // Whether it has succeeded once since the program's start.
  bool IsSetup() const { return isSetupFinished; }

  // Replaces the quests in the table by those of another map.
  void SetupMap(std::string_view mapName);

  bool isSetupFinished = false;

 private:
  bool hasFailed_ = false;
};
