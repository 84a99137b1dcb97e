// An attack from its start to its end: which effects a skill launches at whom, how they fly, and
// how the attacker moves with them.
#include <algorithm>
#include <cmath>

#include "battle/rules/lane/BattleSystemVer2.h"

namespace RBattleSystem {

bool BattleSystemVer2::HandleStartAttacking(Entry& entry, Unit& actor) {
  if (const BattleSkillData* skill = actor.GetSkill(entry.skillIndex)) {
    bool hasSpecialMove = HandleSkillEffects(entry, actor, skill->Enhance, skill->sdo->Effects());
    // This must come before AddEndAttacking, which may raise the pause to at least 1. The value
    // then waits in the actor until AddEndWaiting uses it.
    actor.nextWaitingTime = GetWaitingTimeBySkill(actor, entry.skillIndex);
    // After a special move, HandleUnitEndSkillMove queues the end instead, once the actor has
    // arrived.
    if (!hasSpecialMove) AddEndAttacking(actor, entry, *skill);
  }
  AddUnitMP(actor, settings.AddMPPerAction, entry.time);
  AddHeroineMP(actor.Faction(), settings.HeroineAddMPPerAction, entry.time);
  return true;
}

void BattleSystemVer2::AddEndAttacking(Unit& actor, const Entry& source,
                                       const BattleSkillData& skill) {
  // Without any pause the actor would attack for ever within one tick.
  if (skill.sdo->skillTime <= 0) actor.nextWaitingTime = std::max(1, actor.nextWaitingTime);
  // The end names `source` as its cause; RemoveAllActionFromCurrentAttacking starts from that
  // number to find the rest of the attack.
  AddAction(source.uniqueActionID, actor.actorIndex, Later(source.time, skill.sdo->skillTime),
            Type::EndAttacking);
}

// A `cd` of 0 is a valid answer, meaning no pause. Only a negative one, or an index outside the
// list such as kUltimate, falls back to the general setting.
int BattleSystemVer2::GetWaitingTimeBySkill(const Unit& actor, int skillIndex) const {
  const auto& skills = actor.data->SkillList;
  if (skillIndex >= 0 && skillIndex < static_cast<int>(skills.size())) {
    int wait = skills[skillIndex]->sdo->cd;
    if (wait >= 0) return wait;
  }
  return settings.WaitingTimeAfterAttacking;
}

bool BattleSystemVer2::HandleEndAttacking(Entry& entry, Unit& actor) {
  if (IsHeroine(actor)) {
    if (FollowLastAlly(actor, entry)) FaceEnemies(actor, entry);
    return true;
  }
  if (!lane_.GetEnemyInRange(actor)) {
    AddAction(entry.uniqueActionID, entry.actorIdx, entry.time, Type::StartMoving);
  }
  // When this returns true no EndWaiting is queued, and the earned pause stays in nextWaitingTime.
  if (!CheckAutoUltimateSkill(actor, entry.time)) {
    AddEndWaiting(actor, entry.uniqueActionID, entry.time);
  }
  return true;
}

// The pause that the attack has earned; taken only once.
void BattleSystemVer2::AddEndWaiting(Unit& actor, uint32_t sourceActionID, int time) {
  AddAction(sourceActionID, actor.actorIndex, Later(time, actor.nextWaitingTime), Type::EndWaiting);
  // Zero marks the pause as taken, so that BreakOffAttack does not queue it again.
  actor.nextWaitingTime = 0;
}

// The removal also takes EndAttacking, which would have led to the pause, so the pause is queued
// here and runs from `time`. Nothing is added if it was already taken or an EndWaiting is waiting.
void BattleSystemVer2::BreakOffAttack(Unit& actor, uint32_t sourceActionID, int time) {
  RemoveAllActionFromCurrentAttacking(actor.actorIndex);
  if (actor.nextWaitingTime > 0 && !battleActions.Has(actor.actorIndex, Type::EndWaiting)) {
    AddEndWaiting(actor, sourceActionID, time);
  }
}

// What was launched flies on, and what lies on the lane stays.
void BattleSystemVer2::RemoveAllActionFromCurrentAttacking(int actorIdx) {
  // A waiting EndAttacking is the sign of an attack to remove; without one Find would give null.
  if (!battleActions.Has(actorIdx, Type::EndAttacking)) return;
  // Follows the chain of causes: if attack 7 queued launch 8 and end 9, both go because their
  // source is 7, and then whatever names 8 or 9 goes too. A launch that was already handled is no
  // longer queued, so its number never gets into the list and its hits stay.
  std::vector<uint32_t> sources{battleActions.Find(actorIdx, Type::EndAttacking)->sourceActionID};
  for (size_t i = 0; i < sources.size(); ++i) {
    // `source` is a copy because push_back below may move the list's elements while RemoveIf is
    // still running.
    battleActions.RemoveIf([&, source = sources[i]](const Entry& entry) {
      bool isPeriodic = entry.actType == Type::AOETick || entry.actType == Type::AOEEnd ||
                        entry.actType == Type::BuffTick || entry.actType == Type::BuffEnd;
      if (entry.sourceActionID != source || isPeriodic) return false;
      sources.push_back(entry.uniqueActionID);
      return true;
    });
  }
}

// ---- Effects

bool BattleSystemVer2::SkillEffectIsTrigger(const Effect& effect) {
  // Only a probability strictly between 0 and 1 draws a random number; 0 and below pass just as 1
  // and above do. An extra or missing draw would shift the results of all later ones.
  if (effect.probability <= 0 || effect.probability >= 1) return true;
  return effect.probability >= context_.random.Double(0, 1);
}

// Returns true when a move in steps was queued, which tells the caller to leave the end of the
// attack to that move. A jump does not count: it is over in one action and queues no end.
bool BattleSystemVer2::HandleSkillEffects(Entry& source, const Unit& actor, int skillEnhance,
                                          const std::vector<int>& effectIDs) {
  if (effectIDs.empty()) return false;
  source.effectResults = {};
  bool hasSpecialMove = false;
  for (int effectID : effectIDs) {
    const Effect* effect = GetSkillEffect(effectID);
    if (!effect || !SkillEffectIsTrigger(*effect)) continue;
    int time = Later(source.time, effect->delay);
    // Fields branch off before targets are looked up, so one is queued even when nobody is in
    // reach.
    if (effect->fieldDuration >= 1) {
      AddField(source, actor, *effect, source.skillIndex, skillEnhance, time);
      continue;
    }
    const UnitList& targets = lane_.GetEffectTargets(actor, *effect);
    if (targets.empty()) continue;

    Type type = Type::SkillEffectLaunch;
    if (effect->specialMoveSpeed >= 1) {
      bool isJump = effect->specialMoveSpeed == Effect::kJump;
      type = isJump ? Type::UnitTeleport : Type::UnitStartSkillMove;
      hasSpecialMove |= !isJump;
    }
    Entry* action = AddAction(source.uniqueActionID, source.actorIdx, time, type);
    action->SetSkillEffectData(effectID, source.skillIndex, skillEnhance);
    if (type == Type::SkillEffectLaunch) {
      // The targets are fixed now, not after the delay; the launch only checks later which of them
      // still live.
      action->effectResults = PlanResults(*effect, targets, time);
    } else {
      // A move leads to one unit, so only the first target counts.
      action->defaultTargetIndex = targets.front()->actorIndex;
    }
  }
  return hasSpecialMove;
}

void BattleSystemVer2::AddField(const Entry& source, const Unit& actor, const Effect& effect,
                                int skillIndex, int skillEnhance, int time) {
  Entry* field = AddAction(source.uniqueActionID, source.actorIdx, time, Type::AOEStart);
  field->SetSkillEffectData(effect.id, skillIndex, skillEnhance);
  if (effect.targetType == SkillEffectTargetType::Distance) {
    // `position` is measured along the actor's facing: from 500 with position 120 and forward -1
    // the field lies at 380.
    field->skillEffectPos = actor.Pos() + effect.position * actor.forward;
  } else if (const UnitList& targets = lane_.GetEffectTargets(actor, effect); !targets.empty()) {
    field->skillEffectPos = targets.front()->Pos();
  } else {
    return;
  }
  field->skillEffectForward = actor.forward;
}

// Damage, healing and knockback exclude each other here: a negative powerAP means healing whatever
// powerAD says, and a push is planned only for an effect with no power. Shield and buffs come on
// top. Each kind is added in one run, which HandleSkillEffectLaunch needs to split the list.
std::span<Data::EffectResult> BattleSystemVer2::PlanResults(const Effect& effect,
                                                            const UnitList& targets, int time) {
  results_.clear();
  if (effect.powerAP < 0) {
    Plan(EffectResult::EffectType::Healing, targets, time);
  } else if (effect.powerAP > 0 || effect.powerAD > 0) {
    Plan(EffectResult::EffectType::Damage, targets, time);
  } else if (effect.knockback != 0) {
    Plan(EffectResult::EffectType::Knockback, targets, time);
  }
  if (GivesShield(effect)) Plan(EffectResult::EffectType::Shield, targets, time);
  if (!effect.buf.empty()) Plan(EffectResult::EffectType::Buff, targets, time);
  // results_ is scratch space that the next call clears, so the entry gets the span from memory_
  // instead.
  return memory_.Keep(results_);
}

void BattleSystemVer2::Plan(EffectResult::EffectType type, std::span<Unit* const> targets,
                            int time) {
  for (const Unit* target : targets) {
    results_.push_back({.type = type, .targetIdx = target->actorIndex, .time = time});
  }
}

bool BattleSystemVer2::HandleSkillEffectLaunch(Entry& entry, Unit& actor) {
  const Effect* effect = GetSkillEffect(entry.skillEffectID);
  // The first planned target that still lives sets the aim and the flight time for all of them. If
  // none lives, nothing is launched.
  auto aim = std::find_if(entry.effectResults.begin(), entry.effectResults.end(),
                          [&](const EffectResult& plan) { return GetLivingUnit(plan.targetIdx); });
  if (!effect || aim == entry.effectResults.end()) return false;

  int time = entry.time;
  if (effect->speed >= 1) {
    int aimPos = GetLivingUnit(aim->targetIdx)->Pos();
    // Speed is distance per tick, and a started tick counts in full: 250 at speed 100 is 2.5, so
    // it lands after 3 ticks. The cast avoids whole-number division.
    float flight = static_cast<float>(std::abs(actor.Pos() - aimPos)) / effect->speed;
    time = Later(time, static_cast<int>(std::ceil(flight)));
    entry.skillEffectPos = aimPos;
  }
  // The results of one kind stand side by side. Each shield and each push is an action of its own,
  // all others of a kind are one.
  for (auto first = entry.effectResults.begin(); first != entry.effectResults.end();) {
    // Damage on two units followed by Buff on the same two gives two ranges, and so two landings
    // at the same tick.
    auto last = std::find_if(first, entry.effectResults.end(),
                             [&](const EffectResult& plan) { return plan.type != first->type; });
    AddLanding(entry, {first, last}, time);
    first = last;
  }
  return true;
}

// `plans` must not be empty and must hold a single kind. Hits, healing and buffs are queued under
// the attacker with their targets in effectResults; pushes and shields are queued under each
// target, with casterIdx naming the attacker.
void BattleSystemVer2::AddLanding(const Entry& launch, std::span<EffectResult> plans, int time) {
  auto add = [&](Type type, int actorIdx) {
    Entry* action = AddAction(launch.uniqueActionID, actorIdx, time, type);
    action->skillEffectID = launch.skillEffectID;
    action->skillIndex = launch.skillIndex;
    return action;
  };
  switch (plans.front().type) {
    case EffectResult::EffectType::Damage:
    case EffectResult::EffectType::Healing: {
      bool isDamage = plans.front().type == EffectResult::EffectType::Damage;
      Entry* hit = add(isDamage ? Type::DealAtkDamage : Type::Healing, launch.actorIdx);
      hit->skillEnhance = launch.skillEnhance;
      // This is a part of the launch's own list, not a copy, so results written into it also show
      // in the launch's entry.
      hit->effectResults = plans;
      break;
    }
    case EffectResult::EffectType::Buff: {
      Entry* buffs = add(Type::AddBuff, launch.actorIdx);
      buffs->casterIdx = launch.actorIdx;
      buffs->effectResults = plans;
      break;
    }
    case EffectResult::EffectType::Knockback:
    case EffectResult::EffectType::Shield: {
      bool isPush = plans.front().type == EffectResult::EffectType::Knockback;
      for (const EffectResult& plan : plans) {
        add(isPush ? Type::StartKnockback : Type::AddShield, plan.targetIdx)->casterIdx =
            launch.actorIdx;
      }
      break;
    }
  }
}

// ---- Skills that move their user

bool BattleSystemVer2::HandleUnitTeleport(Entry& entry, Unit& actor) {
  // GetUnit does not ask whether the target still lives, so the jump also goes to one that has
  // died since.
  const Unit* target = battleStatus.GetUnit(entry.defaultTargetIndex);
  if (!target) return false;
  // The two end up just touching: with radii 30 and 40, a jump from below to a target at 500 lands
  // at 430. If both stand on the same spot, faction 0 lands below and the other side above.
  int gap = actor.Radius() + target->Radius();
  bool landsBelow =
      actor.Pos() == target->Pos() ? actor.Faction() == 0 : actor.Pos() < target->Pos();
  entry.movingGoalPos = target->Pos() + (landsBelow ? -gap : gap);
  actor.SetPos(entry.movingGoalPos);
  return true;
}

// Steps up to the target until the two touch.
bool BattleSystemVer2::HandleSkillMove(Entry& entry, Unit& actor) {
  const Unit* target = battleStatus.GetUnit(entry.defaultTargetIndex);
  const Effect* effect = GetSkillEffect(entry.skillEffectID);
  if (!target || !effect) return false;
  // A step takes effect only when its time is up: this entry carries the goal that the previous
  // call worked out. The starting entry has no goal yet, so it must not move the actor.
  if (entry.actType == Type::UnitSkillMoving) actor.SetPos(entry.movingGoalPos);

  // Measured anew at each step, so a target that moves is followed. With radii 30 and 40 and
  // positions 100 and 400 the gap is 230; at speed 100 the steps are 100, 100 and 30, and then the
  // move ends. Units that already overlap give a negative gap and end it at once.
  int gap = std::abs(target->Pos() - actor.Pos()) - actor.Radius() - target->Radius();
  int step = std::min(gap, effect->specialMoveSpeed);
  if (step > 0) {
    actor.forward = target->Pos() > actor.Pos() ? 1 : -1;
    entry.forward = actor.forward;
    entry.movingReachTime = Later(entry.time, settings.MoveTime);
    entry.movingGoalPos = actor.Pos() + step * actor.forward;
  } else {
    entry.movingReachTime = entry.time;
    entry.movingGoalPos = actor.Pos();
  }
  // Each call queues exactly one successor, either the next step or the end, so the chain runs
  // until the gap is closed.
  Entry* next = AddAction(entry.uniqueActionID, entry.actorIdx, entry.movingReachTime,
                          step > 0 ? Type::UnitSkillMoving : Type::UnitEndSkillMove);
  next->SetSkillEffectData(entry.skillEffectID, entry.skillIndex, entry.skillEnhance);
  if (step > 0) {
    next->movingGoalPos = entry.movingGoalPos;
    next->defaultTargetIndex = entry.defaultTargetIndex;
  }
  return true;
}

bool BattleSystemVer2::HandleUnitEndSkillMove(Entry& entry, Unit& actor) {
  const Effect* effect = GetSkillEffect(entry.skillEffectID);
  // The effects on arrival may start another move in steps; that move then brings its own end, and
  // queueing one here would end the attack twice.
  if (effect && HandleSkillEffects(entry, actor, entry.skillEnhance, effect->specialMoveEffects)) {
    return true;
  }
  // kUltimate is no place in the skill list, so the ultimate skill is fetched separately.
  const BattleSkillData* skill = entry.skillIndex == Entry::kUltimate
                                     ? actor.data->ultimateSkill.get()
                                     : actor.GetSkill(entry.skillIndex);
  // This is the end that the start of the attack left out because of the move.
  if (skill) AddEndAttacking(actor, entry, *skill);
  return true;
}

}  // namespace RBattleSystem
