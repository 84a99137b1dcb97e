/*
 * Decides whether an area of the idle map is open by the quests won, and finds the area that
 * belongs to a quest area.
 */
#include "masterdata/quests/ExpeditionAreaData.h"

#include <algorithm>

#include "masterdata/AccountPort.h"

REGISTER_TABLE(ExpeditionAreaData, "ExpeditionArea.json");

bool ExpeditionAreaInformation::CanOpenArea(const QuestProgress* progress) const {
  const QuestProgress& passed = progress ? *progress : AccountPort::Current().questProgress();
  return std::ranges::all_of(preBattle, [&](const auto& area) {
    const auto& [areaID, quests] = area;
    // An area listed without quests keeps this one closed, while an empty `preBattle` opens it.
    return !quests.empty() && std::ranges::all_of(quests, [&, &areaID = areaID](int questID) {
      return IsQuestPassed(passed, areaID, questID);
    });
  });
}

RecordPtr<ExpeditionAreaInformation> ExpeditionAreaData::GetDataInfoByQuestArea(int areaID) const {
  return FindFirst([areaID](const Information& area) { return area.questAreaID == areaID; });
}
