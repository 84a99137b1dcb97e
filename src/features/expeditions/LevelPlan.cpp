/*
 * Keeps planned raises as plain data, without sending or paying anything. Each Raise moves one
 * row's toLevel up by one and books the cost in spent_, which Stock takes off what is owned, so
 * every row sees what the others have used. The target lists turn the rows into what a request
 * needs.
 */
#include "features/expeditions/LevelPlan.h"

#include <algorithm>
#include <utility>

#include "model/ClientData.h"

std::string_view AbilityTypeToKey(AbilityType type) {
  const auto stats = GrowthStats();
  const auto found = std::ranges::find(stats, type, &GrowthStat::type);
  return found == stats.end() ? std::string_view() : found->stat.name;
}

LevelPlan::LevelPlan(std::vector<Row> rows, CostOf costOf, Owned owned)
    : rows_(std::move(rows)), costOf_(std::move(costOf)), owned_(std::move(owned)) {}

std::optional<LevelPlan::Cost> LevelPlan::NextCost(size_t row) const {
  return costOf_(rows_.at(row).type, rows_.at(row).toLevel);
}

int64_t LevelPlan::Stock(int itemID) const {
  const int64_t owned = owned_ ? owned_(itemID) : ClientData::instance().GetAmount(itemID);
  const auto spent = spent_.find(itemID);
  return spent == spent_.end() ? owned : owned - spent->second;
}

bool LevelPlan::CanRaise(size_t row) const {
  if (row >= rows_.size() || rows_[row].toLevel >= rows_[row].maxLevel) return false;
  const std::optional<Cost> cost = NextCost(row);
  // With 100 owned and 60 planned by another row for the same item, a step costing 50 is refused,
  // as only 40 are left.
  return cost && Stock(cost->itemID) >= cost->amount;
}

bool LevelPlan::CanRaiseAny() const {
  for (size_t row = 0; row < rows_.size(); ++row) {
    if (CanRaise(row)) return true;
  }
  return false;
}

bool LevelPlan::IsEmpty() const { return std::ranges::none_of(rows_, &Row::IsPlanned); }

bool LevelPlan::Raise(size_t row) {
  if (!CanRaise(row)) return false;
  // Read before toLevel rises, because NextCost prices the step from the current toLevel.
  const Cost cost = *NextCost(row);
  spent_[cost.itemID] += cost.amount;
  rows_[row].predictNeed += cost.amount;
  ++rows_[row].toLevel;
  return true;
}

void LevelPlan::Auto() {
  // The index moves on only when a raise fails, so a row is filled first; maxLevel bounds the loop
  // even where steps cost nothing.
  for (size_t row = 0; row < rows_.size();) {
    if (!Raise(row)) ++row;
  }
}

void LevelPlan::Reset() {
  spent_.clear();
  // The fields left out take their defaults: toLevel becomes level again and predictNeed 0.
  for (Row& row : rows_) row = {row.type, row.level, row.maxLevel};
}

LevelPlan::Targets LevelPlan::PlannedTargets() const {
  Targets targets;
  for (const Row& row : rows_) {
    if (row.IsPlanned()) targets[AbilityTypeToKey(row.type)] = row.toLevel;
  }
  return targets;
}

LevelPlan::Targets LevelPlan::AllTargets() const {
  Targets targets;
  for (const Row& row : rows_) targets[AbilityTypeToKey(row.type)] = row.toLevel;
  return targets;
}
