// Whom a unit can reach, and whom a skill effect picks.
#include <algorithm>
#include <cstdlib>

#include "battle/rules/lane/BattleSystemVer2.h"
#include "battle/rules/lane/LaneSort.h"

namespace RBattleSystem {
namespace {
int Distance(const Data::BattleUnit& a, const Data::BattleUnit& b) {
  return std::abs(a.Pos() - b.Pos());
}
}  // namespace

BattleSystemVer2::Unit* BattleSystemVer2::GetNearestEnemy(const Unit& unit) const {
  Unit* nearest = nullptr;
  for (Unit* other : Living()) {
    if (other->Faction() == unit.Faction()) continue;
    if (!nearest || Distance(unit, *other) < Distance(unit, *nearest)) nearest = other;
  }
  return nearest;
}

bool BattleSystemVer2::CheckEnemyInRange(const Unit& unit) const {
  const Unit* enemy = GetNearestEnemy(unit);
  return enemy && CheckTargetInRange(unit, *enemy);
}

// A unit that stands shoulder to shoulder behind its front line attacks as soon as the line's front
// has the target in range.
bool BattleSystemVer2::CheckTargetInRange(const Unit& actor, const Unit& target) const {
  int reach = actor.AttackRange() + target.Radius();
  if (Distance(actor, target) <= reach) return true;

  int direction = target.Pos() >= actor.Pos() ? 1 : -1;
  auto ahead = [&](const Unit& unit) { return (unit.Pos() - actor.Pos()) * direction; };
  int nearEdge = ahead(target) - target.Radius();
  line_.clear();
  for (Unit* unit : Living()) {
    if (unit->Faction() != actor.Faction()) continue;
    if (int place = ahead(*unit); place > 0 && place < nearEdge) line_.push_back(unit);
  }
  LaneSort(std::span(line_), [&](const Unit* a, const Unit* b) { return ahead(*a) > ahead(*b); });

  const Unit* front = &actor;
  for (const Unit* unit : line_) {
    double touching = settings.CheckUnitAbutFactor * (unit->Radius() + front->Radius());
    if (Distance(*unit, *front) <= touching) front = unit;
  }
  return front != &actor && Distance(*front, target) <= reach;
}

const BattleSystemVer2::UnitList& BattleSystemVer2::GetEffectTargets(const Unit& actor,
                                                                     const Effect& effect) {
  return GetEffectTargets(actor.Faction(), actor.Pos(), actor.forward, effect.target,
                          effect.targetType, effect.position - 1, effect.areaRadius, effect.num);
}

const BattleSystemVer2::UnitList& BattleSystemVer2::GetEffectTargets(
    int actorFaction, int actorPos, int actorForward, int target, SkillEffectTargetType targetType,
    int position, int areaRadius, int num) {
  targets_.clear();
  for (Unit* unit : Living()) {
    if ((unit->Faction() == actorFaction) == (target < 1)) targets_.push_back(unit);
  }
  // Each side's front first.
  LaneSort(std::span(targets_), [](const Unit* a, const Unit* b) {
    return a->Faction() == 0 ? a->Pos() < b->Pos() : a->Pos() > b->Pos();
  });
  if (targets_.empty()) return targets_;

  if (targetType == SkillEffectTargetType::Distance) {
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
int BattleSystemVer2::PlaceOfFirst(int actorPos, SkillEffectTargetType targetType, int rank) {
  if (rank < 0 || targetType == SkillEffectTargetType::Front) return rank;
  if (targetType > SkillEffectTargetType::Front) return -1;
  int order = targetType == SkillEffectTargetType::Nearst ? 1 : -1;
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
