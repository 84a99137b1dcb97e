// The account platform's language and texts (shipped/account/text/Texts.json), which have nothing
// to do with the game's captions. The codes and sentences of the platform's error replies are keys
// too.
//
//   Localizer::GetLocalizedString("GuestLoginSuccessfulMessage", {id})
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace VuzevaZovazidu::SDK {

class Localizer {
 public:
  enum class Language { English, TraditionalChinese, SimplifiedChinese, Japanese, Korean };
  static constexpr Language DefaultLanguage = Language::English;
  static constexpr std::string_view DefaultLocation = "en";
  // What players choose from, by the language's number. Korean is not offered.
  static constexpr std::string_view LanguageStringDictionary[] = {"English", "繁體中文", "简体中文",
                                                                  "日本語"};

  // A key that is not in the table is tried against the patterns, and otherwise comes back itself.
  // A text that is no format for these arguments is left as it is.
  static std::string GetLocalizedString(std::string_view key,
                                        const std::vector<std::string>& arguments = {});
  static std::string GetLocalizedString(Language language, std::string_view key,
                                        const std::vector<std::string>& arguments = {});

  // Assigning to it tells nobody.
  static Language& CurrentLanaguage();
  // Tells the listeners, also when that is no language and nothing changes.
  static void ChangeLanguage(Language language);
  // The number takes the listener off again.
  static int RegisterOnLanguageChange(std::function<void(Language)> listener);
  static void RemoveOnLanguageChange(int number);

  // As the platform's web pages name languages: "zh-TW".
  static std::string CurrentLocation() { return GetLocation(CurrentLanaguage()); }
  static std::string GetLocation(Language language);
  static Language GetLanguage(std::string_view location);
};

}  // namespace VuzevaZovazidu::SDK
