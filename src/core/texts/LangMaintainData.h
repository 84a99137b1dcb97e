// The languages that the player can choose. The list ships with the program, so that it is there
// before anything has been downloaded.
#pragma once

#include <string>
#include <vector>

#include "engine/values/Fields.h"

struct LangMaintainInformation {
  // What the player's setting "system_language" holds.
  int id = 0;
  // The language's own name for itself.
  std::string lang;
  // Under which texts keep this language.
  std::string tag;
  bool invisible = false;
  // The device languages that choose this one at the first start, as numbered by SystemLanguage.
  std::vector<int> system;

  bool IsMatch(int deviceLanguage) const;

  FIELDS(LangMaintainInformation, void, id, lang, tag, invisible, system)
};

class LangMaintainData {
 public:
  using Information = LangMaintainInformation;
  // Read from its file when first asked for.
  static LangMaintainData& GetInstance();
  // The next use reads the file again.
  static void Clear();
  LangMaintainData() { InitializeDataInfo(); }

  void InitializeDataInfo();
  const std::vector<Information>& GetTable() const { return table_; }
  // The first language stands in for an id that the list lacks; with an empty list it is one
  // without a tag.
  const Information& GetDataInfo(int id) const;

  // The tag of the player's language.
  static std::string GetLangTag();

 private:
  std::vector<Information> table_;
};
