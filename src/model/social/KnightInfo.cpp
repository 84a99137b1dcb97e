/*
 * Derives a guild's level and progress from its contribution, and its free points from the skills
 * learned.
 */
#include "model/social/KnightInfo.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "masterdata/account/ExpCurveData.h"

void KnightInfo::SetContribution(int contribution) {
  contribution_ = contribution;
  const ExpCurveData& curves = ExpCurveData::GetInstance();
  int curve = ConfigIntData::GetInstance().GetConfig("2_lobby_knight_expCurve");
  level_ = curves.GetLevelByExp(contribution, curve);
  int begin = curves.GetTotalExpByLevel(level_ - 1, curve);
  int end = curves.GetTotalExpByLevel(level_, curve);
  // If the level begins at 100 and ends at 250, a contribution of 130 gives 30 of 150.
  nowLevelContribution_ = contribution - begin;
  nextLevelContribution_ = end >= 1 ? end - begin : end;
}

int KnightInfo::GetRestKnightPoint(int usedPoint) const {
  // At level 5 with 3 entries in knightSkills, 2 points remain.
  return level_ - (usedPoint < 0 ? static_cast<int>(knightSkills.size()) : usedPoint);
}

int KnightInfo::GetKnightSkillLevel(int id) const {
  return std::count(knightSkills.begin(), knightSkills.end(), id);
}
