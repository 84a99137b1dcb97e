/*
 * Works out what pieces of equipment are worth and makes sort keys, filter answers and texts from
 * their records. AddPiece is the shared path to a piece's full stats: GetStatus gives the grown
 * stats, BuildData the affixes and GetCustomizeAbility the customisations. Both the total for a
 * card and the sorting by a stat go through it, so they agree. GetAbilityList and GetAbilityString
 * use GetStatus alone and therefore show neither affixes nor customisations. Curve steps that are
 * not found add nothing.
 */
#include "masterdata/equipment/EquipmentData.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "masterdata/FilterQuery.h"
#include "masterdata/SortKey.h"
#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/equipment/BuildData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/VariedStat.h"
#include "masterdata/skills/AttributeKey.h"
#include "masterdata/skills/Strength.h"

REGISTER_TABLE(EquipmentData, "Equipment.json");

namespace {

using AbilityStatus::ForDouble;
using AbilityStatus::MergeAbility;
using Info = EquipmentInformation;

// What each enhancement adds to a rate.
constexpr struct {
  // Pairs of member pointers, so that one loop in GetStatus serves them all. A rate without a row
  // here grows only through the curve steps.
  double ForDouble::* rate;
  double Info::* perLevel;
} kRateGrowth[] = {
    {&ForDouble::criRate, &Info::criRateEnhanceBonusRate},
    {&ForDouble::criRateReduce, &Info::criRateReduceEnhanceBonusRate},
    {&ForDouble::criDamageRate, &Info::criDamageRateEnhanceBonusRate},
    {&ForDouble::criDamageRateReduce, &Info::criDamageRateEnhanceBonusRateReduce},
    {&ForDouble::skillPowerRate, &Info::skillPowerRateEnhanceBonusRate},
    {&ForDouble::skillPowerRateReduce, &Info::skillPowerRateReduceEnhanceBonusRate},
    {&ForDouble::damageReduceRate, &Info::damageReduceRateEnhanceBonusRate},
    {&ForDouble::damageReduceRateReduce, &Info::damageReduceRateReduceEnhanceBonusRate},
    {&ForDouble::penetrationReduce, &Info::penetrationReduceEnhanceBonusRate},
};

// What a piece is worth now: what it has grown to, its affixes and its customisations. Added up in
// this order, so that every client gets the same last digit.
void AddPiece(const Asset& piece, const Info& info, ForDouble& total) {
  MergeAbility(total,
               info.GetStatus(piece.GetAttribute(AttributeKey::Equip::enhance), piece.limit,
                              piece.rare, piece.GetAttribute(AttributeKey::Equip::enhanceBonus)));
  MergeAbility(total, BuildData::GetInstance().GetStatus(piece));
  // There is no value at all for equipment that cannot be customised.
  if (auto customized = info.GetCustomizeAbility(piece)) MergeAbility(total, *customized);
}

bool IsWorn(const Info& info) {
  auto type = info.equipType();
  // A piece whose type has no record counts as worn.
  return !type || !type->isntEquipment;
}

// Texts are compared letter by letter: a negative value is moved up by more than any stat, so that
// the lowest one still comes first, and stands before all others.
std::string SortTextOf(double value, const std::string& assetID) {
  constexpr double kAboveStats = 1e8;
  bool isNegative = value < 0;
  // For example, -5 becomes 99999995 and -3 becomes 99999997, both behind "0_", so -5 sorts before
  // -3 and both before 0, which starts with "1_".
  return (isNegative ? "0_" : "1_") + SortKey(isNegative ? value + kAboveStats : value, assetID);
}

}  // namespace

RecordPtr<EquipTypeInformation> EquipmentInformation::equipType() const {
  return EquipTypeData::GetInstance().GetDataInfo(type);
}

ForDouble EquipmentInformation::GetStatus(int enhance, int limit_now, int rare_now,
                                          int enhanceBonus) const {
  // Starts from a copy of the written stats; the record itself is not changed.
  ForDouble status = *this;
  auto addStep = [&](int type1, int type2, int ordinal) {
    auto step = CurveAbilityData::GetInstance().GetDataInfo(type1, type2, ordinal);
    if (step) MergeAbility(status, *step);
  };
  // The curve steps have to come before the enhancement below: a stat that a step lifts to 1 or
  // more then also gets the enhancement bonus.
  addStep(curveAbilityType1_enhance, curveAbilityType2_enhance, enhance);
  addStep(curveAbilityType1_limitBreak, curveAbilityType2_limitBreak, limit_now);
  // Here the rarity of the piece selects the row, and -1 means that there is no such curve.
  if (abCurve_enhanceBonus != -1) addStep(abCurve_enhanceBonus, rare_now, enhanceBonus);

  for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
    if (stat.IsRate()) continue;
    double& value = status.*stat.real;
    // Enhancing gives nothing to a stat that the piece does not have.
    value = value < 1 ? 0 : RoundToInt(enhanceBonusRate * enhance + value);
  }
  for (const auto& [rate, perLevel] : kRateGrowth) {
    // Growth may be negative, but the rate stops at 0: 0.05 with -0.01 per level at enhancement 8
    // would be -0.03 and becomes 0. Rates are not rounded here.
    status.*rate = std::max(0.0, status.*rate + this->*perLevel * enhance);
  }
  return status;
}

OrderedMap<std::string, float> EquipmentInformation::GetAbilityList(int enhance, int limit_now,
                                                                    int rare_now,
                                                                    int enhanceBonus) const {
  OrderedMap<std::string, float> list;
  ForDouble status = GetStatus(enhance, limit_now, rare_now, enhanceBonus);
  for (const auto& [stat, value] : status.GetAbilityList()) {
    // Stats of 0 are left out, so the list holds only what the piece changes.
    if (value != 0) list[stat] = static_cast<float>(value);
  }
  return list;
}

std::string EquipmentInformation::GetAbilityString(int enhance, int limit_now, int rare_now,
                                                   int enhanceBonus) const {
  std::string text = GetStatus(enhance, limit_now, rare_now, enhanceBonus).GetAbilityString();
  // With no stats to tell, a caption stands in, so the caller gets a text to show.
  return text.empty() ? Caption::Get("2_lobby_character_equipEnhance_empty") : text;
}

int EquipmentInformation::GetEnhanceMax(int rare_now) const {
  // A maximum written for the piece wins over the one that follows from rarity.
  if (max_enhance > 0) return max_enhance;
  ConfigIntData& config = ConfigIntData::GetInstance();
  // With a default of 20 and 5 per rarity, a piece of rarity 3 gets 20 + 10 - 1 = 29. If both
  // settings are 0, rarity does not matter and the result of -1 is turned into 0.
  int max = config.GetConfig("equipLvMax_rareUp_defaultLevelMax") +
            config.GetConfig("equipLvMax_rareUp_levelAddPerRare") * (rare_now - 1) - 1;
  return max == -1 ? 0 : max;
}

std::vector<Stuff> EquipmentInformation::GetSellResult(int stuffMax_equipSell) const {
  std::vector<Stuff> result;
  for (const Stuff& line : {Stuff(id_sell1, amount_sell1), Stuff(id_sell2, amount_sell2)}) {
    // The limit counts the lines looked at, not those kept: with 1 only the first line is
    // considered, even if it is empty. A limit of 0 or less gives an empty list.
    if (stuffMax_equipSell-- <= 0) break;
    if (line.id != -1 && line.amount >= 1) result.push_back(line);
  }
  return result;
}

std::optional<double> EquipmentInformation::SortedStat(std::string_view sortType,
                                                       const Asset& asset) const {
  // Adding up a piece takes several table lookups, so it is done only once the sort type is known
  // to need it.
  auto total = [&] {
    ForDouble status;
    AddPiece(asset, *this, status);
    return status;
  };
  if (sortType == "BP") return StrengthOf(total());
  const AbilityStatus::Stat* stat = AbilityStatus::FindStat(sortType);
  // No value tells GetSortUID that the sort type is not a stat, so that it goes on to its other
  // keys.
  if (!stat) return {};
  double value = total().*stat->real;
  // Rates are sorted as percentages with two decimals, so 0.1234 gives 12.34; other stats are
  // rounded to whole numbers.
  return stat->IsRate() ? RoundHalfEven(value * 100, 2) : RoundToInt(value);
}

std::string EquipmentInformation::GetSortUID(std::string_view sortType, int, const Asset* asset,
                                             double& abilityValue) const {
  // Stays -1 unless the sort is by strength or by a stat; only then does the caller get a value
  // through it.
  abilityValue = -1;
  // Without a piece only the record can be sorted, by its order and then by its id.
  if (!asset) return Format("{0:00000}_{1:00000}_", order, id);
  const std::string& assetID = asset->assetID;
  // The instance id alone is the key here, without order or type in front.
  if (sortType == "GAIN") return assetID;

  if (auto stat = SortedStat(sortType, *asset)) {
    abilityValue = *stat;
    return SortTextOf(*stat, assetID);
  }

  using namespace AttributeKey::Equip;
  // These come from the piece itself, except the type, which is the record's. The instance id goes
  // into the key as well, to tell pieces with equal numbers apart.
  const std::pair<std::string_view, int> numbers[] = {
      {"RARE", asset->rare},
      {"LIMIT", asset->limit},
      {"ENHANCE", asset->GetAttribute(enhance)},
      {"ENHANCEBONUS", asset->GetAttribute(enhanceBonus)},
      {"EQUIPTYPE", type},
  };
  for (const auto& [name, number] : numbers) {
    if (name == sortType) return SortKey(number, assetID);
  }

  int prefix = asset->GetAttribute(buildID);
  int suffix = asset->GetAttribute(buildID_suffix);
  constexpr char kBuilds[] = "{0:000000}_{1:000000}_{2:000000}_{3:0000}";
  // The two sorts differ in which affix leads; the other one decides between pieces that share the
  // first.
  if (sortType == "EQUIPBUILD_0") return Format(kBuilds, prefix, suffix, id, assetID);
  if (sortType == "EQUIPBUILD_1") return Format(kBuilds, suffix, prefix, id, assetID);
  // An unknown sort type ends here and gives the default order of the table, with the instance id
  // last.
  return Format("{0:00000}_{1:00000}_{2}", order, id, assetID);
}

bool EquipmentInformation::CanDisplay(const std::vector<std::string>& filterList,
                                      const Asset* asset, bool isIntersection) const {
  // Yes-or-no keys answer 1 or 0, and without a piece they answer 0. Keys not known here answer
  // -1.
  auto valueOf = [&](std::string_view key, const FilterQuery::Chosen&) -> int {
    if (key == "RARE") return rare;
    if (key == "EQUIPTYPE") return type;
    if (key == "EQUIPBUILD") {
      return asset &&
             BuildData::HasBuildID(asset->GetAttribute(AttributeKey::Equip::buildID),
                                   asset->GetAttribute(AttributeKey::Equip::buildID_suffix));
    }
    if (key == "EQUIPSTATE") return asset && !asset->bindingAssetID.empty();
    return -1;
  };
  return FilterQuery(filterList).CheckMatch(valueOf, isIntersection);
}

bool EquipmentInformation::CanRefreshBuild() const {
  // One of the two gacha ids is enough, but there must also be a refine type.
  return (regachaID_prefix > 0 || regachaID_suffix > 0) && !refineType_regacha.empty();
}

bool EquipmentInformation::CanCustomize() const {
  return max_customize >= 1 && refineType_customize >= 1 && grade_customize >= 1 &&
         !curveAbility_customize.empty();
}

std::optional<ForDouble> EquipmentInformation::GetCustomizeAbility(const Asset& asset) const {
  // No value means that this equipment cannot be customised. A piece that could be but has no
  // customisation yet gives stats of 0 instead.
  if (!CanCustomize()) return {};
  std::vector<Customize> specialize;
  // Slots count from 1, and the number becomes part of the attribute names. A slot counts only
  // when both its curve and its grade are there; a half-filled one is passed over.
  for (int slot = 1; slot <= max_customize; ++slot) {
    std::string curveIndex = Format(AttributeKey::Equip::customize_curveIndex, slot);
    std::string grade = Format(AttributeKey::Equip::customize_grade, slot);
    if (asset.IsAttributeExists(curveIndex) && asset.IsAttributeExists(grade)) {
      specialize.push_back({slot, asset.GetAttribute(curveIndex), asset.GetAttribute(grade)});
    }
  }
  return GetCustomizeAbility(asset.rare, specialize);
}

std::optional<ForDouble> EquipmentInformation::GetCustomizeAbility(
    int rare, const std::vector<Customize>& specialize) const {
  if (!CanCustomize()) return {};
  ForDouble status;
  for (const Customize& customize : specialize) {
    // The index counts from 0 and comes from the piece's attributes, so it is checked before use.
    // The range test comes first because a negative number would turn into a huge one in the cast.
    // A bad slot is logged and skipped, and the others still count.
    if (!std::in_range<size_t>(customize.curveIndex) ||
        static_cast<size_t>(customize.curveIndex) >= curveAbility_customize.size()) {
      LogWarning(Format("Equip({0}) AbilityCurve index error, val idx:{1}, curve size:{2}", id,
                        customize.slot, curveAbility_customize.size()));
      continue;
    }
    // The piece's rarity and the slot choose the row, so the same curve can give different stats
    // in different slots.
    auto step = CurveAbilityData::GetInstance().GetDataInfo(
        curveAbility_customize[customize.curveIndex], rare, customize.slot);
    if (!step) continue;
    for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
      status.*stat.real +=
          CustomizeRandom(stat.name, customize.grade, stat.Of(*step), !stat.IsRate());
    }
  }
  return status;
}

double EquipmentInformation::CustomizeRandom(std::string_view ability, int gradeRandom,
                                             double origValue, bool isInt) const {
  if (ability.empty() || origValue == 0) return 0;
  // Without grades there is nothing to vary, so the written value counts.
  if (grade_customize < 1) return origValue;
  // The offset is 0 at the top grade and negative below it: grade 3 of 5 gives -2. Grades count
  // from 1 here, unlike the rolls in BuildData, which count from 0.
  return VariedStat("equipCustomize_random_config_", ability, origValue,
                    gradeRandom - grade_customize, grade_customize, isInt);
}

void EquipmentData::Loaded(Records& records) {
  for (Info& info : records) {
    // Each piece carries its own id as a tag, so a search by tag can also find a single piece. An
    // id that is already among the tags is not added twice.
    if (info.id != 0 && !Contains(info.tag, info.id)) info.tag.push_back(info.id);
  }
}

AssetList EquipmentData::GetFakeAssetList() const {
  AssetList list;
  for (const Info& info : *GetTable()) {
    auto asset = std::make_shared<Asset>();
    // The record's id also serves as the instance id. Only the id and rarity are filled in, so the
    // piece has no enhancement, affixes or customisations of its own.
    asset->assetID = std::to_string(info.id);
    asset->id = info.id;
    asset->rare = info.rare;
    list.push_back(asset);
  }
  return list;
}

ValueRange EquipmentData::GetRareRange() const {
  ValueRange range;
  for (const Info& info : *GetTable()) {
    // Records with a negative order do not widen the range.
    if (info.order >= 0) range.Include(info.rare);
  }
  return range;
}

ForDouble EquipmentData::GetAbilityByCard(const Card& card, bool isShowIsntEquip) {
  // The same flag goes to the card's list and to the sum below; both have to agree, or pieces that
  // the card lists would be dropped again.
  WornEquipment worn = card.GetEquipList(isShowIsntEquip);
  return GetAbility(worn.equips, worn.infos, isShowIsntEquip);
}

ForDouble EquipmentData::GetAbility(const AssetList& equips, const Infos& infos,
                                    bool isShowIsntEquip) {
  auto infoOf = [&](int id) {
    // Records handed in replace the table completely: a piece whose id is not among them adds
    // nothing, even if the table knows it. They are matched by id, not by position.
    if (infos.empty()) return GetInstance().GetDataInfo(id);
    auto found = std::ranges::find(infos, id, [](const auto& info) { return info->id; });
    return found == infos.end() ? nullptr : *found;
  };
  ForDouble total;
  for (const auto& equip : equips) {
    auto info = infoOf(equip->id);
    // Pieces without a record are skipped, and so are those not worn unless they are asked for.
    if (info && (isShowIsntEquip || IsWorn(*info))) AddPiece(*equip, *info, total);
  }
  return total;
}

double EquipmentData::GetEnhanceBonusRate(double origEnhanceBonusRate, int curveType,
                                          int enhanceBonus) {
  if (curveType <= 0) return origEnhanceBonusRate;
  auto step = CurveData::GetInstance().GetDataInfo(curveType, enhanceBonus);
  return GetEnhanceBonusRate(origEnhanceBonusRate, step.get());
}

double EquipmentData::GetEnhanceBonusRate(double origEnhanceBonusRate,
                                          const CurveInformation* curveInfo) {
  // The curve's parameter is in thousandths: 50 adds 0.05 to the rate.
  return curveInfo ? origEnhanceBonusRate + curveInfo->param / 1000.0f : origEnhanceBonusRate;
}

EquipmentData::DetailUI EquipmentData::GetEquipDetailUI(int equipID, const Info* info) {
  // Declared out here so that the record stays alive while `info` points to it.
  RecordPtr<Info> found;
  if (!info) info = (found = GetInstance().GetDataInfo(equipID)).get();
  // An unknown id falls back to the screen of ordinary equipment. The same key with two endings
  // then names the bundle and the asset.
  std::string key =
      info && !IsWorn(*info) ? "2_lobby_asset_equipCardInfo_ui" : "2_lobby_asset_equipInfo_ui";
  ConfigStringData& config = ConfigStringData::GetInstance();
  return {config.GetConfig(key + "Bundle"), config.GetConfig(key + "Asset")};
}
