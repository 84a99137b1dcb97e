/*
 * Gives action types a readable name and fills those fields of a log entry that belong together.
 * The setters only store what they are given, and they leave all other fields as they were.
 */
#include "battle/rules/lane/BattleLogEntry.h"

namespace RBattleSystem::Data {

std::string_view NameOf(BattleActionType type) {
  // The place in the list is the enum's number, so a new type needs its name at the same place:
  // Healing is 9 and stands ninth after the "?", which fills the unused 0.
  static constexpr std::string_view names[] = {"?",
                                               "StartMoving",
                                               "EndMoving",
                                               "StartAttacking",
                                               "SkillEffectLaunch",
                                               "EndAttacking",
                                               "EndWaiting",
                                               "UltimateSkill",
                                               "DealAtkDamage",
                                               "Healing",
                                               "AddBuff",
                                               "BuffTick",
                                               "BuffEnd",
                                               "StartKnockback",
                                               "Knockbacking",
                                               "UnitTeleport",
                                               "UnitStartSkillMove",
                                               "UnitSkillMoving",
                                               "UnitEndSkillMove",
                                               "AOEStart",
                                               "AOETick",
                                               "AOEEnd",
                                               "AddShield",
                                               "NextWave",
                                               "TimeUp",
                                               "BattleResult"};
  // A negative number turns into a huge one here, so the single comparison catches it as well and
  // gives "?".
  auto number = static_cast<size_t>(type);
  return names[number < std::size(names) ? number : 0];
}

// `index` may also be kUltimate, so readers must check it before using it as a place in the skill
// list.
void BattleLogEntry::SetSkillEffectData(int effectID, int index, int enhance) {
  skillEffectID = effectID;
  skillIndex = index;
  skillEnhance = enhance;
}

// Only the pointer is kept, so the values must live until the entry has been written out. With
// null, the caster's fields are written as 0.
void BattleLogEntry::SetBuffTickData(int buff, const CasterValues* values) {
  buffID = buff;
  giver = values;
}

}  // namespace RBattleSystem::Data
