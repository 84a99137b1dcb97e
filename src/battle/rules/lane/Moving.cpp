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
  int goal;
  int step;
  if (battleStatus.IsActiveHeroine(entry.actorIdx)) {
    const Unit* last = GetHeroineFollowLastAlly(actor.Faction());
    if (!last) return true;
    goal =
        last->Pos() - TowardsEnemies(actor.Faction()) * settings.HeroineFollowAllyFarthestDistance;
    step = settings.MoveDistance;
  } else {
    const Unit* enemy = GetNearestEnemy(actor);
    if (!enemy) return true;
    goal = enemy->Pos();
    step = actor.MoveSpeed();
  }
  TurnTo(actor, goal);
  entry.forward = actor.forward;
  Entry* end =
      AddAction(entry.uniqueActionID, entry.actorIdx, entry.movingReachTime, Type::EndMoving);
  end->movingGoalPos = actor.Pos() + (goal > actor.Pos() ? step : -step);
  return true;
}

bool BattleSystemVer2::HandleEndMoving(Entry& entry, Unit& actor) {
  actor.SetPos(entry.movingGoalPos);
  HandleNextAct(actor, entry);
  return true;
}

bool BattleSystemVer2::HandleEndWaiting(Entry& entry, Unit& actor) {
  if (battleStatus.IsActiveHeroine(entry.actorIdx)) {
    HandleNextAct(actor, entry);
  } else if (CheckNextSkillIsSpecialMove(actor)) {
    AddStartAttacking(actor, entry);
  } else if (!CheckIsMoving(actor) && !CheckIsCannotAct(actor)) {
    if (CheckEnemyInRange(actor)) {
      AddStartAttacking(actor, entry);
    } else {
      AddAction(entry.uniqueActionID, entry.actorIdx, entry.time, Type::StartMoving);
    }
  }
  entry.forward = actor.forward;
  return true;
}

void BattleSystemVer2::HandleNextAct(Unit& actor, Entry& entry) {
  if (battleStatus.IsActiveHeroine(actor.actorIndex)) return HandleHeroineNextAct(actor, entry);
  if (!CheckEnemyInRange(actor)) {
    AddAction(entry.uniqueActionID, actor.actorIndex, entry.time, Type::StartMoving);
    return;
  }
  TurnTo(actor, GetNearestEnemy(actor)->Pos());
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
  for (const Unit* unit : Living()) {
    if (unit->Faction() != faction) continue;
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
