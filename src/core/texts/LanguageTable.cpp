/*
 * Keeps a text in several languages as one string of tags and texts by turns. {"en": "Hi"} is held
 * as "en", a zero, "Hi" and a zero, six bytes in all. Append is what writes parts and EachText
 * what walks them, and reading, searching, changing and writing all build on these two.
 */
#include "core/texts/LanguageTable.h"

namespace {
constexpr char kEnd = '\0';

// Goes through tag and text by turns until `visit` answers true.
template <typename Visit>
void EachText(std::string_view packed, Visit visit) {
  auto next = [&] {
    std::string_view part = packed.substr(0, packed.find(kEnd));
    // Relies on each part being closed by a zero: the one added here steps over it and would
    // otherwise run past the end.
    packed.remove_prefix(part.size() + 1);
    return part;
  };
  while (!packed.empty()) {
    // Taken in a statement of its own, because the order in which arguments are evaluated is not
    // fixed.
    std::string_view tag = next();
    if (visit(tag, next())) return;
  }
}

// A zero inside a text would end it.
void Append(std::string& packed, std::string_view part) {
  packed.append(part.substr(0, part.find(kEnd)));
  packed += kEnd;
}
}  // namespace

// The view points into `packed_` and is valid only until the table changes or goes away.
std::optional<std::string_view> LanguageTable::Find(std::string_view tag) const {
  std::optional<std::string_view> found;
  EachText(packed_, [&](std::string_view known, std::string_view text) {
    if (known == tag) found = text;
    return found.has_value();
  });
  return found;
}

// Copies all other languages and puts this one last, so setting "en" in a table of "en" and "fr"
// leaves "fr", "en". Comparison sees that order. `packed_` is replaced at the very end, so `text`
// may be a view into this same table.
void LanguageTable::Set(std::string_view tag, std::string_view text) {
  std::string packed;
  EachText(packed_, [&](std::string_view known, std::string_view other) {
    if (known == tag) return false;
    Append(packed, known);
    Append(packed, other);
    return false;
  });
  Append(packed, tag);
  Append(packed, text);
  packed_ = std::move(packed);
}

bool ValueTraits<LanguageTable>::Read(LanguageTable& table, JsonCursor& json) {
  // A null is a valid value and means no texts.
  if (json.TakeNull()) return table.packed_.clear(), true;
  std::string packed, text;
  bool isObject = json.EachMember([&](std::string_view tag, JsonCursor& member) {
    if (!member.Read(text)) return member.Report("the text of a language has the wrong type");
    Append(packed, tag);
    Append(packed, text);
  });
  if (isObject) table.packed_ = packed;
  return isObject;
}

void ValueTraits<LanguageTable>::Write(const LanguageTable& table, std::string& json) {
  json += '{';
  EachText(table.packed_, [&](std::string_view tag, std::string_view text) {
    // After a member the last character is the closing quote of its text, so a brace here can only
    // be the opening one.
    if (json.back() != '{') json += ',';
    AppendJson(json, tag);
    json += ':';
    AppendJson(json, text);
    return false;
  });
  json += '}';
}
