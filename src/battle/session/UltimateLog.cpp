/*
 * Picks the ultimate skills out of a battle's log and makes one command of each, whose value is
 * the sum of its effects. On request it also follows the chain from a skill to what it launched
 * and on to what that caused, by matching sourceActionID with uniqueActionID.
 */
#include "battle/session/UltimateLog.h"

#include <cstdint>
#include <unordered_map>

#include "engine/values/Rounding.h"

namespace {
using Entry = RBattleSystem::Data::BattleLogEntry;
using Type = RBattleSystem::Data::BattleActionType;

// Answers the sum of their values.
double AddEffects(const Entry& entry, int ultLogIndex, std::vector<RBattleReplayLogEffect>& to) {
  double sum = 0;
  for (const auto& result : entry.effectResults) {
    sum += result.value;
    to.push_back({.ultLogIndex = ultLogIndex,
                  .type = static_cast<int>(result.type),
                  .isMiss = result.isMiss,
                  .isCritical = result.isCritical,
                  .value = result.value,
                  .targetIdx = result.targetIdx});
  }
  return sum;
}
}  // namespace

UltimateLog UltimateLog::Collect(const RBattleSystem::Data::BattleLogList& battleLog,
                                 Effects wanted) {
  // Stays empty for Immediate, so the look-ups below find empty lists and the inner loops do
  // nothing.
  std::unordered_map<uint32_t, std::vector<const Entry*>> causedBy;
  if (wanted == Effects::All) {
    for (const Entry* entry : battleLog) causedBy[entry->sourceActionID].push_back(entry);
  }
  UltimateLog log;
  for (const Entry* ultimate : battleLog) {
    if (ultimate->actType != Type::UltimateSkill) continue;
    double sum = AddEffects(*ultimate, ultimate->logIndex, log.effects);
    for (const Entry* launch : causedBy[ultimate->uniqueActionID]) {
      if (launch->actType != Type::SkillEffectLaunch) continue;
      // This may insert into the map while the outer loop runs over one of its lists; an
      // unordered_map keeps references to its elements valid then.
      for (const Entry* landing : causedBy[launch->uniqueActionID]) {
        sum += AddEffects(*landing, ultimate->logIndex, log.effects);
      }
    }
    // With 100 at once and landings of 40 and 60 the value is 200, or 100 for Immediate. A sum too
    // large for int ends at its limit.
    log.commands.push_back({.logIndex = ultimate->logIndex,
                            .uniqueActionID = ultimate->uniqueActionID,
                            .sourceActionID = ultimate->sourceActionID,
                            .time = ultimate->time,
                            .type = ultimate->isAutoUlt ? 1 : 0,
                            .param = ultimate->actorIdx,
                            .skillIndex = ultimate->skillIndex,
                            .value = SaturatingCast<int>(sum)});
  }
  return log;
}
