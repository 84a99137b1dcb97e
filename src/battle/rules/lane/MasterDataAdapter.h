// What the lane battle's pictures, effects and screens look up about its skills, buffs and units.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/rules/lane/BattleUnit.h"
#include "masterdata/cards/CharLinesData.h"

class AudioClip;

namespace RBattleSystem::Data {

class MasterDataAdapter {
 public:
  // An atlas and a sprite in it. Both are empty where there is no such picture.
  struct Icon {
    std::string atlasName;
    std::string spriteName;
  };

  // ---- Skill effects. An unknown one is a plain hit.
  static float GetSkillEffectSpeed(int effID);
  // What is shown in flight, and where it lands.
  static std::string GetSkillEffectPrefabName(int effID);
  static std::string GetSkillEffectHitPrefabName(int effID);
  static int GetSkillEffectFieldDuration(int effID);
  static int GetSkillEffectAreaRadius(int effID);
  static std::vector<int> GetSkillEffectBuffIDs(int effID);

  // ---- Skills.
  static Icon GetSkillAtlasNameAndIconName(int skillID);
  static RecordPtr<SkillInformation> GetSkillDataWithID(int skillID);
  // By its place among the unit's skills, or BattleLogEntry::kUltimate; null for one that it lacks.
  static RecordPtr<SkillInformation> GetSkillDataWithIdx(const BattleUnit* unit, int skillIdx);

  // ---- Buffs. An unknown one has no record, no icon and lasts 0 ticks.
  static RecordPtr<BuffInformation> GetBuffDataWithID(int buffID);
  static std::string GetBuffIconName(int buffID);
  static std::string GetBuffIconAtlasName(int buffID);
  static int GetBuffDuration(int buffID);

  // ---- Units.
  static std::string GetUnitID(const BattleUnit& unit);
  static int GetUnitRarity(const BattleUnit& unit);
  static Icon GetUnitIconAtlasAndIconName(const BattleUnit* unit, bool isSmallVer);
  // The card's own border, or that of the unit's rarity.
  static Icon GetUnitBorderAtlasAndIconName(const BattleUnit* unit);
  static std::string GetUnitElemntIconName(const BattleUnit* unit);
  // -1 without a card.
  static int GetUnitRole(const BattleUnit* unit);
  // A heroine goes by the title that the player has chosen for her, others by their card's.
  static std::string GetUnitName(const BattleUnitData& unitData, bool isHeroine, int heroineTitleID,
                                 const std::string& heroineTitleEmptyKey);
  static std::string GetUnitName(const BattleUnit& unit, bool isHeroine, int heroineTitleID,
                                 const std::string& heroineTitleEmptyKey);

  // ---- Voices. A negative index picks any line, one beyond the last picks that. Null where the
  // character has nothing to say.
  static std::shared_ptr<AudioClip> GetCVClip(const std::string& bundleName, int charID,
                                              VoiceSituation cvType, int idx);
};

}  // namespace RBattleSystem::Data
