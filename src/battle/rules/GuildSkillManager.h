// The points that guild skills cost in the battle in turns, and their cooldowns. The last battle's
// values stay until the next one begins.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "battle/rules/BattleSkillData.h"

struct SkillInformation;
struct UserInfo;

class GuildSkillManager {
 public:
  static GuildSkillManager& GetInstance();

  // A full pool and no cooldowns, for that player's battle.
  static void InitAbility(const UserInfo& profile);
  // Counts the cooldowns down and refills the pool.
  void UpdateTurn();
  // The skill is off cooldown, and the points suffice.
  static bool CanCast(const SkillInformation& skill);
  // Pays and starts the cooldown. False, and nothing changes, when it cannot be cast.
  static bool CastSkill(const SkillInformation& skill);
  // The skill as the guild master uses it there, whatever he has learned: a blow as if it had never
  // been improved, anything else as if once.
  static BattleSkillData AsUsed(const SkillInformation& skill);
  // How many turns the skill still has to wait.
  int GetColdDownTime(int skillID) const;
  // The player's guild skills that are not passive.
  const std::vector<RecordPtr<SkillInformation>>& GetSkill() const { return SkillDataList; }

  static inline int MaxSP = 1280;
  static inline int SP = 1024;

 private:
  std::vector<RecordPtr<SkillInformation>> SkillDataList;
  std::map<int, int> ColdDownTimes;
  int64_t refill_ = 0;
};
