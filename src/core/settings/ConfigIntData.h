// The game's tunable whole numbers: limits, costs, ids of special items.
#pragma once

#include "core/settings/ConfigTable.h"

class ConfigIntData : public ConfigTable<int> {
 public:
  static ConfigIntData& GetInstance();

  // The default stands in for a key that the table may lack. Without one a missing key is logged as
  // an error, and reads as -1.
  int GetConfig(std::string_view key, int defaultValue);
  int GetConfig(std::string_view key);
  // -1 means that nothing was configured.
  static bool IsValidConfig(int content) { return content != -1; }
};
