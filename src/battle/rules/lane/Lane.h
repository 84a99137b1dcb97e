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

  // Both stay where they are for as long as the lane is in use.
  Lane(const Data::BattleState& state, const Data::BattleSettings& settings)
      : state_(state), settings_(settings) {}

  // The living units of a side in their order. Heroines are on no list.
  const UnitList& GetLiving(int faction) const {
    if (isOutOfDate_) Update();
    return living_[faction == 0 ? 0 : 1];
  }
  bool HasBothSides() const { return !GetLiving(0).empty() && !GetLiving(1).empty(); }
  // To be called when someone has come, died or come back to life.
  void HasChanged() { isOutOfDate_ = true; }

  Unit* GetNearestEnemy(const Unit& unit) const;
  // The nearest enemy, null when even that one is too far away.
  Unit* GetEnemyInRange(const Unit& unit) const;
  bool CheckTargetInRange(const Unit& actor, const Unit& target) const;

  // How far the sides are apart, for units that walk towards each other.
  struct Gap {
    // The steps that the unit can take before it could reach anyone, even from behind its front
    // line and whoever else walks. None once the sides have met.
    int CountFreeSteps(const Unit& unit) const;
    // The steps in which nobody can come past an enemy.
    int CountStraightSteps() const { return std::max(0, (width - 1) / perStep); }

    int width;
    int largestRadius;
    // By how much one step can close it.
    int perStep;
  };
  Gap MeasureGap() const;

  // The list is good until the next call.
  const UnitList& GetEffectTargets(const Unit& actor, const SkillEffectInformation& effect);
  const UnitList& GetEffectTargets(int actorFaction, int actorPos, int actorForward, int target,
                                   TargetType targetType, int position, int areaRadius, int num);

 private:
  void Update() const;
  int PlaceOfFirst(int actorPos, TargetType targetType, int rank);
  void KeepNear(int pos, int radius);

  const Data::BattleState& state_;
  const Data::BattleSettings& settings_;
  mutable std::array<UnitList, 2> living_;
  mutable int largestRadius_ = 0;
  mutable bool isOutOfDate_ = true;
  // Used again and again instead of being made anew.
  UnitList targets_;
  mutable UnitList line_;
};

}  // namespace RBattleSystem
