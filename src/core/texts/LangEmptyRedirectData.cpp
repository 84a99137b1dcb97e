/*
 * Maps a language tag to the tag whose texts are used in its place. The constructor reads the list
 * that ships with the program, and lookups then go through it in order, so the first entry that
 * names a tag decides. Without a usable list each tag stands for itself.
 */
#include "core/texts/LangEmptyRedirectData.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/packages/BuiltInContent.h"

LangEmptyRedirectData& LangEmptyRedirectData::GetInstance() {
  return Singleton<LangEmptyRedirectData>();
}

void LangEmptyRedirectData::InitializeDataInfo() {
  auto asset = BuiltInContent::Load<TextAsset>("StaticData/LangEmptyRedirect");
  if (!asset || asset->text.empty()) return;
  // Read into a local table first, so that a list with errors leaves `table_` as it was.
  std::vector<Information> table;
  std::string problems;
  if (!ReadJson(asset->text, table, &problems)) {
    return LogError("The list of lent languages cannot be read: " + problems);
  }
  table_ = std::move(table);
}

const LangEmptyRedirectInformation* LangEmptyRedirectData::GetDataInfoByOriginal(
    std::string_view tag) const {
  for (const Information& redirect : table_) {
    const auto& tags = redirect.originalLang;
    if (std::find(tags.begin(), tags.end(), tag) != tags.end()) return &redirect;
  }
  LogWarning("Missing LangEmptyRedirect Information: " + std::string(tag));
  return nullptr;
}

std::string LangEmptyRedirectData::GetLangEmptyRedirectTag(std::string_view tag,
                                                           bool* hasRedirect) {
  const Information* redirect = GetInstance().GetDataInfoByOriginal(tag);
  // The pointer turns into true or false here: false tells the caller that the answer is merely
  // its own tag.
  if (hasRedirect) *hasRedirect = redirect;
  return redirect ? redirect->tag : std::string(tag);
}
