/*
 * Turns points into a rank by way of an experience curve: ExpCurveData gives the level, and the
 * rank of that level is looked up in the type's group.
 */
#include "masterdata/account/RewardPointData.h"

#include "core/texts/LanguageLoader.h"
#include "masterdata/account/ExpCurveData.h"

REGISTER_TABLE(RewardPointData, "RewardPoint.json");

std::string RewardPointInformation::GetRankName() const {
  return LanguageLoader::GetInstance().GetCaption(rank);
}

RecordPtr<RewardPointInformation> RewardPointData::GetDataInfo(const std::string& type,
                                                               int point) const {
  auto ranks = GetGroup(type);
  if (ranks.empty()) return nullptr;
  int level = ExpCurveData::GetInstance().GetLevelByExp(point, ranks.front()->curve);
  for (const auto& rank : ranks) {
    if (rank->level == level) return rank;
  }
  // No rank has that level, as when the curve goes on beyond the ranks: the last of the group
  // stands in.
  return ranks.back();
}
