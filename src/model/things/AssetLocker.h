// Asks to lock or unlock one owned thing.
#pragma once

#include <string>

#include "engine/values/Fields.h"

struct AssetLocker {
  AssetLocker() = default;
  AssetLocker(std::string assetID, bool isLocked)
      : assetID(std::move(assetID)), isLocked(isLocked) {}

  std::string assetID;
  bool isLocked = false;
  FIELDS(AssetLocker, void, assetID, isLocked)
};
