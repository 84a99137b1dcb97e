/*
 * Looks up the texts of tips and selects tips by category. The selection passes over the table
 * once, so a category given twice does not double its tips, and an empty list selects none.
 */
#include "masterdata/lobby/TipData.h"

#include "core/texts/LanguageLoader.h"
#include "engine/values/Contains.h"

REGISTER_TABLE(TipData, "Tips.json");

std::string TipInformation::GetCaption() const {
  return LanguageLoader::GetInstance().GetCaption(caption);
}
std::string TipInformation::GetTip() const { return LanguageLoader::GetInstance().GetCaption(tip); }

std::vector<RecordPtr<TipInformation>> TipData::GetInformation(
    const std::vector<int>& categorys) const {
  return FindAll(
      [&categorys](const TipInformation& info) { return Contains(categorys, info.category); });
}
