// What a skill does in the lane battle: an effect picks its own targets and hits them, moves the
// user, or stays on the lane as a field.
#pragma once

#include "masterdata/skills/SkillTable.h"

// How an effect ranks its candidate targets.
enum class SkillEffectTargetType { Nearst, Farthest, Front, Distance };

struct SkillEffectInformation : SkillBase {
  using TargetType = SkillEffectTargetType;

  // The `specialMoveSpeed` of a jump.
  static constexpr int kJump = 999999;

  TargetType targetType = TargetType::Nearst;
  // The rank of the first target, from 1; for Distance how far in front of the user.
  int position = 1;
  // 0: `num` targets from the first one on, all when `num` is 0. Else every candidate so near to
  // it.
  int areaRadius = 0;
  // Ticks between the skill's action and the effect.
  int delay = 24;
  // Lane positions per tick of the projectile; 0 or less for none.
  int speed = 0;
  int knockback = 0;
  // How fast the user moves to the first target; 0 or less: not at all.
  int specialMoveSpeed = 0;
  std::vector<int> specialMoveEffects;
  // Above 0 the effect is a field that stays so many ticks.
  int fieldDuration = 0;
  int fieldInterval = 60;
  std::vector<int> fieldTickEffects;
  std::vector<int> fieldEndEffects;
  // The chance that it fires. Always, without a draw, at 0 or less and at 1 or more.
  double probability = 0;
  std::string hitPrefabName;
  FIELDS(SkillEffectInformation, SkillBase, targetType, position, areaRadius, delay, speed,
         knockback, specialMoveSpeed, specialMoveEffects, fieldDuration, fieldInterval,
         fieldTickEffects, fieldEndEffects, probability, hitPrefabName)

 protected:
  std::shared_ptr<const SkillBase> GetSibling(int id) const override;
};

class SkillEffectData : public SkillTable<SkillEffectInformation> {
 public:
  using TargetType = SkillEffectTargetType;

  static SkillEffectData& GetInstance() { return Singleton<SkillEffectData>(); }
  SkillEffectData() : SkillTable("SkillEffect") {}
};
