// How units walk towards the enemy and heroines keep their place behind the others, and what each
// does when it is free to act.
#include <algorithm>

#include "battle/rules/lane/BattleSystemVer2.h"

namespace RBattleSystem {
namespace {
// Multiplied by this, a difference of places is positive towards the enemy for either side:
// faction 0 walks to growing positions, the other to falling ones.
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
  // With nobody left to walk to, no EndMoving is added and the walk ends here. PlanStep relies on
  // this test, for it uses the enemy or ally it gets without asking for null.
  if (lane_.GetLiving(side).empty()) return true;
  entry.movingGoalPos = PlanStep(actor);
  entry.forward = actor.forward;
  AddAction(entry.uniqueActionID, entry.actorIdx, entry.movingReachTime, Type::EndMoving)
      ->movingGoalPos = entry.movingGoalPos;
  return true;
}

// The step has a fixed length and is not cut at the goal: a heroine at 100 with her goal at 130
// and a step of 50 plans 150.
int BattleSystemVer2::PlanStep(Unit& actor) const {
  int goal;
  int step;
  if (IsHeroine(actor)) {
    goal = GetHeroineFollowLastAlly(actor.Faction())->Pos() -
           TowardsEnemies(actor.Faction()) * settings.HeroineFollowAllyFarthestDistance;
    step = settings.MoveDistance;
  } else {
    goal = lane_.GetNearestEnemy(actor)->Pos();
    step = actor.MoveSpeed();
  }
  TurnTo(actor, goal);
  return actor.Pos() + (goal > actor.Pos() ? step : -step);
}

// Whether the end of a step brings something other than the next step. It has to agree with what
// HandleNextAct and FollowLastAlly decide, since TakeStep leaves out entries on its word.
bool BattleSystemVer2::HasArrived(const Unit& actor) const {
  if (IsHeroine(actor)) return CheckHeroineFollowLastAlly(actor.Faction());
  return lane_.GetEnemyInRange(actor) != nullptr;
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
    // A special move goes ahead whatever the range, even while the unit is moving or cannot act;
    // only other skills ask about these.
    AddStartAttacking(actor, entry);
  } else if (!CheckIsMoving(actor) && !CheckIsCannotAct(actor)) {
    if (lane_.GetEnemyInRange(actor)) {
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
  const Unit* enemy = lane_.GetEnemyInRange(actor);
  if (!enemy) {
    AddAction(entry.uniqueActionID, actor.actorIndex, entry.time, Type::StartMoving);
    return;
  }
  TurnTo(actor, enemy->Pos());
  entry.forward = actor.forward;
  if (CheckAutoUltimateSkill(actor, entry.time)) return;
  // While a wait is pending no attack is added, because HandleEndWaiting makes the choice when it
  // runs out.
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

// Without a living ally she is not in place, so a StartMoving follows at once; HandleStartMoving
// then adds nothing more, and her round of checks ends.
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
  return skill && skill->IsSpecialMove();
}

// The unit farthest back as seen from the enemy: of 300, 120 and 450 it is 120 for faction 0 and
// 450 for the other. On equal places the first in the lane's order stays. Null when the side has
// no living unit.
const BattleSystemVer2::Unit* BattleSystemVer2::GetHeroineFollowLastAlly(int faction) const {
  const Unit* last = nullptr;
  for (const Unit* unit : lane_.GetLiving(faction)) {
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

// ---- Walking on

// Once something of a tick has been handled, the walk is about to be interrupted. With callbacks
// each step is told.
bool BattleSystemVer2::MayWalkOn(const Entry& next) const {
  // WalkOn neither stops at simulateTillTime nor calls back, hence the last two conditions.
  return next.actType == Type::EndMoving && next.time != tick_ && simulateTillTime < 0 &&
         onAddLogCB.IsEmpty();
}

// While nobody does anything but walk, the steps on the way need no entries: merged, all of them
// would be gone again. Places, times and ids come out as if each had been handled. Not while a
// walker's MP is full: its ultimate skill would go before the others' last steps, and could end the
// wave or push them away with nothing of their walk in the log.
void BattleSystemVer2::WalkOn() {
  Entry* first = battleActions.First();
  int interruption = battleActions.GetTimeAfterFirst();
  if (Later(first->time, settings.MoveTime) >= interruption) return;
  walkers_.clear();
  int fastest = 1;
  for (Entry* step = first; step; step = step->next) {
    Unit* unit = battleStatus.GetUnit(step->actorIdx);
    // The entries are postponed together, so one that fails here gives up the walk for all, before
    // any unit is changed. CanJoinNextStep matters because the start already logged keeps its old
    // goal and time, which are only put right by joining.
    bool canWalkOn = step->actType == Type::EndMoving && unit && unit->HP() >= 1 &&
                     (IsHeroine(*unit) || unit->MP() < settings.MaxMP) &&
                     battleLog.CanJoinNextStep(step->actorIdx) &&
                     std::none_of(walkers_.begin(), walkers_.end(),
                                  [&](const Walker& other) { return other.unit == unit; });
    if (!canWalkOn) return;
    walkers_.push_back({unit, step});
    fastest = std::max(fastest, unit->MoveSpeed());
  }
  // Whoever does not walk stands still.
  closing_ = walkers_.size() > 1 ? 2 * fastest : fastest;
  const int gap = lane_.MeasureGap();
  for (Walker& walker : walkers_) walker.freeSteps = CountFreeSteps(walker, gap);

  const int stepsOfAll = 2 * static_cast<int>(walkers_.size());
  while (Later(first->time, settings.MoveTime) < interruption && handled_ < kMostEntries) {
    // The 1 taken off keeps the new time strictly before the interruption: from 1000 with a
    // MoveTime of 100, an interruption at 1200 allows one step, one at 1201 two. The second bound
    // rounds up, so that the limit is reached in the same step as when walking singly: 13 entries
    // left at 6 a step make 3.
    int free = std::min((interruption - first->time - 1) / settings.MoveTime,
                        (kMostEntries - handled_ - 1) / stepsOfAll + 1);
    for (const Walker& walker : walkers_) free = std::min(free, walker.freeSteps);
    if (free > 0) {
      TakeFreeSteps(free);
    } else if (!TakeStep()) {
      return;
    }
  }
}

int BattleSystemVer2::CountFreeSteps(const Walker& walker, int gap) const {
  // Her goal moves with her ally, so she has to be checked after each single step.
  return IsHeroine(*walker.unit) ? 0 : lane_.CountFreeSteps(*walker.unit, gap, closing_);
}

void BattleSystemVer2::TakeFreeSteps(int steps) {
  const auto count = static_cast<uint32_t>(walkers_.size());
  // A step uses one id per walker for the starts, then one for the ends, and the pending ends take
  // the last of all. With 2 walkers, 3 steps and 100 as the next id, they get 110 and 111, and 112
  // comes next.
  uniqueActionID += count * (2 * static_cast<uint32_t>(steps) - 1);
  for (Walker& walker : walkers_) {
    Unit& unit = *walker.unit;
    const int length = unit.forward * unit.MoveSpeed();
    unit.SetPos(unit.Pos() + steps * length);
    // The pending entry stays one step ahead: from 100 at speed 10, 3 steps forward lead to 130
    // and the goal to 140.
    walker.step->movingGoalPos = unit.Pos() + length;
    walker.step->forward = unit.forward;
    walker.step->uniqueActionID = uniqueActionID++;
    walker.freeSteps -= steps;
  }
  battleActions.PostponeFirst(steps * settings.MoveTime);
  handled_ += 2 * steps * static_cast<int>(count);
}

bool BattleSystemVer2::TakeStep() {
  for (Walker& walker : walkers_) walker.from = walker.unit->Pos();
  // Walkers are moved and asked in turn, so each sees those before it in their new places and
  // those after it in their old ones, as when entries are handled singly. Only one whose free
  // steps are used up is asked.
  bool hasArrived = std::any_of(walkers_.begin(), walkers_.end(), [&](Walker& walker) {
    walker.unit->SetPos(walker.step->movingGoalPos);
    return --walker.freeSteps < 0 && HasArrived(*walker.unit);
  });
  if (hasArrived) {
    // Taken back so that the pending entries can be handled in the ordinary way. The spent
    // freeSteps do not matter, as WalkOn stops here and counts them afresh next time.
    for (const Walker& walker : walkers_) walker.unit->SetPos(walker.from);
    return false;
  }

  auto count = static_cast<uint32_t>(walkers_.size());
  uniqueActionID += count;
  // A second pass, because the next steps are planned only when everyone stands in the new place.
  for (Walker& walker : walkers_) {
    Unit& unit = *walker.unit;
    walker.step->uniqueActionID = uniqueActionID++;
    if (walker.freeSteps >= 0) {
      walker.step->movingGoalPos = unit.Pos() + unit.forward * unit.MoveSpeed();
      walker.step->forward = unit.forward;
      continue;
    }
    if (IsHeroine(unit)) unit.forward = TowardsEnemies(unit.Faction());
    walker.step->movingGoalPos = PlanStep(unit);
    // A heroine's entry gets its direction from FaceEnemies when it is handled.
    if (!IsHeroine(unit)) walker.step->forward = unit.forward;
    walker.freeSteps = CountFreeSteps(walker, 0);
  }
  battleActions.PostponeFirst(settings.MoveTime);
  handled_ += 2 * static_cast<int>(count);
  return true;
}

}  // namespace RBattleSystem
