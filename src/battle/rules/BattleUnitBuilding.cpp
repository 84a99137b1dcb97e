// How a unit comes from the quest's map, the card's record, its owner's account and the owned card.
#include <algorithm>

#include "battle/rules/BattleFormula.h"
#include "battle/rules/BattleUnitData.h"
#include "core/settings/ProjectConfig.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/GetStatusInput.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "masterdata/skills/AttributeKey.h"
#include "masterdata/skills/SkillData.h"
#include "model/social/PlayerData.h"

namespace {
constexpr int kUnset = -1;

// Only -1 counts as unset, so 0 is a real override: a point with limit 0 gives 0 even when the
// owned card has 3.
int Or(int value, int fallback) { return value != kUnset ? value : fallback; }

// The card is one of the point's, so it has no asset of its own.
std::string MadeUpAssetID(const BattleMapInformation& map, const BattleMapPoint& point) {
  // The number in the ID is the place of the first point with the same x and y, so the same map
  // gives the same ID each time.
  auto found = std::find_if(map.pointObject.begin(), map.pointObject.end(), [&](const auto& other) {
    return other.x == point.x && other.y == point.y;
  });
  auto index = found == map.pointObject.end() ? -1 : found - map.pointObject.begin();
  return Format("NPC_{0}_{1:0000}", static_cast<int>(point.type), index);
}

// The owner's pieces that the card wears, in the order of the owner's list, and their records.
WornEquipment FindWorn(const Card& card, const PlayerData& owner, bool isShowIsntEquip) {
  WornEquipment worn;
  std::vector<std::string> slots = card.GetReferenceListByKey(AttributeKey::Card::weaponSlot);
  size_t found = 0;
  for (const auto& asset : owner.assets) {
    // Once as many pieces are found as the card has slots, the rest of the owner's list cannot add
    // more.
    if (found == slots.size()) break;
    if (!Contains(slots, asset->assetID)) continue;
    ++found;
    // Two pieces with the same id share one record: equips then holds both pieces, infos a single
    // entry.
    auto known = std::find_if(worn.infos.begin(), worn.infos.end(),
                              [&](const auto& info) { return info->id == asset->id; });
    bool isKnown = known != worn.infos.end();
    auto info = isKnown ? *known : EquipmentData::GetInstance().GetDataInfo(asset->id);
    // A piece without a record goes into neither list. TakeStats relies on this when it looks up
    // the record of each worn piece.
    if (!info) continue;
    auto type = info->equipType();
    if (!isShowIsntEquip && type && type->isntEquipment) continue;
    worn.equips.push_back(asset);
    if (!isKnown) worn.infos.push_back(info);
  }
  return worn;
}
}  // namespace

// The order of the steps matters. TakeLooks sets the id that a made-up card is built with,
// TakeCard settles level, limit and rarity, TakeStats computes from that card, SetAbility lays the
// point's overrides over the result, and TakeSkills reads the skill power rate from it. Without a
// point or a card record the unit keeps its defaults.
BattleUnitData::BattleUnitData(const BattleMapInformation* map, const BattleMapPoint* point,
                               RecordPtr<CardInformation> cardInfo,
                               std::shared_ptr<const PlayerData> playerData,
                               std::shared_ptr<Card> cardStatus)
    : BattleUnitData() {
  if (!point) return;
  // A record handed in by the caller wins over the point's id.
  if (!cardInfo && point->id != kUnset) cardInfo = CardData::GetInstance().GetDataInfo(point->id);
  if (!cardInfo) {
    LogWarning(Format("CardData is missing, point at ({0}, {1}), specify id is {2}.", point->x,
                      point->y, point->id));
    return;
  }
  infoRef = std::move(cardInfo);
  playerDataRef = std::move(playerData);
  TakeLooks(*point);

  Card card = TakeCard(map, *point, cardStatus.get());
  std::string teamType = map ? map->teamType() : "";
  // Pieces whose type is marked as no equipment count toward the stats only with this setting or
  // in a world boss battle.
  TakeStats(card, ProjectConfig::DEFAULT_PROFILE_SHOW_ISNTEQUIP_ABILITY || teamType == "worldboss");
  SetAbility(*point);
  TakeSkills(*point, card);

  CardWeapon weapon = card.GetWeapon(teamType);
  WeaponBundlePath_main = weapon.bundleMain;
  WeaponPath_main = weapon.assetMain;
  WeaponBundlePath_sub = weapon.bundleSub;
  WeaponPath_sub = weapon.assetSub;
}

void BattleUnitData::TakeLooks(const BattleMapPoint& point) {
  const CardInformation& info = *infoRef;
  id = info.id;
  x = point.x;
  y = point.y;
  z = point.z;
  Team = static_cast<int>(point.type);
  cv = info.cv;
  elem = info.elem;
  job = info.job;

  // The avatar's figures depend on the player's gender.
  auto assetName = [&](const std::string& name) {
    return info.isMain ? CardInformation::GetMainCardAsset(name) : name;
  };
  SpinePath = assetName(info.btSpineAsset);
  IconPath = assetName(info.btIconAsset);
  SpineSkin = info.btSpineSkin;
  SpineBundlePath = info.btSpineBundle;
  IconBundlePath = info.btIconBundle;
  // Without player data there is no owner, and the name is asked for with a null profile.
  const UserInfo* owner = playerDataRef ? playerDataRef->profile.get() : nullptr;
  Name = point.HasOverwirteName() ? point.GetName() : info.GetName(owner);

  isAbsolutePos = point.isAbsolutePos;
  isCannotBeMoved = point.isCannotBeMoved;
  isBoss = point.isBoss;
  isShadow = point.isShadow;
  laneIndex = point.laneIndex;
  // The start position comes from the point only when it is marked absolute, otherwise from the
  // card's record.
  initPos = isAbsolutePos ? point.absoluteInitPos : info.initPos;
  radius = info.radius;
  attackRange = info.attackRange;
  startSkillSequence = info.startSkillSequence;
  loopSkillSequence = info.loopSkillSequence;
  // Values below 1 on the point mean no override here, unlike the fields where only -1 does.
  actionTimes = point.actionTimes >= 1 ? point.actionTimes : info.actionTimes;
}

// The owned card, or one made up, as this battle has it.
Card BattleUnitData::TakeCard(const BattleMapInformation* map, const BattleMapPoint& point,
                              Card* cardStatus) {
  const CardInformation& info = *infoRef;
  // An owned card brings its own asset ID; a made-up one needs the map, and with neither the ID
  // stays as it was.
  if (cardStatus) {
    assetID = cardStatus->assetID;
  } else if (map) {
    assetID = MadeUpAssetID(*map, point);
  }

  if (point.level != kUnset) {
    level = point.level;
    // This writes to the caller's card, not to a copy, so the point's level stays on it after the
    // unit is built. Rarity and limit below are set on the copy alone.
    if (cardStatus) cardStatus->SetLevel(level, &info);
  } else if (cardStatus) {
    level = cardStatus->GetLevel(&info);
  } else if (map) {
    level = map->level;
  }
  limit = Or(point.limit, cardStatus ? cardStatus->limit : 0);
  rare = Or(point.rare, cardStatus ? cardStatus->rare : info.rare);

  if (!cardStatus) {
    // The card is made from experience rather than from a level, so the level is turned into
    // experience on the card's own curve.
    int experience = ExpCurveData::GetInstance().GetMostExpOfLevel(level, info.expCurve);
    return Card(assetID, id, rare, limit, experience, 0);
  }
  Card card = *cardStatus;
  card.rare = rare;
  card.limit = limit;
  return card;
}

void BattleUnitData::TakeStats(const Card& card, bool isShowIsntEquip) {
  GetStatusInput input(card);
  input.isShowIsntEquip = isShowIsntEquip;
  // The list must exist even without an owner, because the builds below are read from it.
  input.equips.emplace();
  if (playerDataRef) {
    WornEquipment worn = FindWorn(card, *playerDataRef, isShowIsntEquip);
    for (const auto& piece : worn.equips) {
      auto info = std::find_if(worn.infos.begin(), worn.infos.end(),
                               [&](const auto& known) { return known->id == piece->id; });
      const std::vector<int>& tags = (*info)->tag;
      // Tags are added for each piece, so two pieces with the same id add their tags twice.
      bossKillerTags.insert(bossKillerTags.end(), tags.begin(), tags.end());
    }
    // The lists are moved only now, since the loop above still reads them.
    input.equips = std::move(worn.equips);
    input.equips_info = std::move(worn.infos);
    // The input only points to the items and the profile; playerDataRef keeps them alive during
    // the computation.
    input.items = &playerDataRef->items;
    input.profile = playerDataRef->profile.get();
  }
  buildIDs = Card::GetActiveBuilds(*input.equips);
  status_all = std::make_shared<AbilityStatus::ForDouble>(infoRef->GetStatus_all(input));
  status_all_int = std::make_shared<AbilityStatus::ForInt>(AbilityStatus::ParseToInt(*status_all));
}

// Fills the battle values from the point's overrides, or from the computed stats where the point
// sets none. It needs status_all and status_all_int, and running it again starts hp, mp and shield
// afresh.
void BattleUnitData::SetAbility(const BattleMapPoint& point) {
  const AbilityStatus::ForInt& own = *status_all_int;
  int hitPoints = Or(point.hp, own.hp);
  if (point.hpMultiple != kUnset) {
    // The factor applies to the point's hp as well as to the card's own, and a half goes to the
    // even neighbour: 667 hp with a factor of 1.5 is 1000.5 and becomes 1000.
    hitPoints = BattleFormula::ToInt(point.hpMultiple * hitPoints);
  }
  hp = hitPoints;
  // Without an override the maximum is the hp after the factor, so the unit starts at full health.
  maxHp = Or(point.maxHp, hitPoints);
  mp = Or(point.mp, own.mp);
  shield = 0;
  atk = Or(point.atk, own.atk);
  def = Or(point.def, own.def);
  agi = Or(point.agi, own.agi);
  mag = Or(point.mag, own.mag);
  mdef = Or(point.mdef, own.mdef);
  for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
    // Rates have no field of their own here. They are overridden in the real-valued stats, where
    // MakeSkill reads the skill power rate.
    if (stat.IsRate() && stat.Of(point) != kUnset) (*status_all).*stat.real = stat.Of(point);
  }
}

// Adds a memory's stats and passive skills to a unit already built. Since SetAbility runs again,
// the point's overrides win over the merged stats and hp, mp and shield are reset, so this belongs
// before the battle starts.
void BattleUnitData::MergeBattleUnit(const BattleUnitData& memory, const BattleMapPoint& point) {
  if (!status_all || !memory.status_all) return;
  AbilityStatus::MergeAbility(*status_all, AbilityStatus::ParseToInt(*memory.status_all));
  // The whole numbers must be derived anew, because SetAbility takes hp, atk and the like from
  // them and not from the real values.
  status_all_int = std::make_shared<AbilityStatus::ForInt>(AbilityStatus::ParseToInt(*status_all));
  SetAbility(point);
  for (const auto& skill : memory.passiveSkillList) memorySkillList[memory.id] = skill;
}

// ---- Skills

std::shared_ptr<BattleSkillData> BattleUnitData::MakeSkill(int skillID, int enhance) const {
  auto skill = std::make_shared<BattleSkillData>(skillID, enhance);
  // The rate is copied into the skill, so the stats and the point's overrides must be settled
  // before.
  skill->PowerRate = status_all->skillPowerRate;
  return skill;
}

// An awakened skill keeps the level of the one that it was.
std::shared_ptr<BattleSkillData> BattleUnitData::MakeCardSkill(int skillID,
                                                               const Card& card) const {
  std::string number = std::to_string(skillID);
  // The level is stored under the original skill's number, so it is read before the awakened skill
  // takes over.
  int enhance = card.GetAttribute(AttributeKey::Card::skill + number);
  int awakened = infoRef->GetAwakenSkill(skillID, card.limit);
  // Both are needed: an awakened skill that the card's limit gives, and the card's own mark that
  // this skill was awakened.
  bool isAwakened =
      awakened > 0 && card.GetAttribute(AttributeKey::Card::awakenSkill + number) >= 1;
  return MakeSkill(isAwakened ? awakened : skillID, enhance);
}

void BattleUnitData::TakeSkills(const BattleMapPoint& point, const Card& card) {
  // Skills on the point replace the card's entirely: no ultimate is set, and passive ones go into
  // SkillList with the others.
  if (!point.skills.empty()) {
    if (point.skillsLevel.size() != point.skills.size()) {
      std::string levels =
          point.skillsLevel.empty() ? "NaN" : std::to_string(point.skillsLevel.size());
      LogWarning(
          Format("複寫技能/被動時一定要搭配等級一起複寫, skills count:{0}, skillsLevel count:{1}",
                 point.skills.size(), levels));
    }
    for (size_t i = 0; i < point.skills.size(); ++i) {
      // A missing level counts as 1. Levels start at 1 and enhancement at 0, so two skills with
      // the single level 3 get enhancements 2 and 0.
      int skillLevel = i < point.skillsLevel.size() ? point.skillsLevel[i] : 1;
      SkillList.push_back(MakeSkill(point.skills[i], skillLevel - 1));
    }
    return;
  }

  if (int ultimate = infoRef->GetUltimateSkill(card.limit); ultimate > 0) {
    ultimateSkill = MakeCardSkill(ultimate, card);
  }
  std::vector<int> skillIDs;
  for (int skillID : infoRef->skills) {
    // The limit may swap a skill for another before its level is looked up, so the level is read
    // under the new number.
    skillIDs.push_back(CardInformation::GetSkill1LimitBonusID(skillID, card.limit));
  }
  skillIDs.push_back(infoRef->GetPassiveSkill(card.limit));
  for (int skillID : skillIDs) {
    // Numbers below 1 stand for no skill, as when the card has no passive at this limit.
    if (skillID < 1) continue;
    // The skill's record decides which list it joins, not where its number came from, so a passive
    // among the card's ordinary skills still lands with the passives.
    auto skill = MakeCardSkill(skillID, card);
    (skill->sdo->IsPassive() ? passiveSkillList : SkillList).push_back(std::move(skill));
  }
}
