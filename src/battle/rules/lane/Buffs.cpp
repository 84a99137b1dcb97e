// Buffs that hurt, heal or stun for a while, and fields that lie on the lane. The buff store holds
// them; here their ticks and ends are queued.
#include <algorithm>

#include "battle/rules/lane/BattleSystemVer2.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/BuffData.h"

namespace RBattleSystem {
namespace {
using EffectType = Data::EffectResult::EffectType;

}  // namespace

// ---- Buffs

bool BattleSystemVer2::AddBuff(const Unit& caster, const Unit& target, int buffID, double bufRate,
                               int time) {
  const BuffInformation* buff = context_.buffs.Record(buffID);
  if (!buff) {
    LogError("[AddBuff]Cannot find buffID:" + std::to_string(buffID));
    return false;
  }
  // Resistance is looked up on the target's card; a unit without a card resists nothing.
  const CardInformation* card = target.data->infoRef.get();
  if (card && Contains(card->bufResist, buffID)) return false;
  // A positive bufRate overrides the buff's own rate. If the result is still not positive, the
  // buff is certain and no random number is drawn. With a chance of 0.3, a draw of 0.5 fails and a
  // draw of 0.2 passes.
  double chance = bufRate > 0 ? bufRate : buff->rate;
  if (chance > 0 && chance < context_.random.Double(0, 1)) return false;

  auto [isAdded, isReplaced] = context_.buffs.AddBuff(
      target.data->Key(), buffID, caster.data->Key(), buff->maxStack, Later(time, buff->turn));
  // The old ticks and the old end go with what was replaced.
  if (isReplaced) renewed_.push_back(buffID);
  return isAdded;
}

// Works in three passes over shared lists: enter every buff in the store, remove the queued
// actions of those that were replaced, then queue the new ones. Removal matches only by unit and
// buff, so anything queued before it would be removed as well.
Data::EffectResult BattleSystemVer2::HandleAddBuff(uint32_t sourceActionID, const Unit& caster,
                                                   Unit& target, const Effect& effect, int time) {
  added_.clear();
  renewed_.clear();
  for (int buffID : effect.buf) {
    if (AddBuff(caster, target, buffID, effect.bufRate, time)) added_.push_back(buffID);
  }
  for (int buffID : renewed_) {
    battleActions.RemoveIf([&](const Entry& entry) {
      return entry.actorIdx == target.actorIndex && entry.buffID == buffID;
    });
  }
  for (int buffID : added_) QueueBuff(sourceActionID, caster, target, buffID, time);
  return {.type = EffectType::Buff,
          .targetIdx = target.actorIndex,
          .time = time,
          .buffIDs = memory_.Keep(added_)};
}

// Expects a buffID that AddBuff has accepted, since the record is used without a null check. For a
// turn of 1000 and an interval of 400 it queues ticks at 0, 400 and 800 and the end at 1000, all
// counted from `time`.
void BattleSystemVer2::QueueBuff(uint32_t sourceActionID, const Unit& caster, Unit& target,
                                 int buffID, int time) {
  const BuffInformation& buff = *context_.buffs.Record(buffID);
  AddAction(sourceActionID, target.actorIndex, Later(time, buff.turn), Type::BuffEnd)->buffID =
      buffID;
  if (!buff.tickEffects.empty()) {
    // One set of caster values is made when the buff is laid and handed to all its ticks.
    const CasterValues* values = memory_.New<CasterValues>(CasterValues::Of(*caster.data));
    ForEachTick(buff.turn, buff.interval, [&](int offset) {
      AddAction(sourceActionID, target.actorIndex, Later(time, offset), Type::BuffTick)
          ->SetBuffTickData(buffID, values);
    });
  }
  if (buff.isStun) BreakOffAttack(target, sourceActionID, time);
}

bool BattleSystemVer2::HandleAddBuff(Entry& entry, Unit&) {
  const Effect* effect = GetSkillEffect(entry.skillEffectID);
  const Unit* caster = battleStatus.GetUnit(entry.casterIdx);
  // The entry was planned earlier, so the caster may have died since; its buffs are then not laid.
  if (!effect || !caster || caster->HP() < 1 || entry.effectResults.empty()) return false;
  applied_.clear();
  for (const EffectResult& plan : entry.effectResults) {
    Unit* target = battleStatus.GetUnit(plan.targetIdx);
    // A target that resisted still gets a result, with an empty list of buffs.
    if (target) Keep(HandleAddBuff(entry.uniqueActionID, *caster, *target, *effect, entry.time));
  }
  // The planned targets give way to what was really done.
  entry.effectResults = memory_.Keep(applied_);
  return true;
}

// The last tick may come after the buff's end, and still acts.
bool BattleSystemVer2::HandleBuffTick(Entry& entry, Unit& actor) {
  const BuffInformation* buff = context_.buffs.Record(entry.buffID);
  if (!buff || buff->tickEffects.empty()) return false;
  // The unit that carries the buff is the only target of its ticks.
  Unit* holder = &actor;
  for (int effectID : buff->tickEffects) {
    const Effect* effect = GetSkillEffect(effectID);
    // AddHit answers null for an effect that neither heals nor hurts; such an effect does nothing
    // in a tick.
    Entry* hit = effect ? AddHit(entry, *effect, {&holder, 1}) : nullptr;
    if (hit) hit->SetBuffTickData(entry);
  }
  return true;
}

bool BattleSystemVer2::HandleBuffEnd(Entry& entry, Unit& actor) {
  // Has to be asked before UpdateTime, which may end the stun. The unit acts again only if it was
  // stunned and nothing else holds it now, so the end of one of two overlapping stuns does not
  // free it.
  bool wasStunned = CheckIsStun(actor);
  context_.buffs.UpdateTime(actor.data->Key(), entry.time);
  if (wasStunned && !CheckIsCannotAct(actor)) HandleNextAct(actor, entry);
  return true;
}

// A period below 1 would never end; such a thing ticks once.
template <class Tick>
void BattleSystemVer2::ForEachTick(int duration, int interval, Tick tick) {
  // The sum is made in 64 bits, as a duration at the limit of int would overflow. The end of the
  // duration is included: 900 with an interval of 300 ticks at 0, 300, 600 and 900. A negative
  // duration gives no tick.
  int64_t step = interval >= 1 ? interval : int64_t{duration} + 1;
  for (int64_t offset = 0; offset <= duration && !hasRunAway_; offset += step) {
    tick(static_cast<int>(offset));
  }
}

// ---- Fields

bool BattleSystemVer2::HandleAOEStart(Entry& entry, Unit& actor) {
  const Effect* effect = GetSkillEffect(entry.skillEffectID);
  if (!effect || effect->fieldDuration < 1) return false;
  auto add = [&](Type type, int offset) {
    Entry* action =
        AddAction(entry.uniqueActionID, entry.actorIdx, Later(entry.time, offset), type);
    action->SetSkillEffectData(effect->id, entry.skillIndex, entry.skillEnhance);
    // HandleField reads the place from the tick's own entry, so the field stays where it was laid
    // even if the actor walks on.
    action->skillEffectPos = entry.skillEffectPos;
    action->skillEffectForward = entry.skillEffectForward;
  };
  ForEachTick(effect->fieldDuration, effect->fieldInterval,
              [&](int offset) { add(Type::AOETick, offset); });
  add(Type::AOEEnd, effect->fieldDuration);

  constexpr int kBothSides = -1;
  // Target 0 is the actor's side and 1 the opposite one; any other value leaves the field open to
  // both.
  int faction = kBothSides;
  if (effect->target == 0) faction = actor.Faction();
  if (effect->target == 1) faction = actor.Faction() == 0 ? 1 : 0;
  for (int buffID : effect->buf) {
    // The field buff is filed under this entry's uniqueActionID. The end action queued above
    // carries the same number as its sourceActionID, by which HandleAOEEnd finds it again.
    context_.buffs.AddFieldBuff(actor.Key(), entry.uniqueActionID, buffID, entry.skillEffectPos,
                                effect->areaRadius, faction);
  }
  return true;
}

bool BattleSystemVer2::HandleAOETick(Entry& entry, Unit& actor) {
  const Effect* field = GetSkillEffect(entry.skillEffectID);
  return field && HandleField(entry, actor, *field, field->fieldTickEffects);
}

bool BattleSystemVer2::HandleAOEEnd(Entry& entry, Unit& actor) {
  context_.buffs.RemoveFieldBuff(entry.sourceActionID);
  const Effect* field = GetSkillEffect(entry.skillEffectID);
  return field && HandleField(entry, actor, *field, field->fieldEndEffects);
}

// Targets are chosen anew at each tick, so units can walk into the field or out of it. The radius
// is that of the field and not of the single effect; a radius of 0 takes the whole side.
bool BattleSystemVer2::HandleField(const Entry& entry, const Unit& actor, const Effect& field,
                                   const std::vector<int>& effectIDs) {
  if (field.fieldDuration < 1) return false;
  for (int effectID : effectIDs) {
    const Effect* effect = GetSkillEffect(effectID);
    if (!effect) continue;
    const UnitList& targets =
        lane_.GetEffectTargets(actor.Faction(), entry.skillEffectPos, entry.forward, effect->target,
                               SkillEffectTargetType::Distance, 0, field.areaRadius, 0);
    if (targets.empty()) continue;

    if (Entry* hit = AddHit(entry, *effect, targets)) {
      hit->skillIndex = entry.skillIndex;
      // Fields heal as if their skill had not been enhanced.
      if (hit->actType == Type::DealAtkDamage) hit->skillEnhance = entry.skillEnhance;
    } else if (effect->knockback != 0) {
      AddForEach(entry, *effect, targets, Type::StartKnockback);
    }
    if (GivesShield(*effect)) AddForEach(entry, *effect, targets, Type::AddShield);
  }
  return true;
}

// ---- Both

BattleSystemVer2::Entry* BattleSystemVer2::AddHit(const Entry& source, const Effect& effect,
                                                  std::span<Unit* const> targets) {
  // A negative powerAP marks healing and wins over any powerAD. An effect with powerAP 0 and
  // powerAD 2 hurts, and one with both at 0 gives no entry.
  bool heals = effect.powerAP < 0;
  if (!heals && effect.powerAP <= 0 && effect.powerAD <= 0) return nullptr;
  Entry* hit = AddAction(source.uniqueActionID, source.actorIdx, source.time,
                         heals ? Type::Healing : Type::DealAtkDamage);
  hit->skillEffectID = effect.id;
  results_.clear();
  Plan(heals ? EffectType::Healing : EffectType::Damage, targets, source.time);
  hit->effectResults = memory_.Keep(results_);
  return hit;
}

void BattleSystemVer2::AddForEach(const Entry& source, const Effect& effect,
                                  std::span<Unit* const> targets, Type type) {
  // Unlike AddHit, which puts all targets into one entry, this queues an entry per target with the
  // target as its actor. The one who caused it goes into casterIdx, where the shield and knockback
  // handlers look for it.
  for (const Unit* target : targets) {
    Entry* action = AddAction(source.uniqueActionID, target->actorIndex, source.time, type);
    action->casterIdx = source.actorIdx;
    action->skillEffectID = effect.id;
    action->skillIndex = source.skillIndex;
  }
}

}  // namespace RBattleSystem
