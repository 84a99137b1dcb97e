// The skills of characters, and those that a guild learns.
#pragma once

#include "masterdata/skills/SkillTable.h"

struct Card;

struct SkillInformation : SkillBase {
  SkillInformation() { cd = -1; }

  // The effects that one use launches in the lane battle. A skill without any has the effect of its
  // own id, which from the first call on stands in `effects`.
  const std::vector<int>& Effects() const;
  // True when one of `effects` moves the user.
  bool IsSpecialMoveSkill() const;
  // An ultimate with a film of its own, which does not wait for the user's turn.
  bool IsImmediateSkill() const { return !timeline.empty(); }
  // The descriptions of all `effects`, as GetInfo gives them.
  std::string GetEffectInfo(double atk, double mag, int enhance, double skillPowerRate,
                            int limitBreak) const;

  // What awakening the skill of that card asks for. Nothing, and the caption that says why, when it
  // cannot be awakened.
  std::vector<Stuff> GetAwakenRequire(const Card* card, std::string& failedReason) const;
  // True also when the player lacks something, which `notEnough` then tells.
  bool CanAwaken(int skillLevel, const Card* card, bool& notEnough,
                 std::vector<Stuff>& require) const;

  // How long one use lasts in the lane battle, in ticks of 1/60 s.
  int skillTime = 70;
  mutable std::vector<int> effects;
  // 0 or less: the skill cannot be awakened.
  int awakenRefineType = 0;
  std::string timeline;
  std::string endingHitPrefabName;
  std::string endingHealPrefabName;
  FIELDS(SkillInformation, SkillBase, skillTime, effects, awakenRefineType, timeline,
         endingHitPrefabName, endingHealPrefabName)

 protected:
  std::shared_ptr<const SkillBase> GetSibling(int id) const override;
};

class SkillData : public SkillTable<SkillInformation> {
 public:
  static SkillData& GetInstance() { return Singleton<SkillData>(); }
  SkillData() : SkillTable("Skill") {}
};
