/*
 * Decides which benefits a list shows and where each one leads. Pick() drops hidden and
 * non-matching benefits before it looks for repeats, so a dropped one cannot take the place of
 * another with the same condition. Parameter compares the filter's numbers with the benefit's,
 * where either side may give a list or a single number.
 */
#include "lobby/benefits/BenefitRules.h"

#include <algorithm>

#include "engine/values/Contains.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/things/Qualify.h"
#include "net/ServerUtil.h"

namespace {

struct Parameter {
  const std::vector<int>& list;
  int single;

  bool IsAny() const { return list.empty() && single == -1; }
  bool Has(int value) const { return list.empty() ? single == value : Contains(list, value); }
  // True when the two have a value in common or either stands for any: {1, 2} meets {2, 3} through
  // the 2, but does not meet the single 3. A list outranks the single number beside it.
  bool Meets(const Parameter& other) const {
    if (IsAny() || other.IsAny()) return true;
    if (list.empty()) return other.Has(single);
    return std::ranges::any_of(list, [&other](int value) { return other.Has(value); });
  }
};

bool IsShown(const Benefit& benefit) {
  // Only the default rule looks at the clock; a rule other than these two shows the benefit even
  // after its time.
  if (benefit.displayRule == DisplayRule::FORCE_DISABLE) return false;
  return benefit.displayRule != DisplayRule::DEFAULT ||
         !benefit.time().IsExpiredTime(ServerUtil::serverTime());
}

std::optional<CommandData> WayToBattle(const Benefit& benefit) {
  using Category = BattleAreaInformation::Category;
  const BattleAreaData& areas = BattleAreaData::GetInstance();
  int area = -1, quest = -1;
  // The first of category, list and number that is set decides the area; with none of them it is
  // the latest main one. Category 0, list {12, 14} and number 3 give area 12.
  if (benefit.category != 0) {
    area = areas.GetLatestAreaByCategory(static_cast<Category>(benefit.category));
  } else if (!benefit.paramArray1.empty()) {
    area = benefit.paramArray1.front();
  } else if (benefit.param1 > 0) {
    area = benefit.param1;
    if (benefit.paramArray2.empty()) quest = benefit.param2;
  } else {
    area = areas.GetLatestAreaByCategory(Category::MAIN);
  }
  if (area == -1) return {};
  const auto first = BattleMapData::GetInstance().GetDataInfo_FirstQuest(area);
  return CommandData(CommandType::QUEST, area, first ? first->questID : quest);
}

}  // namespace

bool BenefitFilter::Matches(const Benefit& benefit) const {
  // Without a type the numbers are not compared either.
  if (paramType.empty()) return true;
  return benefit.paramType == paramType &&
         Parameter{paramArray1, param1}.Meets({benefit.paramArray1, benefit.param1}) &&
         Parameter{paramArray2, param2}.Meets({benefit.paramArray2, benefit.param2});
}

Benefit::List BenefitFilter::Pick(const Benefit::List& benefits, Amount amount) const {
  Benefit::List picked;
  std::vector<std::string> conditions;
  for (const auto& benefit : benefits) {
    if (!benefit || !IsShown(*benefit) || !Matches(*benefit)) continue;
    if (amount == Amount::OneOfEachCondition && Contains(conditions, benefit->condition)) continue;
    conditions.push_back(benefit->condition);
    picked.push_back(benefit);
  }
  return picked;
}

const Qualify* GrantOf(const Benefit& benefit) {
  // The order of the list decides, not the end times. The pointer leads into the player's own data
  // and must not be kept beyond a change there.
  for (const Qualify& held : ClientData::instance().myQualifies) {
    if (Contains(benefit.qualifications, held.id)) return &held;
  }
  return nullptr;
}

std::optional<CommandData> SpeedAccessOf(const Benefit& benefit) {
  if (benefit.paramType == "battle") return WayToBattle(benefit);
  if (benefit.paramType == "shop") return CommandData(CommandType::SHOP, 1, 1);
  if (benefit.paramType == "gacha") return CommandData(CommandType::GACHA, 1, 1);
  return {};
}
