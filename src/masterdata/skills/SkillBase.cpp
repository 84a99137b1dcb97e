/*
 * Works out what a skill costs, how far it can be enhanced and for what, and how its description
 * reads with a user's numbers. GetInfo chooses the record that speaks for the skill, and Describe
 * fills that record's text with results from BattlePort, which must be filled in before or the
 * numbers are 0. CanRefine builds on GetRefineRequire, which checks the limit from GetEnhanceMax
 * before it asks the refine table.
 */
#include "masterdata/skills/SkillBase.h"

#include <algorithm>
#include <cmath>

#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "core/texts/ReplaceAll.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/skills/BattlePort.h"

namespace {

// Whose buffs go where, as bits of `passiveFlag`.
constexpr int kToSelf = 1;
constexpr int kToAllAlly = 2;
constexpr int kToAllEnemy = 4;

constexpr int kMissingMagic = 998;

// Bits combine: 5 (1 + 4) names the user and all enemies. A negative flag names nobody, although
// IsPassive holds for it.
bool HasFlag(int passiveFlag, int flag) { return passiveFlag > 0 && (passiveFlag & flag); }

// Levels of 1 and below pay the full cost. A cost of 100 with a saving of 0.1 is 80 at level 3,
// two steps up; from level 11 on it is 0, as the result is kept from going negative.
int CostAt(int level, int cost, double savingPerLevel) {
  int steps = level >= 2 ? level - 1 : 0;
  return RoundToInt(std::max(0.0, (1 - savingPerLevel * steps) * cost));
}

}  // namespace

bool SkillBase::isPassiveSkillAndBuffToSelf() const { return HasFlag(passiveFlag, kToSelf); }

bool SkillBase::isPassiveSkillAndBuffToAllAlly() const { return HasFlag(passiveFlag, kToAllAlly); }

bool SkillBase::isPassiveSkillAndBuffToAllEnemy() const {
  return HasFlag(passiveFlag, kToAllEnemy);
}

bool SkillBase::IsGuildSkill() const {
  // The tutorial's skill counts by its id, even with a learnPoint of 0.
  return id == ProjectConfig::TUTORIAL_GUILD_SKILL_ID || learnPoint > 0;
}

int SkillBase::GetMPCost(int level) const { return CostAt(level, mpCost, mpCostSaving); }

int SkillBase::GetSPCost(int level) const { return CostAt(level, spCost, spCostSaving); }

int SkillBase::GetEnhanceMax(bool isAwaken, bool isAwakenSP) const {
  if (refineType < 1) return 0;
  // The special awakening is asked first, so it wins when both flags are set.
  if (isAwakenSP) return enhanceMax_awakenSP;
  return isAwaken ? enhanceMax_awaken : enhanceMax;
}

std::string SkillBase::GetInfo(double atk, double mag, int enhance, double skillPowerRate,
                               int limitBreak, const BattleTerms& battle) const {
  // At exactly the limit the skill still speaks for itself, as it does when it has no bonus skill.
  auto bonus = limitBreak > CardInformation::LimitBonusValue ? GetLastBonus() : nullptr;
  return (bonus ? *bonus : *this).Describe(atk, mag, enhance, skillPowerRate, battle);
}

std::shared_ptr<const SkillBase> SkillBase::GetLastBonus() const {
  std::shared_ptr<const SkillBase> last;
  // Remembering the ids, this skill's own first, ends a chain that runs in a circle: from 10 to 20
  // and back to 10 the answer is 20.
  std::vector<int> seen{id};
  for (int next = bonusSkillID; next >= 1 && !Contains(seen, next); next = last->bonusSkillID) {
    seen.push_back(next);
    last = GetSibling(next);
  }
  return last;
}

std::string SkillBase::Describe(double atk, double mag, int enhance, double skillPowerRate,
                                const BattleTerms& terms) const {
  const BattlePort& battle = BattlePort::Current();
  auto damage = [&](const BattlePort::Damage& formula, double attack) {
    const double plain = battle.damageP() * formula(attack, *this, enhance, skillPowerRate);
    return std::to_string(RoundToInt(terms.damage * plain));
  };
  const double heal = battle.heal(mag, powerAP, enhance, skillPowerRate);
  // The lane gives a skill that was improved no greater shields.
  auto shield = [&](double attack, double target, double self) {
    const auto at = [&](int level) {
      // Both parts are rounded before they are added, so 10.4 and 10.4 show as 20.
      return std::to_string(RoundToInt(battle.shield(attack, target, level)) +
                            RoundToInt(battle.shield(attack, self, level)));
    };
    const std::string onLane = at(0), inTurns = at(enhance);
    // Outside the turn-based battle the caption gives both numbers, unless they read the same.
    return terms.isInTurns || onLane == inTurns ? inTurns
                                                : Caption::Get("skill_shield", {onLane, inTurns});
  };
  // The overload without arguments gives the record's own text, with the tokens still in it.
  std::string text = GetInfo();
  auto fill = [&](std::string_view token, const std::string& number) {
    text = ReplaceAll(std::move(text), token, number);
  };
  fill("<AP>", damage(battle.damageAP, mag));
  fill("<AD>", damage(battle.damageAD, atk));
  // A healing skill has a negative powerAP, so the sign is dropped for the reader.
  fill("<HEAL>", std::to_string(RoundToInt(std::abs(terms.healing * heal))));
  fill("<SHIELD_AP>", shield(mag, shieldTargetAP, shieldSelfAP));
  fill("<SHIELD_AD>", shield(atk, shieldTargetAD, shieldSelfAD));
  return text;
}

std::vector<Stuff> SkillBase::GetRefineRequire(int enhancement, std::string& failedReason,
                                               bool isAwaken, bool isAwakenSP) const {
  if (refineType < 1 && enhancement < 0) {
    failedReason = "2_lobby_enhance_cant_find_refineType";
    return {};
  }
  // `enhancement` is the level already reached: with a maximum of 5, 4 passes and 5 does not. A
  // refineType below 1 makes the maximum 0, so such a skill is turned away here even at 0.
  if (enhancement >= GetEnhanceMax(isAwaken, isAwakenSP)) {
    failedReason = "2_lobby_enhance_no_refineType";
    return {};
  }
  auto require = RefineData::GetInstance().GetRefineRequire(*this, refineType, enhancement);
  failedReason = require.empty() ? "2_lobby_enhance_refine_require_empty" : "";
  return require;
}

bool SkillBase::CanRefine(int enhancement, bool isAwaken, bool isAwakenSP) const {
  std::string failedReason;
  auto require = GetRefineRequire(enhancement, failedReason, isAwaken, isAwakenSP);
  // An empty list means that there is no next enhancement, yet HasAll holds for it, so it has to
  // be ruled out first.
  return !require.empty() && HasAll(require);
}

bool SkillBase::HasAll(const std::vector<Stuff>& require) {
  return std::ranges::all_of(require, [](const Stuff& line) {
    return AccountPort::Current().amount(line.id) >= line.amount;
  });
}

void SkillBase::StandInFor(int missingID) {
  bool isMagic = missingID == kMissingMagic;
  name = LanguageLoader::GetInstance().GetDataByKey(isMagic ? "4_battle_empty_magic"
                                                            : "4_battle_empty_skill");
  (isMagic ? powerAP : powerAD) = 1;
  attackedAnim = isMagic ? "cast" : "atk1";
  // Aims at the other side; the default of 0 would make it a healing skill.
  target = 1;
  num = 1;
}
