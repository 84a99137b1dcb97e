/*
 * Turns benefits into a changed number and into text for the player. CalculateValue folds a list
 * of benefits into one Change: rates and additions are collected first, then the multiplier is
 * applied to the number, then the additions. GetInfo prefers the benefit's own caption and
 * otherwise joins a place and an amount, both built by the local helpers from captions whose keys
 * depend on the fields.
 */
#include "model/account/Benefit.h"

#include <cmath>
#include <cstdlib>
#include <limits>

#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"

namespace {
std::string AreaName(int areaID) { return BattleAreaData::GetInstance().GetAreaName(areaID); }

// The place where a benefit of battles applies.
std::string BattleTarget(const Benefit& benefit) {
  // The selectors are tried from widest to narrowest: category with tab, list of areas, single
  // area, single quest. The first one that is set decides the text.
  const std::string prefix = "2_lobby_benefit_info_battle_";
  const std::string anywhere = Caption::Get(prefix + "p1-1");
  if (benefit.category != 0) {
    std::string tab = benefit.filter < 0
                          ? anywhere
                          : Caption::Get("2_lobby_quest_tab_" + std::to_string(benefit.filter));
    return Caption::Get(prefix + "cf", {Caption::GetAreaCategory(benefit.category), tab});
  }
  if (!benefit.paramArray1.empty()) {
    // Only the first area of the list is named.
    return Caption::Get(prefix + "pA1", AreaName(benefit.paramArray1.front()));
  }
  if (benefit.param1 < 1) return anywhere;
  if (!benefit.paramArray2.empty() || benefit.param2 == -1) {
    return Caption::Get(prefix + "p1", AreaName(benefit.param1));
  }
  auto area = BattleAreaData::GetInstance().GetDataInfo(benefit.param1);
  auto quest = BattleMapData::GetInstance().GetDataInfo(benefit.param1, benefit.param2);
  // An unknown area or quest gives an empty text, not a half-filled caption.
  if (!area || !quest) return {};
  return Caption::Get(prefix + "p1p2", {area->GetName(), quest->GetName()});
}

// The items that drop more often.
std::string ItemNames(const std::vector<int>& ids) {
  if (ids.empty()) return "全";
  std::string names;
  for (int id : ids) {
    auto item = ItemData::GetInstance().GetDataInfo(id);
    // Unknown ids are skipped, so a list of nothing but unknown ids gives an empty text, unlike an
    // empty list.
    if (item) names += (names.empty() ? "" : "、") + item->GetName();
  }
  return names;
}

std::string CostAmount(const Benefit& benefit) {
  const std::string prefix = "2_lobby_benefit_info_point_cost_";
  // The rate is shown in tenths of the full cost: 0.8 becomes 8. It goes before the value, which
  // is shown just when the rate is at least 1.
  if (benefit.rate < 1) return Caption::Get(prefix + "rate_<", Format("{0}", benefit.rate * 10));
  if (benefit.value < 0)
    return Caption::Get(prefix + "value_-", std::to_string(std::abs(int64_t{benefit.value})));
  return Caption::Get(prefix + "invalid");
}

std::string Amount(const Benefit& benefit) {
  if (benefit.condition == "point_cost") return CostAmount(benefit);
  const std::string prefix = "2_lobby_benefit_info_" + benefit.condition;
  // Gains need a rate above 1 or a value of at least 1. A rate above 1 is shown alone, even if
  // there is a value too.
  if (benefit.rate <= 1 && benefit.value < 1) return Caption::Get(prefix + "_invalid");
  std::string items = benefit.condition == "item_gain" ? ItemNames(benefit.paramArray3) : "";
  if (benefit.rate > 1) return Caption::Get(prefix + "_>", {Format("{0}", benefit.rate), items});
  // Chances come in hundredths of a percent.
  std::string added = benefit.condition == "probability"
                          ? Format("{0}", static_cast<float>(benefit.value) / 100)
                          : std::to_string(benefit.value);
  return Caption::Get(prefix + "_+", {added, items});
}

// A double holds the sum of any two ints exactly, so nothing overflows before the cast narrows it.
int Sum(int a, int b) { return SaturatingCast<int>(static_cast<double>(a) + b); }

// Takes a float on purpose: 10 times 1.1f is exactly 11 in float, while a double would keep a tiny
// excess and round up to 12.
int RoundUp(float product) {
  if (std::isinf(product) && product > 0) return std::numeric_limits<int>::min();
  return SaturatingCast<int>(std::ceil(product));
}
}  // namespace

// The list must hold no null. With now = 10, one benefit of rate 1.5 and one of rate 1 and value 2
// give 15 + 2 = 17.
Benefit::Change Benefit::CalculateValue(int now, const List& list) {
  Change change{now};
  for (const auto& benefit : list) {
    if (benefit->rate != 1) change.rate += benefit->rate;
    change.added = Sum(change.added, benefit->value);
  }
  // A sum of 0 means that no multiplier applies, so the number stays as it was instead of becoming
  // 0.
  if (change.rate != 0) {
    change.value = RoundUp(static_cast<float>(change.rate) * static_cast<float>(now));
  }
  change.value = Sum(change.value, change.added);
  change.hasChanged = change.rate != 0 || change.added != 0;
  return change;
}

std::string Benefit::GetInfo() const {
  std::string own = LanguageLoader::GetInstance().GetCaption(info);
  if (!own.empty()) return own;
  std::string combined = "2_lobby_benefit_combine_" + condition + "_" + paramType;
  if (LanguageLoader::GetInstance().IsEmptyCaption(combined)) {
    combined = "2_lobby_benefit_combine_default";
  }
  return Caption::Get(combined, {paramType == "battle" ? BattleTarget(*this) : "", Amount(*this)});
}

bool Benefit::GetSprite(Sprite* sprite) const {
  return SerialDataInfo::GetSprite(sprite, atlasName, iconName);
}
