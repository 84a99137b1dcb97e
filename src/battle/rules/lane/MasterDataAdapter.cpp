/*
 * Answers questions about skills, effects, buffs, units and voices from the masterdata records and
 * keeps no state of its own. Skill and buff questions start from an ID or from a unit's skill
 * slot, while most unit questions go through the card that the unit's data refers to. A missing
 * buff, unit data or card gives a neutral answer such as an empty text, 0 or -1.
 */
#include "battle/rules/lane/MasterDataAdapter.h"

#include <algorithm>

#include "battle/rules/Ports.h"
#include "battle/rules/lane/BattleLogEntry.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/values/Random.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "masterdata/skills/SkillEffectData.h"

namespace RBattleSystem::Data {
namespace {
RecordPtr<SkillEffectInformation> EffectOf(int effID) {
  return SkillEffectData::GetInstance().GetDataInfo(effID);
}

// Null if a link from the unit over its data to the card is missing. The pointer is borrowed from
// the unit's data, so use it at once and do not keep it.
const CardInformation* CardOf(const BattleUnit* unit) {
  return unit && unit->data ? unit->data->infoRef.get() : nullptr;
}
}  // namespace

float MasterDataAdapter::GetSkillEffectSpeed(int effID) {
  return static_cast<float>(EffectOf(effID)->speed);
}
std::string MasterDataAdapter::GetSkillEffectPrefabName(int effID) {
  return EffectOf(effID)->prefabName;
}
std::string MasterDataAdapter::GetSkillEffectHitPrefabName(int effID) {
  return EffectOf(effID)->hitPrefabName;
}
int MasterDataAdapter::GetSkillEffectFieldDuration(int effID) {
  return EffectOf(effID)->fieldDuration;
}
int MasterDataAdapter::GetSkillEffectAreaRadius(int effID) { return EffectOf(effID)->areaRadius; }
std::vector<int> MasterDataAdapter::GetSkillEffectBuffIDs(int effID) {
  return EffectOf(effID)->buf;
}

MasterDataAdapter::Icon MasterDataAdapter::GetSkillAtlasNameAndIconName(int skillID) {
  auto skill = GetSkillDataWithID(skillID);
  return {skill->atlasName, skill->iconName};
}
RecordPtr<SkillInformation> MasterDataAdapter::GetSkillDataWithID(int skillID) {
  return SkillData::GetInstance().GetDataInfo(skillID);
}
RecordPtr<SkillInformation> MasterDataAdapter::GetSkillDataWithIdx(const BattleUnit* unit,
                                                                   int skillIdx) {
  if (!unit || !unit->data) return nullptr;
  const BattleUnitData& data = *unit->data;
  // Asked before the range, since the ultimate skill has a field of its own and no place in
  // SkillList.
  if (skillIdx == BattleLogEntry::kUltimate) {
    return data.ultimateSkill ? data.ultimateSkill->sdo : nullptr;
  }
  // With 3 skills the indices 0 to 2 pass; whatever else gets here, negative ones included, ends
  // in null.
  bool isThere = skillIdx >= 0 && skillIdx < static_cast<int>(data.SkillList.size());
  return isThere ? data.SkillList[skillIdx]->sdo : nullptr;
}

RecordPtr<BuffInformation> MasterDataAdapter::GetBuffDataWithID(int buffID) {
  return BuffData::GetInstance().GetDataInfo(buffID);
}
std::string MasterDataAdapter::GetBuffIconName(int buffID) {
  auto buff = GetBuffDataWithID(buffID);
  return buff ? buff->iconName : "";
}
std::string MasterDataAdapter::GetBuffIconAtlasName(int buffID) {
  auto buff = GetBuffDataWithID(buffID);
  return buff ? buff->atlasName : "";
}
int MasterDataAdapter::GetBuffDuration(int buffID) {
  auto buff = GetBuffDataWithID(buffID);
  return buff ? buff->turn : 0;
}

std::string MasterDataAdapter::GetUnitID(const BattleUnit& unit) { return unit.ID(); }
int MasterDataAdapter::GetUnitRarity(const BattleUnit& unit) {
  return unit.data ? unit.data->rare : 0;
}

MasterDataAdapter::Icon MasterDataAdapter::GetUnitIconAtlasAndIconName(const BattleUnit* unit,
                                                                       bool isSmallVer) {
  const CardInformation* card = CardOf(unit);
  if (!card) return {};
  return isSmallVer ? Icon{card->s_atlasName, card->s_iconName}
                    : Icon{card->atlasName, card->iconName};
}

MasterDataAdapter::Icon MasterDataAdapter::GetUnitBorderAtlasAndIconName(const BattleUnit* unit) {
  const CardInformation* card = CardOf(unit);
  if (!card) return {};
  // Atlas and sprite fall back separately: a card with its own atlas but no sprite name gets the
  // sprite of its rarity, for rarity 4 the one under ui_border_rare_sprite_4. unit->data needs no
  // test here, as the card was found through it.
  auto orOfRarity = [&](const std::string& own, const char* key) {
    if (!own.empty()) return own;
    return ConfigStringData::GetInstance().GetConfig(key + std::to_string(unit->data->rare));
  };
  return {orOfRarity(card->borderAtlas, "ui_border_rare_atlas_"),
          orOfRarity(card->borderName, "ui_border_rare_sprite_")};
}

// The element's number as text is the name, so element 3 gives "3".
std::string MasterDataAdapter::GetUnitElemntIconName(const BattleUnit* unit) {
  const CardInformation* card = CardOf(unit);
  return card ? std::to_string(card->elem) : "";
}
int MasterDataAdapter::GetUnitRole(const BattleUnit* unit) {
  const CardInformation* card = CardOf(unit);
  return card ? card->role : -1;
}

// A heroine's title is tried first and needs no card. An ID below 1 takes the caption under
// heroineTitleEmptyKey; an unknown item or an empty text falls through to the card. There a
// heroine, or a card with a negative order, goes by its name, the rest by their title.
std::string MasterDataAdapter::GetUnitName(const BattleUnitData& unitData, bool isHeroine,
                                           int heroineTitleID,
                                           const std::string& heroineTitleEmptyKey) {
  const CardInformation* card = unitData.infoRef.get();
  if (isHeroine) {
    std::string title;
    if (heroineTitleID < 1) {
      title = Caption::Get(heroineTitleEmptyKey);
    } else if (auto item = ItemData::GetInstance().GetDataInfo(heroineTitleID)) {
      title = item->GetName();
    }
    if (!title.empty()) return title;
  }
  if (!card) return "";
  return isHeroine || card->order < 0 ? card->GetName() : card->GetTitle();
}
std::string MasterDataAdapter::GetUnitName(const BattleUnit& unit, bool isHeroine,
                                           int heroineTitleID,
                                           const std::string& heroineTitleEmptyKey) {
  // Without data not even a heroine's title is looked up, whereas the overload above can answer it
  // without a card.
  if (!unit.data) return "";
  return GetUnitName(*unit.data, isHeroine, heroineTitleID, heroineTitleEmptyKey);
}

std::shared_ptr<AudioClip> MasterDataAdapter::GetCVClip(const std::string& bundleName, int charID,
                                                        VoiceSituation cvType, int idx) {
  auto lines = CharLinesData::GetInstance().GetDataInfo(charID, cvType);
  // Has to come before the choice: without lines, count - 1 would be -1.
  if (lines.empty()) return nullptr;
  int count = static_cast<int>(lines.size());
  // With 3 lines, index 1 gives the second, index 7 is cut to 2 and gives the last, and -1 draws
  // one at random.
  int chosen = idx < 0 ? Random::Shared().Range(0, count) : std::min(idx, count - 1);
  return BattleRulesPorts::Current().findClip(bundleName, lines[chosen]->voice);
}

}  // namespace RBattleSystem::Data
