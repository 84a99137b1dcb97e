/*
 * Registers the qualification table, resolves titles to captions and collects the records for a
 * list of ids.
 */
#include "masterdata/QualificationData.h"

#include <algorithm>

#include "core/LanguageLoader.h"

REGISTER_TABLE(QualificationData, "Qualification.json");

std::string QualificationInformation::GetTitle() const {
  return LanguageLoader::GetInstance().GetCaption(command_iconName);
}

std::vector<RecordPtr<QualificationInformation>> QualificationData::GetDataInfos(
    const std::vector<int>& ids) const {
  // The ids only serve as a test on each record, so their order and repeats don't shape the
  // result, and unknown ids add nothing.
  return FindAll([&ids](const QualificationInformation& info) {
    return std::find(ids.begin(), ids.end(), info.id) != ids.end();
  });
}
