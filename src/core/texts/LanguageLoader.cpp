/*
 * Finds a caption by its id and picks the text for the player. GetCaption passes the id through
 * ForEdition and chooses between the system table and the client table; FindCaption looks the id
 * up, and the overload for a LanguageTable chooses the language and puts in the line breaks. An id
 * without an entry comes back in quotes, whereas an entry with no text for the player's language
 * gives an empty string.
 */
#include "core/texts/LanguageLoader.h"

#include <set>

#include "core/Ports.h"
#include "core/files/LocalDatabase.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangEmptyRedirectData.h"
#include "core/texts/LangMaintainData.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/packages/BuiltInContent.h"

namespace {
std::string BuiltInText(std::string_view path) {
  auto asset = BuiltInContent::Load<TextAsset>(path);
  return asset ? asset->text : std::string();
}

// Texts are written with "\n" for a line break.
std::string WithLineBreaks(std::string_view text) {
  std::string shown;
  shown.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    // A backslash followed by "n" is two characters in the data and becomes one line break, so
    // "a\nb" shrinks from four characters to three. At the last character substr yields just one,
    // so a single backslash there is copied.
    bool isBreak = text.substr(i, 2) == "\\n";
    shown += isBreak ? '\n' : text[i];
    if (isBreak) ++i;
  }
  return shown;
}

// Each language is reported once: a screen asks for hundreds of texts.
void ReportLeak(const std::string& tag) {
  if (Singleton<std::set<std::string>>().insert(tag).second) {
    LogWarning("Leak language: (" + tag + ")");
  }
}

// What the map has for the player's language, or for the one that lends it its texts.
template <typename Find>
auto FindForPlayer(Find find) {
  // `find` takes a tag and returns something that tests as false when nothing is there, such as an
  // optional or a pointer. It may be called twice.
  std::string tag = LangMaintainData::GetLangTag();
  auto found = find(tag);
  if (found) return found;
  ReportLeak(tag);
  // Without a redirect this is the same tag again, and the second search fails like the first.
  return find(LangEmptyRedirectData::GetLangEmptyRedirectTag(tag));
}
}  // namespace

LanguageLoader& LanguageLoader::GetInstance() { return Singleton<LanguageLoader>(); }

LanguageLoader::LanguageLoader() { InitLanguageFile(false); }

// No value means that nothing could be read, which differs from a table without entries: callers
// keep what they have in the first case.
std::optional<LanguageLoader::Captions> LanguageLoader::ReadCaptions(std::string json) {
  if (json.empty()) {
    LogWarning("language file is empty or null.");
    return {};
  }
  Captions captions;
  std::string problems;
  if (!ReadJson(std::move(json), captions, &problems)) {
    LogError("The captions cannot be read: " + problems);
    return {};
  }
  return captions;
}

void LanguageLoader::InitLanguageFile(bool isInitByManager) {
  auto captions = ReadCaptions(isInitByManager ? LocalDatabase::GetTable("LanguageClient.json")
                                               : BuiltInText("StaticData/LanguageClient"));
  if (captions) data_ = std::move(captions);
}

std::string LanguageLoader::GetCaption(std::string_view captionID) {
  std::string id = ProjectConfig::ForEdition(captionID);
  if (!CorePorts::Current().isMasterDataSetup()) return GetSystemCaption(id);
  // The constructor has already tried this. While no client table could be read, each lookup tries
  // again.
  if (!data_) InitLanguageFile(false);
  return FindCaption(data_, id);
}

std::string LanguageLoader::GetSystemCaption(std::string_view captionID) {
  // Read when first needed and then kept; a failed read is tried again at the next call.
  if (!dataSystem_) dataSystem_ = ReadCaptions(BuiltInText("StaticData/LanguageSystem"));
  return FindCaption(dataSystem_, captionID);
}

std::string LanguageLoader::FindCaption(const std::optional<Captions>& captions,
                                        std::string_view captionID) const {
  const LanguageTable* texts = captions ? captions->Find(captionID) : nullptr;
  return texts ? GetCaption(*texts) : GetEmptyCaption(captionID);
}

std::string LanguageLoader::GetCaption(const LanguageTable& list) const {
  // Leaves before the search, so that a record without texts is not reported as a leaking
  // language.
  if (list.IsEmpty()) return {};
  auto text = FindForPlayer([&](std::string_view tag) { return list.Find(tag); });
  return text ? WithLineBreaks(*text) : std::string();
}

std::string LanguageLoader::GetEmptyCaption(std::string_view captionID) {
  return '"' + std::string(captionID) + '"';
}

bool LanguageLoader::IsEmptyCaption(std::string_view captionID) const {
  // Asks the client table alone, for the id exactly as given. While there is no table, each
  // caption counts as empty.
  return !data_ || !data_->Contains(captionID);
}

bool LanguageLoader::IsEmptyCaption(std::string_view key, std::string_view cap) {
  // Recognises the quoted id that stands in for an entry: for the key "a" the caption must be "a"
  // with its quotes.
  return cap == GetEmptyCaption(key);
}

LanguageTable LanguageLoader::GetDataByKey(std::string_view key) const {
  return data_ ? data_->Get(key) : LanguageTable();
}

std::string LanguageLoader::ProcessString(std::string_view value) {
  // "#rare_3" shows the caption "rare_3".
  if (value.starts_with('#')) return GetInstance().GetCaption(value.substr(1));
  if (!value.starts_with("@{")) return std::string(value);
  LanguageTable texts;
  // Only the "@" is cut off, since the brace after it already belongs to the JSON object.
  if (ReadJson(std::string(value.substr(1)), texts)) return GetInstance().GetCaption(texts);
  LogWarning("Parse language json failed:" + std::string(value));
  return {};
}

int LanguageLoader::ProcessStringToInt(std::string_view value) {
  // Empty input, unreadable input and a language without a number all give -1, so a stored -1
  // cannot be told from them. {"en": 5} gives 5 to a player whose tag is "en".
  if (value.empty()) return -1;
  OrderedMap<std::string, int> numbers;
  if (!ReadJson(std::string(value), numbers)) {
    LogWarning("Parse language json to int object failed:" + std::string(value));
    return -1;
  }
  const int* number = FindForPlayer([&](std::string_view tag) { return numbers.Find(tag); });
  return number ? *number : -1;
}
