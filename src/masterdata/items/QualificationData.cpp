/*
 * Reads passes from their table: their titles as captions, and the records for a list of ids.
 */
#include "masterdata/items/QualificationData.h"

#include "core/texts/LanguageLoader.h"
#include "engine/values/Contains.h"

REGISTER_TABLE(QualificationData, "Qualification.json");

std::string QualificationInformation::GetTitle() const {
  return LanguageLoader::GetInstance().GetCaption(command_iconName);
}

std::vector<RecordPtr<QualificationInformation>> QualificationData::GetDataInfos(
    const std::vector<int>& ids) const {
  // The table is filtered by the ids, so an unknown id drops out silently and a repeated one adds
  // nothing.
  return FindAll([&ids](const QualificationInformation& info) { return Contains(ids, info.id); });
}
