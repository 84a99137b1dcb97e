// Raises of the account's stats that the player has planned and not yet paid for. The rows of the
// collection and of team training show one of these; they all spend from the same stock.
//
//   plan = LevelPlan({{AbilityType::HP, level, top}, ...}, costOf);
//   plan.Raise(0);
//   if (!plan.IsEmpty()) co_await Ask(kUpgrade, ServerAPI::UpgradeTeamTraining, plan.AllTargets());
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "model/account/AccountGrowth.h"

// "atk": its name in stat blocks, captions and requests. Empty for what is no such stat.
std::string_view AbilityTypeToKey(AbilityType type);

constexpr std::string_view kAbilityTypeNames[] = {
    "HP", "ATK", "DEF", "MAG", "MDEF", "CriRate", "CriDamageRate", "SkillPowerRate"};
constexpr auto& NamesOf(AbilityType) { return kAbilityTypeNames; }

class LevelPlan {
 public:
  struct Cost {
    int itemID = 0, amount = 0;
  };
  struct Row {
    bool IsAtTop() const { return level >= maxLevel; }
    bool IsPlanned() const { return toLevel > level; }

    AbilityType type = AbilityType::HP;
    int level = 0, maxLevel = 0;
    // What is planned, and what that costs.
    int toLevel = level;
    int64_t predictNeed = 0;
  };
  // Of the step from that level; none where there is no such step.
  using CostOf = std::function<std::optional<Cost>(AbilityType type, int level)>;
  using Owned = std::function<int(int itemID)>;
  using Targets = OrderedMap<std::string, int>;

  LevelPlan() = default;
  // The stock is the account's unless another one is given.
  LevelPlan(std::vector<Row> rows, CostOf costOf, Owned owned = {});

  const std::vector<Row>& Rows() const { return rows_; }
  // What the step after those that are planned costs.
  std::optional<Cost> NextCost(size_t row) const;
  // What is left of it when the plan has been paid.
  int64_t Stock(int itemID) const;
  bool CanRaise(size_t row) const;
  bool CanRaiseAny() const;
  bool IsEmpty() const;

  // Plans one more level; false when it cannot.
  bool Raise(size_t row);
  // As far as the stock goes, which goes to the first rows first.
  void Auto();
  void Reset();

  // Target levels by the stats' keys: of the rows that rise, and of all rows.
  Targets PlannedTargets() const;
  Targets AllTargets() const;

 private:
  std::vector<Row> rows_;
  CostOf costOf_;
  Owned owned_;
  std::map<int, int64_t> spent_;
};
