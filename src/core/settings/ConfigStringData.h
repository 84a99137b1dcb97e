// The game's tunable texts: names of packages and assets, addresses, formats and short lists.
#pragma once

#include "core/settings/ConfigTable.h"

class ConfigStringData : public ConfigTable<std::string> {
 public:
  static ConfigStringData& GetInstance();

  // Empty for a key that the table lacks, which is logged as an error. A key that ends in "@" is
  // completed by the edition's symbol; "[lang]" and "[cdn]" in the text are replaced once and for
  // all.
  std::string GetConfig(std::string_view key);
  bool HasConfig(std::string_view key);
  // A text as "1,2,3" or "\"a\",\"b\"" as a list; empty when it is none.
  template <typename T>
  std::vector<T> GetList(std::string_view key) {
    std::vector<T> list;
    std::string value = GetConfig(key);
    if (!value.empty() && !ReadJson("[" + value + "]", list)) list.clear();
    return list;
  }
  // The number for the player's language from a text as {"en":3}; -1 when there is none.
  int GetConfigIntByLang(std::string_view key);
};
