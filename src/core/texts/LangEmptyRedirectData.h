// Which language lends its texts to those that have none of their own.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Fields.h"

struct LangEmptyRedirectInformation {
  int id = 0;
  std::string lang;
  // Whose texts are used...
  std::string tag;
  bool invisible = false;
  // ...for these.
  std::vector<std::string> originalLang;

  FIELDS(LangEmptyRedirectInformation, void, id, lang, tag, invisible, originalLang)
};

class LangEmptyRedirectData {
 public:
  using Information = LangEmptyRedirectInformation;
  // Read from its file when first asked for.
  static LangEmptyRedirectData& GetInstance();
  LangEmptyRedirectData() { InitializeDataInfo(); }

  void InitializeDataInfo();
  // Null when the tag has no redirect.
  const Information* GetDataInfoByOriginal(std::string_view tag) const;
  // The tag itself when it has no redirect.
  static std::string GetLangEmptyRedirectTag(std::string_view tag, bool* hasRedirect = nullptr);

 private:
  std::vector<Information> table_;
};
