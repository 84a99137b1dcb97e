/*
 * Answers what an owned card is worth and looks like by joining the card's own numbers and
 * attributes with the master data tables and, for worn pieces, the current account. InfoOf
 * supplies the record where a caller may already hold it; other lookups go to the tables directly.
 * The list of worn pieces is the base for both the active builds and the weapon shown in battle.
 * Bonuses from bond and potentials are worked out separately and merged at the end. Nothing is
 * cached, and after construction only SetLevel changes the card.
 */
#include "masterdata/cards/Card.h"

#include <algorithm>
#include <cmath>

#include "masterdata/AccountPort.h"
#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CardPotentialData.h"
#include "masterdata/equipment/BuildData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/skills/AttributeKey.h"

namespace {
// The record that the caller has, or the card's own.
class InfoOf {
 public:
  // A record given by the caller is only pointed to, so it must outlive this object. A record
  // looked up here is held by `own_`, which keeps `info_` valid until the object goes.
  InfoOf(const Card& card, const CardInformation* given) : info_(given) {
    if (given) return;
    own_ = CardData::GetInstance().GetDataInfo(card.id);
    info_ = own_.get();
  }
  explicit operator bool() const { return info_; }
  const CardInformation* operator->() const { return info_; }

 private:
  RecordPtr<CardInformation> own_;
  const CardInformation* info_;
};

bool IsntEquipment(const EquipmentInformation& info) {
  auto type = info.equipType();
  return type && type->isntEquipment;
}

AbilityStatus::ForDouble KizunaAbility(int kizunaLevel) {
  // Bond level 1 is the starting point and adds nothing; level 5 adds four steps.
  int levels = kizunaLevel - 1;
  auto isGranted = [](std::string_view, double perLevel) {
    return perLevel != 0 && perLevel != -1;
  };
  // The cast to float absorbs tiny errors of double before rounding down: 100 steps of 0.29 give
  // 28.999999999999996, which would floor to 28 but becomes 29 as a float. Stats that
  // IsTargetAbilityDouble accepts keep their fraction.
  auto grown = [levels](std::string_view stat, double perLevel) -> double {
    double sum = levels * perLevel;
    return AbilityStatus::IsTargetAbilityDouble(stat) ? sum : std::floor(static_cast<float>(sum));
  };
  // Marks a stat that the bond does not raise. GetAllAttributeExtraAbility has to remove this mark
  // before it adds anything up.
  auto none = [](std::string_view, double) { return -1.0; };
  AbilityStatus::ForDouble status;
  return MergeAbility(status,
                      AbilityStatus::GetConfig("ability_add_from_kizuna", isGranted, grown, none));
}

AbilityStatus::ForDouble PotentialAbility(const Card& card) {
  AbilityStatus::ForDouble status;
  auto info = CardData::GetInstance().GetDataInfo(card.id);
  if (!info) return status;
  for (const auto& potential :
       CardPotentialData::GetInstance().GetDataInfosByType(info->potentialType)) {
    // Each potential keeps its level in an attribute of its own, whose key is the common prefix
    // followed by the potential's id.
    int level = card.GetAttribute(AttributeKey::Card::potential + std::to_string(potential->id));
    auto step = CurveAbilityData::GetInstance().GetDataInfo(potential->curveAbilityType1,
                                                            potential->curveAbilityType2, level);
    // A level without a row in the curve table adds nothing.
    if (step) MergeAbility(status, *step);
  }
  return status;
}
}  // namespace

Card::Card(std::string assetID, int id, int rare, int limit, int experience, int cardType)
    : experience(experience), cardType(cardType) {
  // These fields belong to Asset, so the initializer list of Card cannot set them.
  this->assetID = std::move(assetID);
  this->id = id;
  this->rare = rare;
  this->limit = limit;
}

int Card::GetLevel(const CardInformation* given) const {
  InfoOf info(*this, given);
  return info ? ExpCurveData::GetInstance().GetLevelByExp(experience, info->expCurve) : 1;
}

void Card::SetLevel(int level, const CardInformation* given) {
  InfoOf info(*this, given);
  // Without a record there is no curve to convert the level by, and the experience stays as it is.
  if (!info) return;
  experience = ExpCurveData::GetInstance().GetMostExpOfLevel(level, info->expCurve);
}

int Card::GetKizunaLevel(const CardInformation* given) const {
  InfoOf info(*this, given);
  if (!info) return 1;
  return ExpCurveData::GetInstance().GetLevelByExp(GetAttribute(AttributeKey::Card::kizuna),
                                                   info->GetKizunaCurve());
}

int Card::GetCost(const CardInformation* given) const {
  InfoOf info(*this, given);
  return info ? info->baseCost : 0;
}

WornEquipment Card::GetEquipList(bool isShowIsntEquip) const {
  WornEquipment worn;
  auto assetIDs = GetReferenceListByKey(AttributeKey::Card::weaponSlot);
  for (const auto& asset : AccountPort::Current().assets(assetIDs)) {
    // Two copies of the same equipment give two entries in `equips` but share one in `infos`, so a
    // record already found is reused.
    auto known = std::find_if(worn.infos.begin(), worn.infos.end(),
                              [&asset](const auto& info) { return info->id == asset->id; });
    bool isNew = known == worn.infos.end();
    auto info = isNew ? EquipmentData::GetInstance().GetDataInfo(asset->id) : *known;
    // A piece without a record is left out of both lists, whatever the flag says.
    if (!info || (!isShowIsntEquip && IsntEquipment(*info))) continue;
    worn.equips.push_back(asset);
    if (isNew) worn.infos.push_back(info);
  }
  return worn;
}

std::vector<int> Card::GetActiveBuilds(bool isShowIsntEquip) const {
  return GetActiveBuilds(GetEquipList(isShowIsntEquip).equips);
}

// Counts pieces for each build and keeps the builds that reach their `conditionNumber`: with a
// condition of 3, two pieces give nothing and three activate it. Copies of the same equipment
// count separately, and ids of 0 or below count for no build.
std::vector<int> Card::GetActiveBuilds(const AssetList& equips) {
  OrderedMap<int, int> pieces;
  for (const auto& equip : equips) {
    int buildID = equip->GetAttribute(AttributeKey::Equip::buildID);
    if (buildID > 0) ++pieces[buildID];
  }
  std::vector<int> active;
  for (const auto& [buildID, count] : pieces) {
    auto info = BuildData::GetInstance().GetDataInfo(buildID);
    if (info && count >= info->conditionNumber) active.push_back(buildID);
  }
  return active;
}

CardWeapon Card::GetWeapon(std::string_view teamType) const {
  // Asks for the pieces marked as no equipment too, because some of them are weapons that count in
  // a "worldboss" battle. The first weapon that fits wins, in the order of the worn pieces.
  for (const auto& info : GetEquipList(true).infos) {
    auto type = info->equipType();
    if (!type || !type->isWeapon) continue;
    if (type->isntEquipment && teamType != "worldboss") continue;
    return {info->bundle3D_main, info->asset3D_main, info->bundle3D_sub, info->asset3D_sub};
  }
  return {};
}

std::shared_ptr<const CardInformation> Card::GetSkinInfo() const {
  CardData& cards = CardData::GetInstance();
  int skin = GetAttribute(AttributeKey::Card::skin);
  // The skin attribute names an item, and the item's `param2` names the card whose look it gives.
  // A break anywhere in this chain leads back to the card's own record, which can itself be null.
  auto item = skin != 0 ? ItemData::GetInstance().GetDataInfo(skin) : nullptr;
  auto info = item && item->param2 != 0 ? cards.GetDataInfo(item->param2) : nullptr;
  return info ? info : cards.GetDataInfo(id);
}

AbilityStatus::ForDouble Card::GetAttributeExtraAbility(std::string_view attributeKey) const {
  if (attributeKey == AttributeKey::Card::kizuna) return KizunaAbility(GetKizunaLevel());
  if (attributeKey == AttributeKey::Card::potential) return PotentialAbility(*this);
  return {};
}

AbilityStatus::ForDouble Card::GetAllAttributeExtraAbility() const {
  AbilityStatus::ForDouble bond = GetAttributeExtraAbility(AttributeKey::Card::kizuna);
  // Turns the -1 of stats that the bond does not raise into 0, so that the mark is not merged as a
  // real loss of one point.
  for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
    bond.*stat.real = std::max(bond.*stat.real, 0.0);
  }
  AbilityStatus::ForDouble sum;
  MergeAbility(sum, bond);
  return MergeAbility(sum, GetAttributeExtraAbility(AttributeKey::Card::potential));
}
