// The game's tunable real numbers: rates and the factors of battles.
#pragma once

#include "core/settings/ConfigTable.h"

class ConfigDoubleData : public ConfigTable<double> {
 public:
  static ConfigDoubleData& GetInstance();

  // The default stands in for a key that the table lacks, which is logged.
  double GetConfig(std::string_view key, double defaultValue);
  // Neither a missing nor a negative value is a factor.
  double GetFactor(std::string_view key, double fallback);
};
