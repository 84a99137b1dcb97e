/*
 * Turns keys into texts of the current language and tells listeners when a language is set. A
 * lookup tries the exact key first, then the patterns with named placeholders, and falls back to
 * the key itself; the result is then formatted with the arguments if its braces allow it. The
 * language and its listeners live in one shared object, the tables in another. A language's number
 * is also its column in each row, so the enum, the locations and the table must keep the same
 * order.
 */
#include "startup/platform/Localizer.h"

#include <array>
#include <charconv>
#include <map>
#include <optional>
#include <utility>

#include "engine/Singleton.h"
#include "engine/packages/Package.h"
#include "engine/values/Json.h"
#include "engine/values/Signal.h"
#include "engine/values/TextFormat.h"

namespace VuzevaZovazidu::SDK {
namespace {
using Language = Localizer::Language;

constexpr std::array<std::string_view, 5> kLocations = {"en", "zh-TW", "zh-CN", "ja", "ko"};

// A negative number becomes a huge size_t, so one comparison rejects both ends.
bool IsLanguage(Language language) { return static_cast<size_t>(language) < kLocations.size(); }

struct Choice {
  Language language = Localizer::DefaultLanguage;
  Signal<Language> onLanguageChange;
};

// A row holds one text for each language; the English one of a pattern is the pattern.
struct Tables {
  Tables() {
    if (auto file = LoadAsset<TextAsset>("account/Texts")) rows = Json::Parse(file->text);
  }
  Json rows;
};

// "Email ${email} is taken": the text before the first placeholder, its name, and the rest.
struct Placeholder {
  std::string_view before, name, after;
};

std::optional<Placeholder> FirstPlaceholder(std::string_view text) {
  // Without "${", open is npos and the second search finds nothing either, so testing close covers
  // both.
  const size_t open = text.find("${"), close = text.find('}', open);
  if (close == text.npos) return {};
  return Placeholder{text.substr(0, open), text.substr(open + 2, close - open - 2),
                     text.substr(close + 1)};
}

using Captures = std::map<std::string_view, std::string_view>;

// Each name takes as little of one line as will do, and the same wherever it comes again.
bool Match(std::string_view pattern, std::string_view key, Captures& captures) {
  // Recursive, with backtracking. For "Email ${email} is taken" and "Email a@b is taken", "Email "
  // is cut off, then "a", "a@" and "a@b" are tried until the rest equals " is taken".
  const std::optional<Placeholder> place = FirstPlaceholder(pattern);
  if (!place) return pattern == key;
  if (!key.starts_with(place->before)) return false;
  key.remove_prefix(place->before.size());
  if (auto known = captures.find(place->name); known != captures.end()) {
    return key.starts_with(known->second) &&
           Match(place->after, key.substr(known->second.size()), captures);
  }
  // Starts at 1, so a placeholder never stands for nothing.
  for (size_t length = 1; length <= key.size() && key[length - 1] != '\n'; ++length) {
    captures[place->name] = key.substr(0, length);
    if (Match(place->after, key.substr(length), captures)) return true;
  }
  // Otherwise a caller trying a longer capture for an earlier name would find this one as already
  // known.
  captures.erase(place->name);
  return false;
}

std::string Fill(std::string_view form, const Captures& captures) {
  std::string text;
  while (const std::optional<Placeholder> place = FirstPlaceholder(form)) {
    const auto captured = captures.find(place->name);
    if (captured == captures.end()) {
      // A name the pattern did not capture stays in the text as written, together with what
      // precedes it.
      text += form.substr(0, form.size() - place->after.size());
    } else {
      text.append(place->before).append(captured->second);
    }
    form = place->after;
  }
  return text.append(form);
}

std::string LookUp(Language language, std::string_view key) {
  if (!IsLanguage(language)) return std::string(key);
  const Json& rows = Singleton<Tables>().rows;
  const auto column = static_cast<size_t>(language);
  if (const Json* row = rows["texts"].Find(key)) return row->At(column).ToText();
  // The first pattern that matches wins, so their order in the table matters.
  for (const Json& row : rows["patterns"].Items()) {
    // Kept in a variable because the captures hold views into it until Fill has run.
    const std::string pattern = row.At(0).ToText();
    Captures captures;
    if (Match(pattern, key, captures)) return Fill(row.At(column).ToText(), captures);
  }
  return std::string(key);
}

// Whether every brace is doubled or belongs to the place of one of so many arguments.
bool IsFormat(std::string_view text, size_t arguments) {
  // With one argument, "{0}" and "{{x}}" pass, while "{1}" fails because 1 is not below 1.
  for (size_t at = 0; (at = text.find_first_of("{}", at)) != text.npos; ++at) {
    if (at + 1 < text.size() && text[at + 1] == text[at]) {
      ++at;
      continue;
    }
    // Starts at a failing value: "{}", "{name}" and a single "}" yield no number and so are no
    // format.
    size_t number = arguments;
    if (text[at] == '{') std::from_chars(&text[at] + 1, text.data() + text.size(), number);
    at = text.find('}', at);
    if (number >= arguments || at == text.npos) return false;
  }
  return true;
}

}  // namespace

std::string Localizer::GetLocalizedString(std::string_view key,
                                          const std::vector<std::string>& arguments) {
  return GetLocalizedString(CurrentLanaguage(), key, arguments);
}

std::string Localizer::GetLocalizedString(Language language, std::string_view key,
                                          const std::vector<std::string>& arguments) {
  const std::string text = LookUp(language, key);
  // Such a text goes back untouched, doubled braces included.
  if (!IsFormat(text, arguments.size())) return text;
  return FormatValues(text, std::vector<FormatValue>(arguments.begin(), arguments.end()));
}

Language& Localizer::CurrentLanaguage() { return Singleton<Choice>().language; }

void Localizer::ChangeLanguage(Language language) {
  // A value that is no language is dropped, and the listeners then receive the one still in force.
  if (IsLanguage(language)) CurrentLanaguage() = language;
  Singleton<Choice>().onLanguageChange(CurrentLanaguage());
}

int Localizer::RegisterOnLanguageChange(std::function<void(Language)> listener) {
  return Singleton<Choice>().onLanguageChange.Add(std::move(listener));
}

void Localizer::RemoveOnLanguageChange(int number) {
  Singleton<Choice>().onLanguageChange.Remove(number);
}

std::string Localizer::GetLocation(Language language) {
  return std::string(IsLanguage(language) ? kLocations[static_cast<size_t>(language)]
                                          : DefaultLocation);
}

Language Localizer::GetLanguage(std::string_view location) {
  if (location == "zh-TW" || location == "zh-HK") return Language::TraditionalChinese;
  if (location == "zh-CN" || location == "zh-SG") return Language::SimplifiedChinese;
  if (location == "ja-JP") return Language::Japanese;
  if (location == "ko-KR") return Language::Korean;
  return DefaultLanguage;
}

}  // namespace VuzevaZovazidu::SDK
