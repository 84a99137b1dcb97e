// For trying figures on a lane in space, without any of the game's data: two rows of pawns walk
// along z towards each other, stop within their range and strike.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Billboarding;
class Figure;

class BattlePawn : public Component {
 public:
  // "walk" is "walk_b" from behind and "walk_f" from the front. A figure that lacks it plays the
  // name up to its first "_".
  void SetAnimation(const std::string& name, bool loop);

  void started() override;
  void frame() override;

  // The first one is copied at each attack.
  std::vector<Ref<Object>> CastVFX;
  float Range = 0;
  // The attack is "attack_" and this; without one the pawn never attacks.
  std::string AttackPrefix = "saber";
  float MoveSpeed = 3;
  bool IsAlly = false;
  // Seconds between attacks.
  float CDTime = 0.5f;

 private:
  void Attack();

  Ref<Figure> Spine;
  Ref<Billboarding> Billboard;
  float cdtime = 0;

  FIELDS(BattlePawn, Component, CastVFX, Range, AttackPrefix, MoveSpeed, IsAlly, CDTime)
};

// The scene's two rows. Allies come from the low end of z.
class NewBattleTestMode : public Component {
 public:
  static inline Ref<NewBattleTestMode> Instance;

  // The one who is furthest ahead; null for none.
  BattlePawn* GetNearestAlly() const;
  BattlePawn* GetNearestEnemy() const;

  void started() override { Instance = this; }

  std::vector<Ref<BattlePawn>> Ally, Enemy;

 private:
  FIELDS(NewBattleTestMode, Component, Ally, Enemy)
};
