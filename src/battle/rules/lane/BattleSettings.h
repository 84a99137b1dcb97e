// The lane battle's tuning values. Distances are in lane units, times in ticks of 1/60 s.
#pragma once

#include <string>
#include <string_view>

#include "engine/values/Fields.h"

namespace RBattleSystem::Data {

struct BattleSettings {
  // The values that the game's configuration gives.
  static BattleSettings FromConfig();

  // All fields in this order as one short text.
  std::string ToDBString() const;
  // Throws std::invalid_argument when the text is damaged or too short.
  void FromDBString(std::string_view base64);

  // How far from the lane's centre the first unit of a side stands, and the gap between neighbours.
  int UnitSpawnPos = 1000;
  int UnitSpawnOffset = 200;
  int HeroineUnitSpawnPos = 900;
  // How far the heroine stays behind the rearmost living unit of her side, and how often she looks.
  int HeroineFollowAllyFarthestDistance = 300;
  int HeroineFollowAllyNearestDistance = 100;
  int HeroineCheckFollowAllyCooldown = 6;
  // A heroine's step.
  int MoveDistance = 8;
  // How long one step takes, whoever walks or is pushed.
  int MoveTime = 1;
  // For skills that set no pause of their own.
  int WaitingTimeAfterAttacking = 60;
  int KnockbackSpeed = 40;
  // Nobody is pushed farther out.
  int WallPos = 1000;
  // Ultimate skills fire from this many skill points on.
  int MaxMP = 1000;
  int AddMPPerAction = 80;
  // Times the share of its hit points that a unit loses, times `MaxMP`.
  double AddMPPerBeDamagedRate = 0.5;
  int AddMPPerKill = 600;
  int HeroineAddMPPerAction = 40;
  int HeroinAddMPPerBeDamaged = 20;
  int HeroinAddMPPerKill = 500;
  // Units whose centres are at most this share of their radii apart stand shoulder to shoulder.
  double CheckUnitAbutFactor = 0.5;
  FIELDS(BattleSettings, void, UnitSpawnPos, UnitSpawnOffset, HeroineUnitSpawnPos,
         HeroineFollowAllyFarthestDistance, HeroineFollowAllyNearestDistance,
         HeroineCheckFollowAllyCooldown, MoveDistance, MoveTime, WaitingTimeAfterAttacking,
         KnockbackSpeed, WallPos, MaxMP, AddMPPerAction, AddMPPerBeDamagedRate, AddMPPerKill,
         HeroineAddMPPerAction, HeroinAddMPPerBeDamaged, HeroinAddMPPerKill, CheckUnitAbutFactor)
};

}  // namespace RBattleSystem::Data
