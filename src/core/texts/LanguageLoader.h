// The captions in all languages, and the choice of the player's own. Until the master data has been
// set up for the first time, captions come from the small table that ships with the program; from
// then on they come from the downloaded one.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/texts/LanguageTable.h"
#include "engine/values/OrderedMap.h"

class LanguageLoader {
 public:
  static LanguageLoader& GetInstance();
  LanguageLoader();

  // Reads the client's captions: from the master-data archive, or those that ship with the program.
  // What cannot be read leaves the captions as they are.
  void InitLanguageFile(bool isInitByManager);

  // A caption without an entry shows as its id in double quotes.
  std::string GetCaption(std::string_view captionID);
  std::string GetSystemCaption(std::string_view captionID);
  // The text of the player's language, or of the one that stands in for it.
  std::string GetCaption(const LanguageTable& list) const;

  static std::string GetEmptyCaption(std::string_view captionID);
  bool IsEmptyCaption(std::string_view captionID) const;
  static bool IsEmptyCaption(std::string_view key, std::string_view cap);
  LanguageTable GetDataByKey(std::string_view key) const;

  // What the server sends to be shown: "@{...}" with a text for each language, "#caption", or the
  // text itself.
  static std::string ProcessString(std::string_view value);
  // A whole number for each language; -1 when there is none.
  static int ProcessStringToInt(std::string_view value);

 private:
  using Captions = OrderedMap<std::string, LanguageTable>;
  static std::optional<Captions> ReadCaptions(std::string json);
  std::string FindCaption(const std::optional<Captions>& captions,
                          std::string_view captionID) const;

  std::optional<Captions> data_, dataSystem_;
};
