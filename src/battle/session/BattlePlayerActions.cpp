// What each entry of the log shows, and what it changes of the observable state. Skill points are
// counted as the simulation counts them, so that a full gauge tells the truth.
#include <algorithm>

#include "battle/rules/lane/BattleData.h"
#include "battle/rules/lane/BattleLogEntry.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "battle/session/BattlePlayer.h"
#include "core/scenes/EventNote.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "masterdata/skills/SkillData.h"

namespace RBattleSystem::Client {
namespace {
using Scenery = IBattleSceneSystem;
using Display = IBattleUISystem;
using Type = Data::BattleActionType;
using EffectType = Data::EffectResult::EffectType;
using Data::MasterDataAdapter;

// Seconds of an ultimate skill: in place of its cut-in, after each hit and each heal of one that
// takes effect at once, and before its results count.
constexpr float kSkippedUltimate = 0.5f, kAfterHit = 0.3f, kAfterHeal = 0.25f,
                kBeforeResults = 0.5f;
// Twice the size that HandleResults uses for ordinary numbers.
constexpr float kUltimateNumberSize = 2;

// Adds in double and then clamps, so two billion plus two billion gives the highest int instead of
// overflowing.
int Sum(int a, double b) { return SaturatingCast<int>(a + b); }
// A shield of 30 takes 30 of 100 damage, and all of 20. A shield below 1 takes nothing.
int Absorbed(const ObservableBattleUnitData& target, int damage) {
  return target.shield.Value() >= 1 ? std::min(damage, target.shield.Value()) : 0;
}
// Ask this before the result is applied, as it reads the present shield and hp. With 80 hp and a
// shield of 30, damage of 110 kills: 110 - 30 leaves 80, which is enough.
bool Kills(const Data::EffectResult& result, const ObservableBattleUnitData& target) {
  return result.type == EffectType::Damage &&
         result.value - Absorbed(target, result.value) >= target.hp.Value();
}

// The order of the tests matters. Healing comes first, so a heal is never shown as a miss or a
// critical hit, and a miss comes before the test for 0, so it does not read as immunity.
EffectResultType KindOf(const Data::EffectResult& result) {
  if (result.type == EffectType::Healing) return EffectResultType::Heal;
  if (result.isMiss) return EffectResultType::Miss;
  if (result.value == 0) return EffectResultType::Immunity;
  return result.isCritical ? EffectResultType::Critical : EffectResultType::Damage;
}
}  // namespace

void BattlePlayer::HandleAction(const Entry& entry) {
  const Ref<Scenery>& scene = battleSceneSystem;
  switch (entry.actType) {
    case Type::StartMoving:
      return Tell(scene, &Scenery::HandleStartMoving, entry);
    case Type::EndMoving:
      return HandleMove(entry, &Scenery::HandleEndMoving, &Display::HandleEndMoving);
    case Type::StartAttacking:
      return HandleStartAttacking(entry);
    case Type::SkillEffectLaunch:
      return Tell(scene, &Scenery::HandleLaunchEffect, entry);
    case Type::EndAttacking:
      return Tell(scene, &Scenery::HandleEndAttack, entry);
    case Type::EndWaiting:
      return Tell(scene, &Scenery::HandleEndWait, entry);
    case Type::UltimateSkill:
      // The show lasts many frames, so it runs as a routine. It keeps the entry's address, which
      // the log must leave valid until the routine is over.
      StartRoutine(HandleUltimateSkill(&entry));
      return;
    case Type::DealAtkDamage:
    case Type::Healing:
    case Type::AddShield:
      return HandleResults(entry);
    case Type::AddBuff:
      return HandleAddBuff(entry);
    case Type::BuffEnd:
      return HandleBuffEnd(entry);
    case Type::BuffTick:
    case Type::AOETick:
      // What they do has entries of its own.
      return;
    case Type::StartKnockback:
      return Tell(scene, &Scenery::HandleStartKnockback, entry);
    case Type::Knockbacking:
      return Tell(scene, &Scenery::HandleKnockbacking, entry);
    case Type::UnitTeleport:
      return HandleMove(entry, &Scenery::HandleUnitTeleport, &Display::HandleUnitTeleport);
    case Type::UnitStartSkillMove:
      return HandleMove(entry, &Scenery::HandleUnitStartSkillMove,
                        &Display::HandleUnitStartSkillMove);
    case Type::UnitSkillMoving:
      return HandleMove(entry, &Scenery::HandleUnitSkillMoving, &Display::HandleUnitSkillMoving);
    case Type::UnitEndSkillMove:
      return HandleMove(entry, &Scenery::HandleUnitEndSkillMove, &Display::HandleUnitEndSkillMove);
    case Type::AOEStart:
      return HandleAOEStart(entry);
    case Type::AOEEnd:
      // The end entry names the action that laid the field, which HandleAOEStart stored as the
      // field's start.
      return EndFields([&](int, uint32_t start) { return start == entry.sourceActionID; });
    case Type::NextWave:
      LogInfo("[BattleLog] Next wave!");
      // The new wave is counted from the state and not read from the entry, so handling the same
      // entry twice would skip a wave.
      return SetupWave(battleStatus->wave + 1);
    case Type::TimeUp:
      // Running out of time ends nothing here; the outcome comes with a BattleResult entry.
      return LogInfo("[BattleLog] Time up!");
    case Type::BattleResult:
      LogInfo("[BattleLog] Battle ended!");
      return EndBattle(entry.isAllyWin);
  }
  LogWarning(Format("Action type {0} not implemented yet!", Data::NameOf(entry.actType)));
}

void BattlePlayer::HandleMove(const Entry& entry, void (Scenery::*show)(const Entry&),
                              void (Display::*refresh)(const ShownUnit&)) {
  Tell(battleSceneSystem, show, entry);
  // The heroine is left out because GetUnit would log an error for her.
  if (entry.actorIdx < kHeroineIndex) Tell(battleUISystem, refresh, GetUnit(entry.actorIdx));
}

void BattlePlayer::HandleStartAttacking(const Entry& entry) {
  Tell(battleSceneSystem, &Scenery::HandleStartAttack, entry);
  // Asks the state directly, since the heroine attacks too and GetUnit refuses her.
  const ShownUnit actor = battleStatus->GetUnit(entry.actorIdx);
  if (!actor) return;
  // The name needs the battlefield to say where the actor's head is. Skill index 0 and the
  // heroine's skills show no name here.
  if (entry.skillIndex > 0 && !IsHeroineIndex(actor->idx) && battleSceneSystem) {
    const Skill skill =
        MasterDataAdapter::GetSkillDataWithIdx(actor->battleUnit.get(), entry.skillIndex);
    if (skill) {
      Tell(battleUISystem, &Display::PopSkillText, battleSceneSystem->GetCharacterTop(actor->idx),
           skill->GetName());
    }
  }
  // The actor gains points for acting, and the heroine gains her own share when the actor is on
  // her side.
  AddUnitMP(actor, initBattleData->settings.AddMPPerAction);
  AddHeroineMP(*actor, initBattleData->settings.HeroineAddMPPerAction);
}

// ---- Damage, healing and shields

void BattlePlayer::HandleResults(const Entry& entry) {
  for (const Result& result : entry.effectResults) {
    // What a heroine drains goes nowhere.
    if (IsHeroineIndex(result.targetIdx)) continue;
    const ShownUnit target = GetUnit(result.targetIdx);
    if (!target) continue;
    // Showing must come before applying, because ShowResult asks whether the blow kills. With 50
    // hp, a blow of 40 leaves 10; asked afterwards, Kills would compare 40 with 10 and announce a
    // death.
    ShowResult(entry, result, *target);
    ApplyResult(entry, result, *target);
    if (result.type == EffectType::Damage || result.type == EffectType::Healing) Pop(result, 1);
  }
}

void BattlePlayer::ShowResult(const Entry& entry, const Result& result,
                              const ObservableBattleUnitData& target) {
  if (result.type == EffectType::Damage) {
    Tell(battleSceneSystem, &Scenery::HandleDealDamage, target.idx,
         Blow{.isMiss = result.isMiss,
              .isCritical = result.isCritical,
              .toDie = Kills(result, target),
              .fromDoT = result.isFromBuff,
              .skillEffectID = entry.skillEffectID});
  } else if (result.type == EffectType::Healing && entry.actType == Type::Healing) {
    // A heal inside an entry of another type still raises hp and pops its number, but shows no
    // healing effect.
    Tell(battleSceneSystem, &Scenery::HandleHeal, target.idx, entry.skillEffectID,
         result.isFromBuff);
  } else if (result.type == EffectType::Shield) {
    Tell(battleSceneSystem, &Scenery::HandleAddShield, target.idx, entry.skillEffectID);
  }
}

void BattlePlayer::ApplyResult(const Entry& entry, const Result& result,
                               ObservableBattleUnitData& target) {
  if (result.type == EffectType::Damage) {
    ApplyDamage(entry, result, target);
  } else if (result.type == EffectType::Healing) {
    // Healing is logged as a negative value: -30 takes 50 hp to 80. The sum is capped at maxHP, so
    // with a maximum of 100, 90 hp become 100 and not 120.
    target.hp.Set(std::min(Sum(target.hp.Value(), -1.0 * result.value), target.maxHP));
  } else if (result.type == EffectType::Shield) {
    // A new shield replaces the old one: 50 laid over a remaining 20 leaves 50, not 70.
    target.shield.Set(result.value);
  }
}

void BattlePlayer::ApplyDamage(const Entry& entry, const Result& result,
                               ObservableBattleUnitData& target) {
  // Both this and the absorbed part are worked out before the shield shrinks, since both read it.
  const bool kills = Kills(result, target);
  const int absorbed = Absorbed(target, result.value);
  target.shield.Set(target.shield.Value() - absorbed);
  // With 100 hp, a shield of 30 and damage of 50, hp becomes 100 + 30 - 50 = 80. A killing blow
  // sets exactly 0, whatever the excess. That change calls HandleFall through the observer from
  // EnlistNewUnit, so buffs and fields may already be gone on the lines below.
  target.hp.Set(kills ? 0 : Sum(target.hp.Value(), 1.0 * absorbed - result.value));
  // Damage from a buff costs hp but earns nobody any points.
  if (result.isFromBuff) return;

  const Data::BattleSettings& settings = initBattleData->settings;
  // The share counts the whole blow, including what the shield took. A blow of 50 against a
  // maximum of 200 is 0.25; with a rate of 0.5 and MaxMP of 1000 the target gains 125.
  const float lost = static_cast<float>(result.value) / static_cast<float>(target.maxHP);
  AddUnitMP(battleStatus->GetUnit(target.idx),
            SaturatingCast<int>(settings.AddMPPerBeDamagedRate * lost * settings.MaxMP));
  AddHeroineMP(target, settings.HeroinAddMPPerBeDamaged);
  // Points for a kill need an attacker who can still be found. The heroine shares in them when the
  // killer is on her side.
  const ShownUnit killer = kills ? battleStatus->GetUnit(entry.actorIdx) : nullptr;
  if (!killer) return;
  AddUnitMP(killer, settings.AddMPPerKill);
  AddHeroineMP(*killer, settings.HeroinAddMPPerKill);
}

void BattlePlayer::Pop(const Result& result, float size) {
  if (!battleSceneSystem) return;
  // Turns the negative healing value round, so -30 pops as 30. Sum clamps the one int whose
  // opposite does not fit.
  const int number =
      result.type == EffectType::Healing ? Sum(0, -1.0 * result.value) : result.value;
  Tell(battleUISystem, &Display::PopEffectResultText,
       battleSceneSystem->GetCharacterTop(result.targetIdx), number, KindOf(result), size);
}

// Null is allowed, so callers can pass a lookup or a missing heroine straight on. The amount may
// be negative, and the total is not capped at MaxMP here.
void BattlePlayer::AddUnitMP(const ShownUnit& unit, int amount) {
  if (unit) unit->mp.Set(Sum(unit->mp.Value(), amount));
}

void BattlePlayer::AddHeroineMP(const ObservableBattleUnitData& forUnit, int amount) {
  // Faction 0 is the side whose deeds and wounds fill the heroine's gauge.
  if (forUnit.faction == 0) AddUnitMP(battleStatus->heroine, amount);
}

// ---- Buffs and fields

void BattlePlayer::HandleAddBuff(const Entry& entry) {
  for (const Result& result : entry.effectResults) {
    // Ultimate skills come through here with their whole list of results; their damage and healing
    // are dealt with elsewhere.
    if (result.type != EffectType::Buff) continue;
    const ShownUnit target = GetUnit(result.targetIdx);
    // The simulation also lays buffs on one whom the same blow has beaten.
    if (!target || target->hp.Value() < 1) continue;
    for (int buffID : result.buffIDs) {
      // A buff laid again is kept once in the list, so a single BuffEnd removes it. The display
      // and the battlefield hear of each laying all the same.
      if (!Contains(target->buffIDs, buffID)) target->buffIDs.push_back(buffID);
      Tell(battleUISystem, &Display::HandleBuffStart, target, buffID);
      Tell(battleSceneSystem, &Scenery::HandleBuffStart, target->idx, entry.skillEffectID, buffID);
    }
  }
}

void BattlePlayer::HandleBuffEnd(const Entry& entry) {
  const ShownUnit holder = GetUnit(entry.actorIdx);
  if (holder) std::erase(holder->buffIDs, entry.buffID);
  Tell(battleUISystem, &Display::HandleBuffEnd, holder, entry.buffID);
  Tell(battleSceneSystem, &Scenery::HandleBuffEnd, entry.actorIdx, entry.buffID);
}

void BattlePlayer::HandleAOEStart(const Entry& entry) {
  const ShownUnit caster = battleStatus->GetUnit(entry.actorIdx);
  if (!caster) return;
  int skillID = 0;
  // A field laid by an ultimate points back to that ultimate's entry, whose skill
  // HandleUltimateSkill stored. Other fields find their skill by index. If neither works the ID
  // stays 0, and the field is still noted so that its end can be matched.
  if (auto found = ultimateSkills_.find(entry.sourceActionID); found != ultimateSkills_.end()) {
    skillID = found->second;
  } else if (const Skill skill = MasterDataAdapter::GetSkillDataWithIdx(caster->battleUnit.get(),
                                                                        entry.skillIndex)) {
    skillID = skill->id;
  }
  fields_.push_back({entry.uniqueActionID, caster->idx, skillID});
  const int pos = entry.skillEffectPos, dir = entry.skillEffectForward;
  Tell(battleSceneSystem, &Scenery::HandleAOEStart, caster->idx, skillID, pos, dir);
  Tell(battleUISystem, &Display::HandleAOEStart, caster, skillID, pos, dir);
}

void BattlePlayer::EndFields(const std::function<bool(int, uint32_t)>& isOver) {
  // The ends are announced from inside erase_if, so nothing called from here may add to or remove
  // from fields_.
  std::erase_if(fields_, [&](const LaidField& field) {
    if (!isOver(field.caster, field.start)) return false;
    Tell(battleSceneSystem, &Scenery::HandleAOEEnd, field.caster, field.skillID);
    Tell(battleUISystem, &Display::HandleAOEEnd, battleStatus->GetUnit(field.caster),
         field.skillID);
    return true;
  });
}

// The log says no more about a beaten unit, so its auras and fields end here.
void BattlePlayer::HandleFall(int index) {
  const ShownUnit unit = battleStatus->GetUnit(index);
  if (!unit->buffIDs.empty()) Tell(battleUISystem, &Display::RefreshUnitBuff, unit);
  // The list is emptied before the calls go out, so if hp is set below 1 again there is nothing
  // left to end twice.
  for (int buffID : std::exchange(unit->buffIDs, {})) {
    Tell(battleSceneSystem, &Scenery::HandleBuffEnd, index, buffID);
  }
  EndFields([index](int caster, uint32_t) { return caster == index; });
}

// ---- Ultimate skills

Routine BattlePlayer::HandleUltimateSkill(const Entry* entry) {
  LogInfo(Format("[BattleLog] Ultimate from unit {0}!", entry->actorIdx));
  const ShownUnit caster = battleStatus->GetUnit(entry->actorIdx);
  if (!caster) co_return;
  const bool isHeroine = IsHeroineIndex(caster->idx);
  // The heroine has several skills and the entry says which; other units have one fixed place for
  // their ultimate.
  const Skill skill = MasterDataAdapter::GetSkillDataWithIdx(
      caster->battleUnit.get(), isHeroine ? entry->skillIndex : Entry::kUltimate);
  // Without skill data there is no show and no pause, but the gauge is emptied as after a use.
  if (!skill) co_return caster->mp.Set(0);
  // Stored before the first wait, for the fields that later entries may lay in this ultimate's
  // name.
  ultimateSkills_[entry->uniqueActionID] = skill->id;

  // Holds frame still until the end of this routine. The early exits lie above this line, so none
  // of them leaves the battle paused.
  paused.Set(true);
  shownCaster_ = caster->idx;
  // Buffs count from the start of the show. PlayImmediateSkill later shows their effect but does
  // not lay them again.
  HandleAddBuff(*entry);
  if (battleSceneSystem) {
    Tell(battleUISystem, &Display::PlayUltPreloadVFX,
         battleSceneSystem->GetCharacterPosition(caster->idx));
  }
  if (isHeroine) {
    EventNote::EventNote::TriggerEvent(
        EventNote::EventName::Battle_PlayHeroineUltimateSkill,
        EventNote::Battle_PlayHeroineUltimateSkillData(entry->skillIndex));
  }
  Tell(battleUISystem, &Display::ShowUltText, skill->GetName());
  Tell(battleUISystem, &Display::HideUIWhenUlt);
  if (skipUlt || !battleSceneSystem) {
    co_await Seconds(kSkippedUltimate);
  } else {
    // A routine of its own: whatever goes wrong in the show, the battle goes on.
    co_await StartRoutine(
        battleSceneSystem->HandleUltimateSkill({.act = entry,
                                                .skillID = skill->id,
                                                .unitID = caster->battleUnit->data->id,
                                                .faction = caster->faction,
                                                .isReverse = caster->faction != 0}));
  }
  Tell(battleUISystem, &Display::ShowUIWhenUltOver);
  // Emptied before an immediate skill's results count, so that points the caster earns by a kill
  // with it stay in the gauge.
  caster->mp.Set(0);
  if (skill->IsImmediateSkill()) co_await PlayImmediateSkill(entry, skill);
  Tell(battleUISystem, &Display::HideUltText);
  shownCaster_ = -1;
  paused.Set(false);
}

// Its hits are shown one by one, and then count all together.
Routine BattlePlayer::PlayImmediateSkill(const Entry* entry, Skill skill) {
  // The skill is passed by value, so the routine keeps it, and with it this reference, alive
  // across the waits.
  const std::string& hit =
      skill->endingHitPrefabName.empty() ? skill->prefabName : skill->endingHitPrefabName;
  // This pass changes no hp. Shields are neither shown nor waited for.
  for (const Result& result : entry->effectResults) {
    if (result.type == EffectType::Damage) {
      Tell(battleSceneSystem, &Scenery::HandleUltimateHit, result.targetIdx, hit);
      Pop(result, kUltimateNumberSize);
      co_await Seconds(kAfterHit);
    } else if (result.type == EffectType::Healing || result.type == EffectType::Buff) {
      Tell(battleSceneSystem, &Scenery::PlayHitVFX, result.targetIdx, skill->endingHealPrefabName);
      if (result.type == EffectType::Healing) Pop(result, kUltimateNumberSize);
      co_await Seconds(kAfterHeal);
    }
  }
  // Three hits and one heal make 3 x 0.3 + 0.25 + 0.5 = 1.65 s before anything counts.
  co_await Seconds(kBeforeResults);
  if (battleSceneSystem) battleSceneSystem->SetBGRoot(true);
  for (const Result& result : entry->effectResults) {
    const ShownUnit target = IsHeroineIndex(result.targetIdx) ? nullptr : GetUnit(result.targetIdx);
    if (!target) continue;
    // Asked before the result is applied, for it reads the old hp. Results count in order: of two
    // hits of 60 on 100 hp, the first leaves 40 and the second kills.
    const bool kills = Kills(result, *target);
    ApplyResult(*entry, result, *target);
    // ShowResult, which announces deaths for ordinary blows, is not used here, so the battlefield
    // has to be told separately.
    if (kills) Tell(battleSceneSystem, &Scenery::HandleCharacterDeath, target->idx);
  }
}

}  // namespace RBattleSystem::Client
