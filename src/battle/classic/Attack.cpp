/*
 * Plays one skill against one target as a chain of coroutines. DoAttack repeats Hit for the combo,
 * and Hit branches into a miss, a heal, an assist or damage. Along the way, buffs that depart
 * leave skill ids in followUps_ and counters_, which are played only after the combo, through
 * SkillActions, where each starts attacks of its own. hitsDone_ and isRecover_ carry the state
 * from hit to hit. Random draws are mixed in with the steps, so moving a step can change the
 * outcome of a replay.
 */
#include "battle/classic/Attack.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <utility>

#include "battle/classic/TurnColors.h"
#include "battle/classic/script/LuaBattleController.h"
#include "battle/rules/BattleFormula.h"
#include "core/texts/Caption.h"
#include "engine/objects/Object.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "ui/display/effects/EffectController.h"

namespace {
constexpr float kEffectLife = 5;
constexpr int kKillMP = 20;
constexpr Vec3 kFullSize{1, 1, 1};

// Each of the three elements is strong against the next, and weak against the one before.
double ElementFactor(int attacker, int target) {
  constexpr int kElements = 3;
  const auto isElement = [](int elem) { return elem >= 0 && elem < kElements; };
  // An element outside 0 to 2 is neutral, as are two equal ones.
  if (!isElement(attacker) || !isElement(target) || attacker == target) return 1;
  // The modulo closes the circle: attacker 2 against target 0 gives (2 + 1) % 3 = 0, so 1.25;
  // attacker 0 against target 2 gives 1, so 0.75.
  return (attacker + 1) % kElements == target ? 1.25 : 0.75;
}

void LabelElement(DamageNumber& number, double factor) {
  number.elementalColor = TurnColors::kElementPlain;
  if (factor > 1) {
    number.elementalText = Caption::Get("x_btSettle_element_damage_up");
    number.elementalColor = TurnColors::kElementStrong;
  } else if (factor < 1) {
    number.elementalText = Caption::Get("x_btSettle_element_damage_down");
    number.elementalColor = TurnColors::kElementWeak;
  }
}

float ToSingle(double value) {
  // A double beyond float's range has no defined conversion, so it is clamped first.
  constexpr double kMost = std::numeric_limits<float>::max();
  return static_cast<float>(std::clamp(value, -kMost, kMost));
}
}  // namespace

// Keeps references only, so the units, the skill and the actions must outlive the attack.
// isDummyUnit_ is settled here and does not change if the attacker leaves the field during the
// attack.
Attack::Attack(SkillActions& actions, TurnUnit& attacker, TurnUnit& target,
               const SkillInformation& skill)
    : actions_(actions),
      field_(actions.field),
      attacker_(attacker),
      target_(target),
      skill_(skill),
      learned_(attacker.FindSkill(skill.id)),
      isDummyUnit_(!attacker.isOnField) {}

bool Attack::IsAssist() const { return skill_.IsAssistSkill(); }
// The sign of powerAP marks a heal. Hit asks this before IsAssist, so a skill that is both is
// played as a heal.
bool Attack::IsHeal() const { return skill_.powerAP < 0; }

Routine Attack::DoAttack(bool isFirstTarget) {
  if (field_.ui.IsWatched()) co_await ShowHitEffect(isFirstTarget);
  // hitsDone_ is compared before it is raised, so `combo` counts the extra hits: 0 gives one hit,
  // 2 gives three. A passive skill stops after the first.
  for (;; ++hitsDone_) {
    // Only TakeDamage sets this, so without the reset a miss after a revival would play the
    // revival again.
    isRecover_ = false;
    co_await Hit();
    // DoCharge takes a cost, so the minus turns a positive spAdditive into a gain. It applies
    // after a miss too. Widening before the negation keeps the lowest int from overflowing.
    if (skill_.spAdditive != 0) target_.DoCharge(-int64_t{skill_.spAdditive});
    if (isRecover_) co_await Revive();
    if (!target_.IsLiving()) co_await Die();
    if (hitsDone_ >= skill_.combo || !target_.IsLiving() || skill_.IsPassive()) break;
    co_await field_.WaitForSecondsGame(0.2f);
  }
  // Runs for assists as well: their buffs depart here, though the answers collected are not played
  // below.
  CollectFollowUps();
  co_await field_.WaitForSecondsGame(0.19f);
  if (!isDummyUnit_ && !IsAssist()) {
    if (!followUps_.empty()) co_await FollowUp();
    if (!counters_.empty() && !IsHeal()) co_await Counter();
  }
  // The enemies are checked first, so the win is called for first if both sides are down.
  if (field_.IsAllDead(TurnUnit::kEnemies)) co_await EndBattle(BATTLE_RESULT::WIN);
  if (field_.IsAllDead(TurnUnit::kAllies)) co_await EndBattle(BATTLE_RESULT::LOSE);
}

// ---- One hit

Routine Attack::Hit() {
  // Every kind of skill draws for a miss, though only damage can miss.
  bool isMiss = false;
  // The amount is fixed before bufFirst is laid, so those buffs cannot change it; the critical
  // rate and the HP lock are read later and can see them.
  const int damage =
      BattleFormula::Damage(attacker_, target_, skill_, learned_ ? learned_->Enhance : 0,
                            attacker_.final_skill_power(), isMiss);
  // A miss ends the hit here: no buffs, shield, script call or departures follow, and stayTurn is
  // kept.
  if (isMiss && !IsAssist() && !IsHeal()) co_return co_await Miss();

  if (skill_.cdTimeReset >= 1) attacker_.stayTurn = 0;
  LayBuffs(skill_.bufFirst, 0);
  if (IsHeal()) {
    co_await Heal();
  } else if (IsAssist()) {
    // An assist has no amount: the script gets 0 and its answer is dropped.
    CallSkillFunc(0);
    co_await field_.WaitForSecondsGame(0.25f);
  } else {
    // A hit that lands starts from at least 1, before critical, element and script change it.
    co_await Damage(std::max(damage, 1));
  }
  actions_.AddShield(attacker_, target_, skill_.shieldTargetAD, skill_.shieldTargetAP, skill_);
  LayBuffs(skill_.buf, skill_.bufRate);
  ReduceBuffs();
  // The sign tells use from suffering: skill 500 is looked up as 500 in the attacker's buffs and
  // as -500 in the target's.
  DepartureConditionBuff(attacker_, DepartureCondition::Skill, followUps_, skill_.id);
  DepartureConditionBuff(target_, DepartureCondition::Skill, counters_, -skill_.id);
}

Routine Attack::Miss() {
  field_.log.LogBattle({.type = BtLogType::miss, .unit = &target_, .amount = 0});
  field_.PlaySound("miss");
  field_.ui.ShowDamageObjectMiss(field_.View(target_).GetPosition(), ComboOffset());
  co_await field_.WaitForSecondsGame(0.2f);
}

Routine Attack::Heal() {
  field_.ui.Talk("heal");
  // The minus makes the amount positive for the number and the log; DoDamage below gets it negated
  // again, as damage that gives HP back.
  const int amount = BattleFormula::ToInt(CallSkillFunc(
      -BattleFormula::Heal(attacker_, target_, skill_.powerAP, attacker_.final_skill_power(),
                           learned_ ? learned_->Enhance : 1)));
  field_.log.LogBattle({.type = BtLogType::recoverHP, .unit = &target_, .amount = amount});
  target_.DoDamage(-static_cast<double>(amount));
  DepartureConditionBuff(target_, DepartureCondition::Healed, counters_);
  field_.ui.ShowDamageObject({.value = amount,
                              .color = TurnColors::kYellow,
                              .position = field_.View(target_).GetBuffRowPosition()});
  co_await field_.WaitForSecondsGame(0.25f);
}

// Multiplies by critical and element, then lets the script have the last word. 100 with a critical
// of 1.5 and a strong element becomes 187.5 before the script sees it.
Routine Attack::Damage(double damage) {
  DamageNumber number;
  const float critical = BattleFormula::GetCriticalRate(attacker_, target_, skill_);
  number.isCritical = critical > 1;
  if (number.isCritical) damage *= critical;
  const double element =
      skill_.id == FixedSkill::kIgnoresElements ? 1 : ElementFactor(attacker_.elem, target_.elem);
  damage *= element;

  // Nobody sees an unwatched battle, so the waits and the label are left out; the damage does not
  // depend on them.
  if (field_.ui.IsWatched()) {
    co_await field_.WaitForSecondsGame(0.25f);
    LabelElement(number, element);
    field_.View(target_).Shake(0.23f, 50);
    co_await field_.View(target_).PlayBeenAttacked();
  }
  damage = CallSkillFunc(damage);
  TakeDamage(damage, std::move(number));
  if (skill_.drawHP > 0 || skill_.drawMP > 0) co_await Drain(damage);
  DepartureConditionBuff(target_, DepartureCondition::Damaged, counters_);
}

void Attack::TakeDamage(double damage, DamageNumber number) {
  // The lock comes first, so that the number shown, the MP gained, the HP lost and the log all
  // agree.
  const int dmg = LockHP(BattleFormula::ToInt(damage));
  TurnUnitView& view = field_.View(target_);
  number.value = dmg;
  number.position = view.GetPosition();
  number.offset = ComboOffset();
  field_.ui.ShowDamageObject(number);

  // The target gains MP by the percentage of its full HP that it loses: 250 of 1000 gives 25. The
  // cast keeps the division from dropping the fraction.
  target_.DoCharge(-int64_t{BattleFormula::ToInt(static_cast<double>(dmg) / target_.maxHp * 100)});
  isRecover_ = target_.DoDamage(dmg);
  field_.log.LogBattle({.type = BtLogType::damage, .unit = &target_, .amount = dmg});
  field_.PlaySound("hit");
  // The exchange lets the wound voice play once in the whole combo.
  if (!std::exchange(isPlayedWoundCV_, true)) view.PlayCVWound();
  if (target_.HasBuff(FixedBuff::kDefence)) ShowEffect("Effects/def", target_);
  if (target_.BuffCount(FixedBuff::kShield) > 0) ShowEffect("Effects/shield", target_);
  if (damage > 0) field_.buffs.RemoveBuff(target_.Key(), FixedBuff::kSleep);
  view.RefreshBuff();
}

int Attack::LockHP(int dmg) {
  // Only a deadly hit can be locked, and a unit with 1 HP has nothing left to keep. With 300 HP, a
  // hit of 500 becomes 299.
  if (dmg < target_.hp || target_.hp < 2) return dmg;
  for (const Buff& buff : target_.Buffs()) {
    // Each lock buff draws for itself until one holds. Other buffs are passed over before the
    // draw, so they use up no random number.
    if (!FixedBuff::IsHPLock(buff.BuffID) || field_.random.Float(0, 1) > buff.record->condHP) {
      continue;
    }
    field_.log.PrintHPLock(target_, *buff.record);
    return target_.hp - 1;
  }
  return dmg;
}

// By the damage before a lock or a shield has lessened it.
Routine Attack::Drain(double damage) {
  // Shows the number at once and returns the wait, which the caller has to await.
  const auto show = [this](float amount, Color color, float scale, float rise) {
    field_.ui.ShowDamageObject({.value = SaturatingCast<int>(amount),
                                .color = color,
                                .position = field_.View(attacker_).GetPosition(),
                                .scale = scale,
                                .offset = {0, rise, 0}});
    return field_.WaitForSecondsGame(0.75f);
  };
  if (skill_.drawHP > 0) {
    // The share is taken from the damage: 0.2 of 500 gives back 100 HP. Off the field, the sound
    // still plays but nothing is gained.
    const float amount = ToSingle(skill_.drawHP * damage);
    co_await field_.WaitForSecondsGame(0.5f);
    field_.PlaySound("heal");
    if (attacker_.isOnField) {
      attacker_.DoDamage(-amount);
      co_await show(amount, TurnColors::kDrainedHP, 0.7f, -50);
    }
  }
  if (skill_.drawMP > 0) {
    const float amount = ToSingle(skill_.drawMP * damage);
    field_.PlaySound("draw");
    if (attacker_.isOnField) {
      attacker_.DoCharge(-int64_t{BattleFormula::ToInt(amount)});
      co_await show(amount, TurnColors::kMP, 0.5f, 50);
    }
  }
}

// Without a function, or without an answer, the amount comes back unchanged, fraction included;
// the script itself sees a whole number.
double Attack::CallSkillFunc(double amount) {
  if (skill_.func.empty()) return amount;
  const std::optional<int> answer = actions_.script.CallSkillFunc(
      skill_.func, field_.TurnCount, attacker_.Key(), target_.Key(), SaturatingCast<int>(amount));
  return answer ? *answer : amount;
}

// A `rate` above 0 takes the place of each buff's own.
void Attack::LayBuffs(const std::vector<int>& buffIDs, double rate) {
  for (int id : buffIDs) {
    const BuffInformation* buff = field_.buffs.Record(id);
    // Unknown and resisted buffs are skipped before the draw and so use up no random number.
    if (!buff || (target_.infoRef && Contains(target_.infoRef->bufResist, id))) continue;
    if (rate > 0 ? rate >= field_.random.Double(0, 1) : buff->TriggerBuff_random()) {
      field_.LayBuff(target_, id, attacker_, {.event = BtLogType::addBuff});
    }
  }
}

void Attack::ReduceBuffs() {
  for (int id : skill_.bufReduce) {
    // Only a buff that was really removed is logged and redrawn.
    if (!field_.buffs.RemoveBuff(target_.Key(), id)) continue;
    field_.View(target_).RefreshBuff();
    field_.log.LogBattle(
        {.type = BtLogType::reduceBuff, .unit = &target_, .buff = field_.buffs.Record(id)});
  }
}

// The unit has its new HP already; for the show it lies fallen for a while.
Routine Attack::Revive() {
  field_.buffs.RemoveBuff(target_.Key());
  field_.View(target_).RefreshBuff();
  target_.mp = 0;
  field_.log.LogBattle({.type = BtLogType::recover, .unit = &target_});
  // The HP is set aside and the unit counts as fallen for two waits, 2.5 seconds in all, until it
  // is put back below.
  const int hp = std::exchange(target_.hp, 0);
  co_await field_.WaitForSecondsGame(1.25f);
  ShowEffect("Effects/recover", target_);
  co_await field_.WaitForSecondsGame(1.25f);
  field_.PlaySound("heal");
  target_.hp = hp;
  co_await field_.WaitForSecondsGame(1.25f);
}

Routine Attack::Die() {
  target_.mp = 0;
  field_.buffs.RemoveBuff(target_.Key());
  TurnUnitView& view = field_.View(target_);
  view.RefreshBuff();
  view.ShowDeath();
  view.PlayCVDead();
  field_.log.LogBattle({.type = BtLogType::kill, .unit = &target_});
  field_.ui.Talk(target_.IsAlly() ? "knockDownAlly" : "knockDownEnemy");
  // Only enemies leave the field; a fallen ally keeps its place.
  if (!target_.IsAlly()) co_await RemoveEnemy();
  if (attacker_.isOnField) attacker_.DoCharge(-kKillMP);
  ReactivateAfterKill();
}

// Those that it has summoned go with it.
Routine Attack::RemoveEnemy() {
  co_await field_.WaitForSecondsGame(0.25f);
  field_.View(target_).SlideDown(0.251f);
  // Leave is called inside this loop, so it must not invalidate ListUnitData. Summons go without a
  // kill in the log and without MP for the attacker.
  for (TurnUnit* summon : field_.ListUnitData) {
    if (summon == &target_ || summon->HostTarget != &target_ || !summon->isOnField) continue;
    summon->hp = 0;
    field_.View(*summon).SlideDown(0.141f);
    co_await field_.WaitForSecondsGame(0.15f);
    field_.Leave(*summon);
  }
  co_await field_.WaitForSecondsGame(0.3f);
  field_.Leave(target_);
}

void Attack::ReactivateAfterKill() {
  // Cleared at each kill, so that an earlier kill's offer does not outlive a later one that grants
  // none.
  actions_.killReActiveSkill = nullptr;
  if (skill_.killSkillID == 0) return;
  const bool isForOwnSide = skill_.target < 1;
  // Judged by the target of the skill that killed. With target 1 an ally needs enemies still
  // fighting, and an enemy needs allies; a skill on oneself needs nobody.
  if (skill_.target == -1 || !field_.Fighters(attacker_.IsAlly() == isForOwnSide).empty()) {
    actions_.killReActiveSkill = SkillData::GetInstance().GetDataInfo(skill_.killSkillID);
  }
}

// ---- After the combo

void Attack::DepartureConditionBuff(TurnUnit& unit, DepartureCondition condition,
                                    std::vector<int>& answers, int skillID) {
  using enum DepartureCondition;
  // A passive skill sets off departures only by damage or healing, not by being used or aimed.
  if (!unit.isOnField || (skill_.IsPassive() && condition != Damaged && condition != Healed)) {
    return;
  }
  for (const Buff& held : unit.Buffs()) {
    const BuffInformation& buff = *held.record;
    // How often the list names the skill is also the number of stacks to remove: named twice, two
    // go. A match by condition alone removes one.
    const int named = static_cast<int>(std::ranges::count(buff.departureCondSkills, skillID));
    if (buff.departureCond != static_cast<int>(condition) && !(condition == Skill && named > 0)) {
      continue;
    }
    if (field_.buffs.RemoveBuffStack(unit.Key(), buff.id, std::max(named, 1))) {
      ShowEffect("Effects/DepartureBuffFX", unit);
      field_.View(unit).RefreshBuff();
      field_.log.LogBattle({.type = BtLogType::reduceBuff, .unit = &unit, .buff = &buff});
    }
    // The new buffs and the answer follow from the match, even if no stack was removed above.
    for (int id : buff.departureBuff) {
      field_.LayBuff(unit, id, unit, {.event = BtLogType::addBuff, .departing = &buff});
    }
    if (buff.departureCounterSkill != 0) answers.push_back(buff.departureCounterSkill);
  }
}

void Attack::CollectFollowUps() {
  using enum DepartureCondition;
  if (skill_.target == 0) DepartureConditionBuff(attacker_, AimedAtOwnSide, followUps_);
  if (skill_.target == 1) DepartureConditionBuff(attacker_, AimedAtOthers, followUps_);
  if (skill_.target == -1 && &target_ == &attacker_) {
    DepartureConditionBuff(attacker_, AimedAtSelf, followUps_);
  }
  // Checked last and for any target, so its answers stand behind those for the aim.
  DepartureConditionBuff(attacker_, Acted, followUps_);
}

Routine Attack::FollowUp() {
  for (int id : followUps_) {
    // MayAnswer spends one of the action's answers, so it is asked last, once the attacker is
    // known to be able to act.
    if (!attacker_.IsFighting() || !actions_.MayAnswer()) break;
    ShowEffect("Effects/ding2", attacker_);
    co_await field_.WaitForSecondsGame(0.69f);
    co_await actions_.DoAnswer(SkillData::GetInstance().GetDataInfo(id), &attacker_, &target_);
  }
}

Routine Attack::Counter() {
  // The roles are swapped: the target acts and the attacker is the forced target. Both must still
  // be fighting, since an earlier counter may have felled either.
  for (int id : counters_) {
    if (!attacker_.IsFighting() || !target_.IsFighting() || !actions_.MayAnswer()) break;
    const SkillActions::Skill counter = SkillData::GetInstance().GetDataInfo(id);
    if (counter->target > 0) ShowEffect("Effects/ding", target_);
    co_await field_.WaitForSecondsGame(0.69f);
    co_await actions_.DoAnswer(counter, &target_, &attacker_);
  }
}

Routine Attack::EndBattle(BATTLE_RESULT result) {
  field_.View(attacker_).IdleAnimation();
  field_.ui.Talk(result == BATTLE_RESULT::WIN ? "win" : "winHard");
  // This is no coroutine: the pose and the talk happen at the call, and the caller awaits the
  // Routine of Finish.
  return field_.Finish(result);
}

// ---- The show

Routine Attack::ShowHitEffect(bool isFirstTarget) {
  const Vec3 position = field_.View(target_).GetPosition();
  Ref<Object> effect =
      skill_.prefabName.empty()
          ? nullptr
          : field_.ui.CreateFX("Effects/" + skill_.prefabName, position, kFullSize);
  // Stands in when the skill names no effect or its own could not be created.
  if (!effect) effect = field_.ui.CreateFX("Effects/hit", position, kFullSize);
  if (!effect) co_return;
  if (const Ref<EffectController> controller = effect->Get<EffectController>()) {
    if (controller->IsSingleton) {
      // One effect serves all targets, so the later ones drop theirs at once and do not wait for
      // it.
      if (!isFirstTarget) co_return effect->Destroy();
      effect->SetPosition({0, effect->Position().y, effect->Position().z});
    }
    // Holds back the first hit until the effect reports its impact. The controller is tested anew
    // each frame because it can vanish during the wait.
    while (controller && controller->IsActiveAndEnabled() && !controller->isHit) {
      co_await NextFrame();
    }
  }
  if (effect) effect->DestroyAfter(kEffectLife);
}

void Attack::ShowEffect(const char* name, const TurnUnit& unit) {
  if (Object* effect = field_.ui.CreateFX(name, field_.View(unit).GetPosition(), kFullSize)) {
    effect->DestroyAfter(kEffectLife);
  }
}

// The first hit stands at 0, the third, with hitsDone_ at 2, at 100.
Vec3 Attack::ComboOffset() const { return {0, 50.f * static_cast<float>(hitsDone_), 0}; }
