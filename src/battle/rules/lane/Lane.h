// Who stands where on the lane, whom a unit can reach, and whom a skill effect picks.
#pragma once

#include <algorithm>
#include <array>
#include <vector>

#include "battle/rules/lane/BattleData.h"
#include "masterdata/skills/SkillEffectData.h"

namespace RBattleSystem {

class Lane {
 public:
  using Unit = Data::BattleUnit;
  using UnitList = std::vector<Unit*>;
  using TargetType = SkillEffectTargetType;

  // The state and the settings have to live as long as the lane.
  Lane(const Data::BattleState& state, const Data::BattleSettings& settings)
      : state_(state), settings_(settings) {}

  // The living units of a side in their order. Heroines are on no list.
  const UnitList& GetLiving(int faction) const {
    if (isOutOfDate_) Update();
    return living_[faction == 0 ? 0 : 1];
  }
  bool HasBothSides() const {
    if (isOutOfDate_) Update();
    return hasBothSides_;
  }
  // To be called when someone has come, died or come back to life.
  void HasChanged() { isOutOfDate_ = true; }

  Unit* GetNearestEnemy(const Unit& unit) const;
  // The nearest enemy, null when even that one is too far away.
  Unit* GetEnemyInRange(const Unit& unit) const;
  bool CheckTargetInRange(const Unit& actor, const Unit& target) const;

  // How far the sides are apart; below 1 once they have met.
  int MeasureGap() const;
  // The steps in which the unit goes straight on towards the enemy and cannot come to where it
  // could attack, while no two units come nearer to each other than by `closing` in each.
  int CountFreeSteps(const Unit& unit, int gap, int closing) const;

  // The list is good until the next call.
  const UnitList& GetEffectTargets(const Unit& actor, const SkillEffectInformation& effect);
  const UnitList& GetEffectTargets(int actorFaction, int actorPos, int actorForward, int target,
                                   TargetType targetType, int position, int areaRadius, int num);

 private:
  void Update() const;
  // Whoever is farther away does not stand shoulder to shoulder with the unit.
  int FarthestNeighbour(const Unit& unit) const {
    return static_cast<int>(settings_.CheckUnitAbutFactor * (largestRadius_ + unit.Radius()));
  }
  int PlaceOfFirst(int actorPos, TargetType targetType, int rank);
  void KeepNear(int pos, int radius);

  const Data::BattleState& state_;
  const Data::BattleSettings& settings_;
  mutable std::array<UnitList, 2> living_;
  mutable int largestRadius_ = 0;
  mutable bool hasBothSides_ = false;
  mutable bool isOutOfDate_ = true;
  // The list that GetEffectTargets answers; used again so that no call allocates.
  UnitList targets_;
  mutable UnitList line_;
};

}  // namespace RBattleSystem
