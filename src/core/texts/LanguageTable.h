// One text in several languages, as master-data records and server texts carry it: a JSON object
// from language tag to text. Records hold thousands of these, so all of it lies in one string.
#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/values/Fields.h"

class LanguageTable {
 public:
  LanguageTable() = default;
  LanguageTable(std::initializer_list<std::pair<std::string_view, std::string_view>> texts) {
    for (const auto& [tag, text] : texts) Set(tag, text);
  }

  bool IsEmpty() const { return packed_.empty(); }
  // The text as written; LanguageLoader::GetCaption picks the player's language and readies it for
  // showing.
  std::optional<std::string_view> Find(std::string_view tag) const;
  void Set(std::string_view tag, std::string_view text);

  friend bool operator==(const LanguageTable&, const LanguageTable&) = default;

 private:
  friend struct ValueTraits<LanguageTable>;
  // Tag and text by turns, each closed by a zero.
  std::string packed_;
};

template <>
struct ValueTraits<LanguageTable> {
  static bool Read(LanguageTable& table, JsonCursor& json);
  static void Write(const LanguageTable& table, std::string& json);
};
