// How units walk towards the enemy and heroines keep their place behind the others, and what each
// does when it is free to act.
#include "battle/rules/lane/BattleSystemVer2.h"
#include "battle/rules/lane/LaneSort.h"

namespace RBattleSystem {
namespace {
int TowardsEnemies(int faction) { return faction == 0 ? 1 : -1; }

// Unchanged when both stand on the same spot.
void TurnTo(Data::BattleUnit& unit, int pos) {
  if (pos != unit.Pos()) unit.forward = pos > unit.Pos() ? 1 : -1;
}
}  // namespace

bool BattleSystemVer2::HandleStartMoving(Entry& entry, Unit& actor) {
  entry.movingReachTime = Later(entry.time, settings.MoveTime);
  // Heroines follow their own side.
  int side = IsHeroine(actor) ? actor.Faction() : 1 - actor.Faction();
  if (Living(side).empty()) return true;
  int place = PlanStep(actor);
  entry.forward = actor.forward;
  AddAction(entry.uniqueActionID, entry.actorIdx, entry.movingReachTime, Type::EndMoving)
      ->movingGoalPos = place;
  return true;
}

int BattleSystemVer2::PlanStep(Unit& actor) const {
  int goal;
  int step;
  if (IsHeroine(actor)) {
    goal = GetHeroineFollowLastAlly(actor.Faction())->Pos() -
           TowardsEnemies(actor.Faction()) * settings.HeroineFollowAllyFarthestDistance;
    step = settings.MoveDistance;
  } else {
    goal = GetNearestEnemy(actor)->Pos();
    step = actor.MoveSpeed();
  }
  TurnTo(actor, goal);
  return actor.Pos() + (goal > actor.Pos() ? step : -step);
}

bool BattleSystemVer2::HasArrived(const Unit& actor) const {
  if (IsHeroine(actor)) return CheckHeroineFollowLastAlly(actor.Faction());
  return GetEnemyInRange(actor) != nullptr;
}

bool BattleSystemVer2::HandleEndMoving(Entry& entry, Unit& actor) {
  actor.SetPos(entry.movingGoalPos);
  HandleNextAct(actor, entry);
  return true;
}

bool BattleSystemVer2::HandleEndWaiting(Entry& entry, Unit& actor) {
  if (IsHeroine(actor)) {
    HandleNextAct(actor, entry);
  } else if (CheckNextSkillIsSpecialMove(actor)) {
    AddStartAttacking(actor, entry);
  } else if (!CheckIsMoving(actor) && !CheckIsCannotAct(actor)) {
    if (GetEnemyInRange(actor)) {
      AddStartAttacking(actor, entry);
    } else {
      AddAction(entry.uniqueActionID, entry.actorIdx, entry.time, Type::StartMoving);
    }
  }
  entry.forward = actor.forward;
  return true;
}

void BattleSystemVer2::HandleNextAct(Unit& actor, Entry& entry) {
  if (IsHeroine(actor)) return HandleHeroineNextAct(actor, entry);
  const Unit* enemy = GetEnemyInRange(actor);
  if (!enemy) {
    AddAction(entry.uniqueActionID, actor.actorIndex, entry.time, Type::StartMoving);
    return;
  }
  TurnTo(actor, enemy->Pos());
  entry.forward = actor.forward;
  if (CheckAutoUltimateSkill(actor, entry.time)) return;
  if (battleActions.Has(actor.actorIndex, Type::EndWaiting)) {
    entry.isIdle = true;
  } else {
    AddStartAttacking(actor, entry);
  }
}

void BattleSystemVer2::HandleHeroineNextAct(Unit& heroine, Entry& entry) {
  FaceEnemies(heroine, entry);
  entry.isIdle = FollowLastAlly(heroine, entry);
}

void BattleSystemVer2::FaceEnemies(Unit& heroine, Entry& entry) {
  entry.forward = heroine.forward = TowardsEnemies(heroine.Faction());
}

bool BattleSystemVer2::FollowLastAlly(const Unit& heroine, const Entry& source) {
  bool isInPlace = CheckHeroineFollowLastAlly(heroine.Faction());
  int pause = isInPlace ? settings.HeroineCheckFollowAllyCooldown : 0;
  AddAction(source.uniqueActionID, heroine.actorIndex, Later(source.time, pause),
            isInPlace ? Type::EndWaiting : Type::StartMoving);
  return isInPlace;
}

void BattleSystemVer2::AddStartAttacking(Unit& actor, const Entry& source) {
  Entry* start =
      AddAction(source.uniqueActionID, actor.actorIndex, source.time, Type::StartAttacking);
  start->skillIndex = actor.GetNextSkillIndex(true);
}

bool BattleSystemVer2::CheckNextSkillIsSpecialMove(Unit& actor) {
  const BattleSkillData* skill = actor.GetSkill(actor.GetNextSkillIndex(false));
  if (!skill) return false;
  for (int effectID : skill->sdo->Effects()) {
    const Effect* effect = GetSkillEffect(effectID);
    if (effect && effect->specialMoveSpeed >= 1) return true;
  }
  return false;
}

const BattleSystemVer2::Unit* BattleSystemVer2::GetHeroineFollowLastAlly(int faction) const {
  const Unit* last = nullptr;
  for (const Unit* unit : Living(faction)) {
    if (!last || (unit->Pos() - last->Pos()) * TowardsEnemies(faction) < 0) last = unit;
  }
  return last;
}

// Both sides' heroines are measured by where the player's stands: so it has always been, and stored
// battles count on it.
bool BattleSystemVer2::CheckHeroineFollowLastAlly(int faction) const {
  const Unit* last = GetHeroineFollowLastAlly(faction);
  if (!last || !battleStatus.heroineUnit) return false;
  int behind = (last->Pos() - battleStatus.heroineUnit->Pos()) * TowardsEnemies(faction);
  return behind > 0 && behind <= settings.HeroineFollowAllyFarthestDistance &&
         behind >= settings.HeroineFollowAllyNearestDistance;
}

}  // namespace RBattleSystem
