/*
 * Turns a skill and its user into attacks. DoAction and DoAnswer both lead to Perform, which pays
 * the cost, rolls the user's buffs, picks the targets and runs one Attack after another. An Attack
 * comes back through MayAnswer and DoAnswer, so calls nest; answersLeft_, filled only by DoAction,
 * is shared by the whole nest and brings it to an end.
 */
#include "battle/classic/SkillActions.h"

#include "battle/classic/Attack.h"
#include "battle/rules/BattleFormula.h"
#include "core/settings/ConfigIntData.h"
#include "engine/values/StableSort.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"

namespace {
constexpr int kMostAnswers = 50;
// For a skill that names no number.
constexpr int kMostTargets = 10;

// Shared among the unit's actions.
int64_t ActionMP(const TurnUnit& unit) {
  // Widened before adding, so the largest int cannot overflow. An actionTimes of 1 gives 10 / 2 =
  // 5, 2 gives 3, and -1 would divide by zero and gives 0 instead.
  const int64_t actions = int64_t{unit.actionTimes} + 1;
  return actions == 0 ? 0 : 10 / actions;
}

float HPRatio(const TurnUnit* unit) {
  return static_cast<float>(unit->hp) / static_cast<float>(unit->maxHp);
}
}  // namespace

Routine SkillActions::DoAction(Skill skill, TurnUnit* actor) {
  // Set at the call, before the Routine is awaited. DoAnswer must not do this, or answers could go
  // on without end.
  answersLeft_ = kMostAnswers;
  return Perform({std::move(skill), actor});
}

bool SkillActions::MayAnswer() {
  if (answersLeft_ == 0) return false;
  --answersLeft_;
  return true;
}

Routine SkillActions::DoAnswer(Skill skill, TurnUnit* actor, TurnUnit* forcedTarget) {
  return Perform({std::move(skill), actor, forcedTarget, true});
}

// The action is taken by value, so that the coroutine keeps the skill's record alive for the
// references below across its waits.
Routine SkillActions::Perform(Action action) {
  const SkillInformation& skill = *action.skill;
  TurnUnit& actor = *action.actor;
  const bool isDummyUnit = !actor.isOnField;
  if (!isDummyUnit) {
    actor.DoCharge(skill.mpCost);
    if (!actor.IsAlly()) field.ui.EnemyFocus(&actor);
    field.View(actor).BeginAction();
  }
  field.log.LogBattle({.type = BtLogType::skill, .unit = &actor, .skill = &skill});
  co_await field.WaitForSecondsGame(0.05f);
  RollSelfBuffs(actor, skill.bufSelfFirst);
  if (field.ui.IsWatched()) {
    co_await ShowCutIn(action.skill, &actor);
    co_await field.View(actor).PlayActionUntilHit(&skill);
    co_await field.View(actor).Lunge();
  }
  // The share comes after the cost and also for answers, but not for passive skills.
  if (!isDummyUnit && !skill.IsPassive()) actor.DoCharge(-ActionMP(actor));

  const TurnField::Units targets = ChooseTargets(action);
  // Without targets the user gets no shield, though the cost is paid and bufSelfFirst has been
  // rolled.
  if (!targets.empty()) AddShield(actor, actor, skill.shieldSelfAD, skill.shieldSelfAP, skill);
  int left = skill.num == 0 ? kMostTargets : skill.num;
  bool isFirst = true;
  for (TurnUnit* target : targets) {
    // A counter during the last attack may have felled the actor, so this is asked before each
    // target.
    if (left < 1 || !actor.IsLiving()) break;
    --left;
    // A target that fell in the meantime has already used up one of the places, but isFirst waits
    // for one that is really attacked.
    if (!target->IsFighting()) continue;
    Attack attack(*this, actor, *target, skill);
    co_await attack.DoAttack(std::exchange(isFirst, false));
  }
  if (actor.IsLiving()) RollSelfBuffs(actor, skill.bufSelf);

  co_await field.WaitForSecondsGame(0.5f);
  co_await field.View(actor).Rest();
  if (!actor.IsAlly()) field.ui.EnemyFocus(nullptr);
  field.ui.Reposition();
}

// A skin brings its own cut-in for the ultimate, and a memory card's skill shows that card.
Routine SkillActions::ShowCutIn(Skill skill, TurnUnit* actor) {
  std::string file = skill->cutScene;
  if (actor->infoRef && skill->id == actor->infoRef->ultimate) {
    file = SkillData::GetInstance().GetDataInfo(actor->GetSkinInfoOverride()->ultimate)->cutScene;
  }
  // Off the field there is no actor to show, so null is passed; -1 stands for no memory card.
  if (!actor->isOnField) return field.ui.CustomCameraCutInFX(file, nullptr, -1);
  for (const auto& [cardID, memory] : actor->memorySkillList) {
    if (memory->ID == skill->id) return field.ui.CustomCameraCutInFX(file, actor, cardID);
  }
  return field.ui.CustomCameraCutInFX(file, actor, -1);
}

void SkillActions::RollSelfBuffs(TurnUnit& actor, const std::vector<int>& buffIDs) {
  for (int id : buffIDs) {
    const BuffInformation* buff = field.buffs.Record(id);
    if (buff && field.random.Float(0, 1) <= buff->rate) {
      field.LayBuff(actor, id, actor, {.event = BtLogType::buff_self});
    }
  }
}

void SkillActions::AddShield(const TurnUnit& caster, const TurnUnit& receiver, double rateAD,
                             double rateAP, const SkillInformation& skill) {
  if (!(rateAD > 0 || rateAP > 0) || !field.buffs.Record(FixedBuff::kShield)) return;
  BattleFormula::AddShield(caster, receiver, rateAD, rateAP, skill);
  field.View(receiver).RefreshBuff();
}

// ---- The targets

TurnField::Units SkillActions::ChooseTargets(const Action& action) {
  const SkillInformation& skill = *action.skill;
  TurnUnit& actor = *action.actor;
  // The candidates are shuffled also where a choice takes their place.
  TurnField::Units targets = Candidates(skill, actor);
  if (skill.num == 1 && skill.target != -1 && !skill.IsPassive()) {
    auto* chosen =
        action.forcedTarget ? action.forcedTarget : static_cast<TurnUnit*>(actor.NextTarget);
    // If the chosen unit has fallen, the candidates stay and Perform takes the first of them.
    if (chosen && chosen->IsLiving()) targets = {chosen};
  }
  if (action.isAnswer || skill.target < 1) return targets;

  // Confusion turns the skill on the actor's own side, the actor included, and comes before taunt:
  // a confused actor ignores the taunter.
  if (!skill.IsPassive() && DrawConfusion(actor)) {
    targets = field.Fighters(actor.IsAlly());
    field.random.Shuffle(targets);
  } else if (skill.num == 1 && skill.target == 1) {
    if (TurnUnit* taunter = FindTaunter(actor)) {
      field.log.LogBattle({.type = BtLogType::buff_ridicule,
                           .unit = taunter,
                           .buff = field.buffs.Record(FixedBuff::kTaunt)});
      // Overrides the chosen target too, but only for a skill with a single target.
      targets = {taunter};
    }
  }
  return targets;
}

TurnField::Units SkillActions::Candidates(const SkillInformation& skill, TurnUnit& actor) {
  if (skill.target == -1) return {&actor};
  const bool isForOwnSide = skill.target < 1;
  TurnField::Units units = field.Fighters(actor.IsAlly() == isForOwnSide);
  if (isForOwnSide) {
    // Those with the smallest share of HP come first: 50 of 200 goes before 40 of 100. The stable
    // sort keeps equal ones in field order, so that replays agree.
    StableSort(units, [](const TurnUnit* a, const TurnUnit* b) { return HPRatio(a) < HPRatio(b); });
  } else if (skill.target == 1) {
    field.random.Shuffle(units);
  }
  return units;
}

bool SkillActions::DrawConfusion(const TurnUnit& actor) {
  for (const Buff& buff : actor.Buffs()) {
    if (!FixedBuff::IsConfusion(buff.BuffID)) continue;
    const int chance = ConfigIntData::GetInstance().GetConfig("btf_confusedPenaltyRate");
    // Each confusing buff draws for itself, and the first success ends the draws.
    if (field.random.Int(0, 100) < chance) return true;
  }
  return false;
}

TurnUnit* SkillActions::FindTaunter(const TurnUnit& actor) {
  for (TurnUnit* unit : field.Fighters(!actor.IsAlly())) {
    // With several taunters the first in the order of Fighters wins.
    if (unit->HasBuff(FixedBuff::kTaunt)) return unit;
  }
  return nullptr;
}
