/*
 * Splits the experience table into one sorted list of steps for each curve and answers from these
 * lists. Levels are found by experience, bounds by level, and GetProgress joins both for the
 * methods after it. The examples below use a curve whose level 1 ends at 100 and level 2 at 300.
 */
#include "masterdata/account/ExpCurveData.h"

#include <algorithm>

#include "engine/values/StableSort.h"

REGISTER_TABLE(ExpCurveData, "ExpCurve.json");

void ExpCurveData::Loaded(Records& records) {
  // Without this a refill would add its steps to the old ones. The lists hold copies, so the table
  // itself keeps its file order.
  curves_.clear();
  for (const ExpCurveInformation& step : records) curves_[step.curve].push_back(step);
  for (auto& [curve, steps] : curves_) {
    StableSort(steps, [](const ExpCurveInformation& a, const ExpCurveInformation& b) {
      return a.totalExperience < b.totalExperience;
    });
  }
}

const ExpCurveData::Records& ExpCurveData::GetDataInfos(int curve) const {
  static const Records none;
  auto found = curves_.find(curve);
  if (found != curves_.end()) return found->second;
  LogWarning("Missing ExpCurve Information: " + std::to_string(curve));
  return none;
}

int ExpCurveData::GetLevelByExp(int totalExp, int curve) const {
  const Records& steps = GetDataInfos(curve);
  if (steps.empty() || totalExp < 0) return 1;
  // The first step that ends above the experience: 99 gives level 1, 100 gives level 2, and 300
  // gives level 3, one past the last step.
  auto step = std::ranges::upper_bound(steps, totalExp, {}, &ExpCurveInformation::totalExperience);
  return step == steps.end() ? steps.back().level + 1 : step->level;
}

int ExpCurveData::GetTotalExpByLevel(int level, int curve) const {
  const Records& steps = GetDataInfos(curve);
  auto step = std::ranges::find(steps, level, &ExpCurveInformation::level);
  if (step != steps.end()) return step->totalExperience;
  bool isBeyond = !steps.empty() && steps.back().level < level;
  return isBeyond ? steps.back().totalExperience : 0;
}

// For level 2 this is 299, as 300 already counts as level 3; level 3 itself gets 300.
int ExpCurveData::GetMostExpOfLevel(int level, int curve) const {
  const int total = GetTotalExpByLevel(level, curve);
  // Nothing ends the highest level, which begins after the last step.
  return GetLevelByExp(total, curve) > level ? total - 1 : total;
}

ExpCurveData::Progress ExpCurveData::GetProgress(int curve, int experience, int level) const {
  if (curve == -1) curve = 0;
  if (level == -1) level = GetLevelByExp(experience, curve);
  // A level begins where the one below it ends. Level 1 begins at 0, as a level below all steps
  // has the total 0.
  int begin = GetTotalExpByLevel(level - 1, curve);
  return {level, experience - begin, GetTotalExpByLevel(level, curve) - begin};
}

int ExpCurveData::GetExpOfNowLevel(int curve, int experience, int level) const {
  return GetProgress(curve, experience, level).gained;
}

int ExpCurveData::GetExpOfNextLevel(int curve, int experience, int level) const {
  return GetProgress(curve, experience, level).span;
}

double ExpCurveData::GetNowLevelRatioByExp(int curve, int experience, int level) const {
  Progress progress = GetProgress(curve, experience, level);
  // With 150 experience, 50 of the 200 in level 2 are gained: 50 / 200 + 2 - 1 = 1.25.
  return static_cast<double>(progress.gained) / progress.span + progress.level - 1;
}
