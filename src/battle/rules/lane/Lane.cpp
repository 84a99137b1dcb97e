#include "battle/rules/lane/Lane.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

#include "battle/rules/lane/LaneSort.h"

namespace RBattleSystem {
namespace {
int Distance(const Data::BattleUnit& a, const Data::BattleUnit& b) {
  return std::abs(a.Pos() - b.Pos());
}
}  // namespace

void Lane::Update() const {
  for (UnitList& side : living_) side.clear();
  largestRadius_ = 0;
  for (const auto& unit : state_.units) {
    if (unit->HP() < 1) continue;
    living_[unit->Faction() == 0 ? 0 : 1].push_back(unit.get());
    largestRadius_ = std::max(largestRadius_, unit->Radius());
  }
  hasBothSides_ = !living_[0].empty() && !living_[1].empty();
  isOutOfDate_ = false;
}

Lane::Unit* Lane::GetNearestEnemy(const Unit& unit) const {
  Unit* nearest = nullptr;
  int shortest = std::numeric_limits<int>::max();
  for (Unit* enemy : GetLiving(1 - unit.Faction())) {
    int distance = Distance(unit, *enemy);
    if (distance >= shortest) continue;
    shortest = distance;
    nearest = enemy;
  }
  return nearest;
}

Lane::Unit* Lane::GetEnemyInRange(const Unit& unit) const {
  Unit* enemy = GetNearestEnemy(unit);
  return enemy && CheckTargetInRange(unit, *enemy) ? enemy : nullptr;
}

// A unit that stands shoulder to shoulder behind its front line attacks as soon as the line's front
// has the target in range.
bool Lane::CheckTargetInRange(const Unit& actor, const Unit& target) const {
  int reach = actor.AttackRange() + target.Radius();
  if (Distance(actor, target) <= reach) return true;

  // The stretch from the actor to the target's near edge.
  bool isAhead = target.Pos() >= actor.Pos();
  int from = isAhead ? actor.Pos() + 1 : target.Pos() + target.Radius() + 1;
  int to = isAhead ? target.Pos() - target.Radius() - 1 : actor.Pos() - 1;
  auto isBetween = [&](const Unit* unit) { return unit->Pos() >= from && unit->Pos() <= to; };
  // Most often nobody there is near enough to the target, or nobody is to the actor.
  const UnitList& own = GetLiving(actor.Faction());
  int touching = FarthestNeighbour(actor);
  bool isReached = false;
  bool hasNeighbour = false;
  for (const Unit* unit : own) {
    if (!isBetween(unit)) continue;
    isReached |= Distance(*unit, target) <= reach;
    hasNeighbour |= Distance(*unit, actor) <= touching;
  }
  if (!isReached || !hasNeighbour) return false;

  line_.clear();
  std::copy_if(own.begin(), own.end(), std::back_inserter(line_), isBetween);
  LaneSort(std::span(line_), [&](const Unit* a, const Unit* b) {
    return isAhead ? a->Pos() > b->Pos() : a->Pos() < b->Pos();
  });
  const Unit* front = &actor;
  for (const Unit* unit : line_) {
    double abutting = settings_.CheckUnitAbutFactor * (unit->Radius() + front->Radius());
    if (Distance(*unit, *front) <= abutting) front = unit;
  }
  return Distance(*front, target) <= reach;
}

int Lane::MeasureGap() const {
  constexpr int kFar = 1'000'000;
  int left = -kFar;
  int right = kFar;
  for (const Unit* unit : GetLiving(0)) left = std::max(left, unit->Pos());
  for (const Unit* unit : GetLiving(1)) right = std::min(right, unit->Pos());
  return right - left;
}

int Lane::CountFreeSteps(const Unit& unit, int gap, int closing) const {
  constexpr int kNobody = std::numeric_limits<int>::max();
  auto stepsAhead = [&](const Unit* other) { return (other->Pos() - unit.Pos()) * unit.forward; };
  int enemy = kNobody;
  for (const Unit* foe : GetLiving(1 - unit.Faction())) enemy = std::min(enemy, stepsAhead(foe));
  // Some are behind it: it may turn.
  if (enemy < 1) return 0;

  // Those ahead who stand shoulder to shoulder with it, and the next one after them.
  const int touching = static_cast<int>(settings_.CheckUnitAbutFactor * 2 * largestRadius_);
  int front = 0;
  int next = 0;
  while (next != kNobody && next - front <= touching) {
    front = next;
    next = kNobody;
    for (const Unit* other : GetLiving(unit.Faction())) {
      const int steps = stepsAhead(other);
      if (steps > front) next = std::min(next, steps);
    }
  }
  // It attacks when an enemy is in range of one of these, or when they close up to others.
  const int reach = unit.AttackRange() + largestRadius_;
  const int room = std::max(std::min(enemy - front - reach, next - front - touching), gap - reach);
  return std::max(0, (room - 1) / closing);
}

const Lane::UnitList& Lane::GetEffectTargets(const Unit& actor,
                                             const SkillEffectInformation& effect) {
  return GetEffectTargets(actor.Faction(), actor.Pos(), actor.forward, effect.target,
                          effect.targetType, effect.position - 1, effect.areaRadius, effect.num);
}

const Lane::UnitList& Lane::GetEffectTargets(int actorFaction, int actorPos, int actorForward,
                                             int target, TargetType targetType, int position,
                                             int areaRadius, int num) {
  int side = target < 1 ? actorFaction : 1 - actorFaction;
  targets_ = GetLiving(side);
  // The front first.
  LaneSort(std::span(targets_), [side](const Unit* a, const Unit* b) {
    return side == 0 ? a->Pos() < b->Pos() : a->Pos() > b->Pos();
  });
  if (targets_.empty()) return targets_;

  if (targetType == TargetType::Distance) {
    if (areaRadius != 0) KeepNear(actorPos + actorForward * position, areaRadius);
    return targets_;
  }

  int count = static_cast<int>(targets_.size());
  int first = PlaceOfFirst(actorPos, targetType, std::min(position, count - 1));
  if (first < 0) {
    targets_.clear();
  } else if (areaRadius != 0) {
    KeepNear(targets_[first]->Pos(), areaRadius);
  } else {
    int chosen = std::clamp(num == 0 ? count : num, 0, count - first);
    targets_.resize(first + chosen);
    targets_.erase(targets_.begin(), targets_.begin() + first);
  }
  return targets_;
}

// Where the candidate of that rank stands among them; -1 when there is no such rank.
int Lane::PlaceOfFirst(int actorPos, TargetType targetType, int rank) {
  if (rank < 0 || targetType == TargetType::Front) return rank;
  if (targetType != TargetType::Nearst && targetType != TargetType::Farthest) return -1;
  int order = targetType == TargetType::Nearst ? 1 : -1;
  auto isBehind = [&](const Unit* a, const Unit* b) {
    return order * (std::abs(actorPos - a->Pos()) - std::abs(actorPos - b->Pos())) > 0;
  };
  // Short lists keep the first of equals in front, so the best one is found without sorting.
  if (rank == 0 && targets_.size() <= 16) {
    auto best = std::min_element(targets_.begin(), targets_.end(),
                                 [&](const Unit* a, const Unit* b) { return isBehind(b, a); });
    return static_cast<int>(best - targets_.begin());
  }
  line_ = targets_;
  LaneSort(std::span(line_), isBehind);
  auto found = std::find(targets_.begin(), targets_.end(), line_[rank]);
  return static_cast<int>(found - targets_.begin());
}

void Lane::KeepNear(int pos, int radius) {
  std::erase_if(targets_, [&](const Unit* unit) { return std::abs(unit->Pos() - pos) > radius; });
}

}  // namespace RBattleSystem
