/*
 * Serves the help pages, a whole group by its flag or one page by flag and number, with their
 * texts as captions.
 */
#include "masterdata/lobby/HelperData.h"

#include "core/texts/LanguageLoader.h"

REGISTER_TABLE(HelperData, "Helper.json");

std::string HelperInformation::GetCaption() const {
  return LanguageLoader::GetInstance().GetCaption(caption);
}
std::string HelperInformation::GetContent() const {
  return LanguageLoader::GetInstance().GetCaption(content);
}

std::vector<RecordPtr<HelperInformation>> HelperData::GetDataInfos(const std::string& flag) const {
  return GetGroup(flag);
}

RecordPtr<HelperInformation> HelperData::GetDataInfo(const std::string& flag, int index) const {
  // Compares the page's own number, not its position in the group, so gaps in the numbering do no
  // harm.
  auto found =
      FindInGroup(flag, [index](const HelperInformation& info) { return info.index == index; });
  if (!found) {
    LogWarning("Missing CurveData Information. " + flag + "_" + std::to_string(index));
  }
  return found;
}
