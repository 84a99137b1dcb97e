// Whom a unit can reach, and whom a skill effect picks.
#include <algorithm>
#include <cstdlib>
#include <limits>

#include "battle/rules/lane/BattleSystemVer2.h"
#include "battle/rules/lane/LaneSort.h"

namespace RBattleSystem {
namespace {
int Distance(const Data::BattleUnit& a, const Data::BattleUnit& b) {
  return std::abs(a.Pos() - b.Pos());
}
}  // namespace

// Null when the other side has nobody living. Of two enemies at the same distance the earlier one
// in Living wins, because only a strictly shorter distance replaces the first.
BattleSystemVer2::Unit* BattleSystemVer2::GetNearestEnemy(const Unit& unit) const {
  Unit* nearest = nullptr;
  int shortest = std::numeric_limits<int>::max();
  for (Unit* enemy : Living(1 - unit.Faction())) {
    int distance = Distance(unit, *enemy);
    if (distance >= shortest) continue;
    shortest = distance;
    nearest = enemy;
  }
  return nearest;
}

BattleSystemVer2::Unit* BattleSystemVer2::GetEnemyInRange(const Unit& unit) const {
  Unit* enemy = GetNearestEnemy(unit);
  return enemy && CheckTargetInRange(unit, *enemy) ? enemy : nullptr;
}

// A unit that stands shoulder to shoulder behind its front line attacks as soon as the line's front
// has the target in range.
bool BattleSystemVer2::CheckTargetInRange(const Unit& actor, const Unit& target) const {
  // Distances run from centre to centre. The target's radius extends the reach, the actor's own
  // does not.
  int reach = actor.AttackRange() + target.Radius();
  if (Distance(actor, target) <= reach) return true;

  // The stretch from the actor to the target's near edge, and the part of it that is near enough.
  bool isAhead = target.Pos() >= actor.Pos();
  // For an actor at 0, a target at 20 with radius 2 and an attack range of 10, reach is 12: the
  // stretch is 1 to 17 and its near part 8 to 17. The actor's own position lies just outside, so
  // it never counts as its own neighbour.
  int from = isAhead ? actor.Pos() + 1 : target.Pos() + target.Radius() + 1;
  int to = isAhead ? target.Pos() - target.Radius() - 1 : actor.Pos() - 1;
  int nearFrom = isAhead ? std::max(from, target.Pos() - reach) : from;
  int nearTo = isAhead ? to : std::min(to, target.Pos() + reach);
  // Most often nobody stands there, or nobody next to the actor, and then there is no line.
  const UnitList& own = Living(actor.Faction());
  auto isBetween = [&](const Unit* unit) { return unit->Pos() >= from && unit->Pos() <= to; };
  auto touches = [&](const Unit* unit, const Unit& front) {
    return Distance(*unit, front) <=
           settings.CheckUnitAbutFactor * (unit->Radius() + front.Radius());
  };
  // The front of the line must itself stand within reach, so with nobody in the near part the
  // answer is already no and the sorting can be spared.
  bool isReached = std::any_of(own.begin(), own.end(), [&](const Unit* unit) {
    return unit->Pos() >= nearFrom && unit->Pos() <= nearTo;
  });
  bool hasNeighbour = isReached && std::any_of(own.begin(), own.end(), [&](const Unit* unit) {
                        return isBetween(unit) && touches(unit, actor);
                      });
  if (!hasNeighbour) return false;

  line_.clear();
  std::copy_if(own.begin(), own.end(), std::back_inserter(line_), isBetween);
  // The loop below passes over the line once and only ever moves the front forward, so it needs
  // the units nearest to the actor first.
  LaneSort(std::span(line_), [&](const Unit* a, const Unit* b) {
    return isAhead ? a->Pos() > b->Pos() : a->Pos() < b->Pos();
  });
  const Unit* front = &actor;
  for (const Unit* unit : line_) {
    // A unit that does not touch the current front is skipped, and the next one is measured
    // against the same front. A gap wider than the abut distance thus ends the line.
    if (touches(unit, *front)) front = unit;
  }
  // Measured with the actor's reach, whatever the range of the unit in front.
  return Distance(*front, target) <= reach;
}

const BattleSystemVer2::UnitList& BattleSystemVer2::GetEffectTargets(const Unit& actor,
                                                                     const Effect& effect) {
  // The effect counts its positions from 1, the ranks below count from 0.
  return GetEffectTargets(actor.Faction(), actor.Pos(), actor.forward, effect.target,
                          effect.targetType, effect.position - 1, effect.areaRadius, effect.num);
}

// Fills the shared targets_ and returns a reference to it, so the result holds only until the next
// call. A target below 1 means the actor's own side. The list stays in front-first order even when
// its first unit was chosen by distance.
const BattleSystemVer2::UnitList& BattleSystemVer2::GetEffectTargets(
    int actorFaction, int actorPos, int actorForward, int target, SkillEffectTargetType targetType,
    int position, int areaRadius, int num) {
  int side = target < 1 ? actorFaction : 1 - actorFaction;
  targets_ = Living(side);
  // The front first.
  LaneSort(std::span(targets_), [side](const Unit* a, const Unit* b) {
    return side == 0 ? a->Pos() < b->Pos() : a->Pos() > b->Pos();
  });
  if (targets_.empty()) return targets_;

  if (targetType == SkillEffectTargetType::Distance) {
    // The area is centred on a point ahead of the actor, not on a unit. Without a radius the whole
    // side is hit.
    if (areaRadius != 0) KeepNear(actorPos + actorForward * position, areaRadius);
    return targets_;
  }

  int count = static_cast<int>(targets_.size());
  // A rank past the end falls back to the last unit. A negative one passes through and empties the
  // list.
  int first = PlaceOfFirst(actorPos, targetType, std::min(position, count - 1));
  if (first < 0) {
    targets_.clear();
  } else if (areaRadius != 0) {
    // Here num plays no part: whoever stands within the radius of the chosen unit is kept, that
    // unit included.
    KeepNear(targets_[first]->Pos(), areaRadius);
  } else {
    // A num of 0 takes everyone from first on. With 5 units, first 3 and num 4, the clamp leaves
    // 2: the resize keeps all 5 and the erase drops the leading 3.
    int chosen = std::clamp(num == 0 ? count : num, 0, count - first);
    targets_.resize(first + chosen);
    targets_.erase(targets_.begin(), targets_.begin() + first);
  }
  return targets_;
}

// Where the candidate of that rank stands among them; -1 when there is no such rank.
int BattleSystemVer2::PlaceOfFirst(int actorPos, SkillEffectTargetType targetType, int rank) {
  // targets_ is already sorted front first, so for Front the rank is the place itself.
  if (rank < 0 || targetType == SkillEffectTargetType::Front) return rank;
  if (targetType > SkillEffectTargetType::Front) return -1;
  // For Nearst, distances of 5 for a and 3 for b give 2 > 0, which is true; for the other types
  // the sign turns the order round.
  int order = targetType == SkillEffectTargetType::Nearst ? 1 : -1;
  // The ranking by distance is done on a copy in line_, which CheckTargetInRange also uses as
  // scratch space, so that targets_ keeps its order for the caller.
  line_ = targets_;
  LaneSort(std::span(line_), [&](const Unit* a, const Unit* b) {
    return order * (std::abs(actorPos - a->Pos()) - std::abs(actorPos - b->Pos())) > 0;
  });
  auto found = std::find(targets_.begin(), targets_.end(), line_[rank]);
  return static_cast<int>(found - targets_.begin());
}

void BattleSystemVer2::KeepNear(int pos, int radius) {
  std::erase_if(targets_, [&](const Unit* unit) { return std::abs(unit->Pos() - pos) > radius; });
}

}  // namespace RBattleSystem
