/*
 * Finds tags by usage or id, joins their names into one text and picks out the tags a story has to
 * warn of. The lookups filter the whole table, so unknown or repeated ids in an argument change
 * nothing in the result.
 */
#include "masterdata/lobby/TagData.h"

#include <algorithm>
#include <charconv>

#include "core/Ports.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "masterdata/AccountPort.h"

REGISTER_TABLE(TagData, "Tag.json");

std::string TagInformation::GetName() const {
  return LanguageLoader::GetInstance().GetCaption(name);
}
std::string TagInformation::GetInfo() const {
  return LanguageLoader::GetInstance().GetCaption(info);
}

// Takes what stands between the first sign and the next one, or the end of the text. "Damage ×
// 1.5" gives 1.5, but "× 1.5 times" gives 0 because the whole factor has to be a number. It reads
// the translated text, so each language has to write the factor this way.
double TagInformation::GetKillerRate() const {
  constexpr std::string_view kSign = "\u00D7";
  std::string text = GetInfo();
  size_t sign = text.find(kSign);
  if (sign == std::string::npos) return -1;
  std::string_view factor = std::string_view(text).substr(sign + kSign.size());
  factor = factor.substr(0, factor.find(kSign));
  // With only spaces the search gives npos. The minimum turns that into the full length, since
  // removing more than there is would be undefined.
  factor.remove_prefix(std::min(factor.find_first_not_of(' '), factor.size()));
  // For an empty factor npos + 1 wraps to 0, so it stays empty and ends as rate 0.
  factor = factor.substr(0, factor.find_last_not_of(' ') + 1);
  double rate = 0;
  auto [end, error] = std::from_chars(factor.data(), factor.data() + factor.size(), rate);
  bool isNumber = error == std::errc() && end == factor.data() + factor.size();
  return isNumber ? rate : 0;
}

TagData::Infos TagData::GetDataInfoByUsage(Usage usage, bool excludeInvisible) const {
  return FindAll([=](const TagInformation& info) {
    return Contains(info.usage, usage) && (info.isVisible || !excludeInvisible);
  });
}

std::vector<int> TagData::GetTagIDByUsage(Usage usage) const {
  std::vector<int> ids;
  for (const auto& info : GetDataInfoByUsage(usage, true)) ids.push_back(info->id);
  return ids;
}

TagData::Infos TagData::GetDataInfosByID(const std::vector<int>& ids) const {
  return FindAll([&ids](const TagInformation& info) { return Contains(ids, info.id); });
}

TagData::Infos TagData::GetVisibleDataInfos(const std::vector<int>& ids) const {
  return FindAll(
      [&ids](const TagInformation& info) { return info.isVisible && Contains(ids, info.id); });
}

std::string TagData::GetNameListByTagList(const std::vector<int>& ids,
                                          std::string_view format) const {
  return GetNameListByTagList(GetVisibleDataInfos(ids), format);
}

std::string TagData::GetNameListByTagList(const Infos& tags, std::string_view format) {
  std::string ownFormat(format), names;
  if (format.empty()) ownFormat = Caption::Get("2_lobby_character_story_tag_format");
  for (const auto& tag : tags) {
    if (!tag->isVisible) continue;
    // The first name stands bare; the format is applied only to those after it.
    names += names.empty() ? tag->GetName() : Format(ownFormat, tag->GetName());
  }
  return names;
}

bool TagData::ContainWarningTag(const std::vector<int>& tagList,
                                std::vector<int>& containList) const {
  // Cleared before the early return, so no old tags remain when the answer is false.
  containList.clear();
  if (tagList.empty() || !CorePorts::Current().hasClientInfo() ||
      ProjectConfig::isAdult == ProjectConfig::EVENT_TYPE::NORMAL) {
    return false;
  }
  auto chosen = AccountPort::Current().warningStoryTags();
  // A choice that is present but empty stands: nothing is warned of. Only a missing choice falls
  // back to the visible story tags.
  std::vector<int> warned = chosen ? *chosen : GetTagIDByUsage(Usage::Story);
  std::copy_if(tagList.begin(), tagList.end(), std::back_inserter(containList),
               [&warned](int tag) { return Contains(warned, tag); });
  return !containList.empty();
}
