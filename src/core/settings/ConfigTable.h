// The frame of the three tables of tunable values. They are files of the master data, and stand
// here because captions, windows of time and pictures read them too.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/values/Fields.h"

template <typename Value>
struct ConfigInformation {
  std::string key;
  Value content{};

  FIELDS(ConfigInformation, void, key, content)
};

template <typename Value>
class ConfigTable {
 public:
  using Information = ConfigInformation<Value>;

  // Replaces all values by those of a JSON array; an empty text empties the table. False, with the
  // reason in the log, when the text cannot be read: the values are then as before.
  bool SetDataInfo(std::string json);
  // In file order.
  const std::vector<Information>& GetTable() const { return table_; }
  bool IsLoaded() const { return isLoaded_; }

 protected:
  // The first of that key; null when there is none.
  Information* Find(std::string_view key);

 private:
  std::vector<Information> table_;
  std::unordered_map<std::string_view, uint32_t> byKey_;
  bool isLoaded_ = false;
};
