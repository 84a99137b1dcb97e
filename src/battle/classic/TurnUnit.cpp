/*
 * Keeps a unit's HP, MP, skills and command, and reads its buffs from the buff manager of its
 * context. Positive amounts take away and negative ones give, for HP and MP alike. Damage passes
 * DoShield first; then DoDamage settles death or revival, while DoBuffDamage stops at 1 HP.
 * ForeseenUnit repeats this on a copy with a context of its own, so that looking ahead leaves the
 * real buffs alone.
 */
#include "battle/classic/TurnUnit.h"

#include <algorithm>

#include "battle/rules/BattleFormula.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "model/social/PlayerData.h"

TurnUnit::TurnUnit(const BattleUnitData& data) : BattleUnitData(data) {
  if (SkillList.empty()) SkillList.push_back(std::make_shared<BattleSkillData>(0, 0));
  // Goes second, behind the first skill. The line above makes sure that there is one, without
  // which this position would not exist.
  if (ultimateSkill) SkillList.insert(SkillList.begin() + 1, ultimateSkill);
}

const BattleSkillData* TurnUnit::FindSkill(int skillID) const {
  for (const auto& skill : SkillList) {
    if (skill->ID == skillID) return skill.get();
  }
  return nullptr;
}

bool TurnUnit::Fires(const SkillInformation& skill) const {
  // With a cd of 3 it fires on turns 1, 4 and 7. A cd of 0 means the first turn only, and is
  // tested first because it cannot divide.
  return skill.cd == 0 ? stayTurn == 1 : (stayTurn - 1) % skill.cd == 0;
}

RecordPtr<SkillInformation> TurnUnit::DueHabit() const {
  RecordPtr<SkillInformation> last;
  for (const auto& skill : passiveSkillList) {
    // The last passive skill wins; if it is not due, an earlier one does not step in.
    if (skill->sdo->IsPassive()) last = skill->sdo;
  }
  return last && Fires(*last) ? last : nullptr;
}

RecordPtr<CardInformation> TurnUnit::GetSkinInfoOverride() const {
  if (!playerDataRef) return infoRef;
  for (const auto& card : playerDataRef->cards) {
    if (!card || card->assetID != assetID) continue;
    auto skin = card->GetSkinInfo();
    return skin ? skin : infoRef;
  }
  return infoRef;
}

std::vector<Buff> TurnUnit::Buffs() const {
  std::vector<Buff> buffs = context->buffs.GetBuff(Key());
  // Callers use the record unchecked, so buffs without one are dropped here.
  std::erase_if(buffs, [](const Buff& buff) { return !buff.record; });
  return buffs;
}

bool TurnUnit::HasBuff(int buffID) const {
  return context->buffs.Holds(Key(), buffID) && context->buffs.Record(buffID);
}

bool TurnUnit::DoDamage(double dmg) {
  // Counted in 64 bits, as healing on top of high HP could pass the range of int.
  const int64_t left = int64_t{hp} - BattleFormula::ToInt(DoShield(dmg));
  if (left > 0) {
    hp = static_cast<int>(std::min<int64_t>(left, maxHp));
    return false;
  }
  const std::vector<Buff> buffs = Buffs();
  const auto revival = std::ranges::find_if(
      buffs, [](const Buff& buff) { return FixedBuff::IsRevival(buff.BuffID); });
  const bool isRevived = revival != buffs.end();
  // A share of 0.3 with 1000 maxHp brings the unit back with 300 HP. The share is read before the
  // buffs are removed below.
  hp = isRevived ? std::max(0, SaturatingCast<int>(revival->record->hp * maxHp)) : 0;
  mp = 0;
  context->buffs.RemoveBuff(Key());
  return isRevived;
}

void TurnUnit::DoBuffDamage(double dmg) {
  const int64_t left = int64_t{hp} - BattleFormula::ToInt(DoShield(dmg));
  // With 30 HP a loss of 50 leaves 1, and healing still ends at maxHp.
  hp = static_cast<int>(std::max<int64_t>(1, std::min<int64_t>(left, maxHp)));
}

double TurnUnit::DoShield(double dmg) {
  const int points = dmg > 0 ? BuffCount(FixedBuff::kShield) : 0;
  if (points <= 0) return dmg;
  context->buffs.RemoveBuffStack(Key(), FixedBuff::kShield, SaturatingCast<int>(dmg));
  // With 50 stacks, a hit of 30 is swallowed whole and one of 120 leaves 70. Healing never gets
  // here.
  return std::max(0.0, dmg - points);
}

void TurnUnit::DoCharge(int64_t amount) {
  mp = static_cast<int>(std::clamp<int64_t>(mp - amount, 0, kFullMP));
}

void TurnUnit::ClearCommand() {
  NextSkillID = FixedSkill::kNone;
  NextTarget = nullptr;
}

ForeseenUnit::ForeseenUnit(const TurnUnit& present) : context_(*present.context), unit_(present) {
  // Without this the copy would go on changing the buffs of the real battle.
  unit_.context = &context_;
  BuffManager& buffs = context_.buffs;
  for (const Buff& buff : present.Buffs()) {
    if (Contains(buffs.GetGlobalBuff(), buff.BuffID)) continue;
    // The stack count also serves as the limit, so all stacks fit.
    buffs.AddBuff(unit_.Key(), buff.BuffID, buff.GiverID, buff.Stack, buff.LeftTurn, buff.Stack);
  }
  const auto habit = present.DueHabit();
  // Only a habit due this turn with a target of 0 or less is foreseen, as buffs that the unit
  // gives itself.
  if (!habit || habit->target > 0) return;
  for (int id : habit->buf) {
    const BuffInformation* buff = buffs.Record(id);
    if (buff) buffs.AddBuff(unit_.Key(), id, unit_.Key(), buff->maxStack, buff->turn);
  }
}
