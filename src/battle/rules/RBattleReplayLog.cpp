/*
 * Turns the two replay records into packed Base64 texts and back. The texts name no fields, so
 * each ToDBString must list the same fields in the same order as its FromDBString, or values land
 * in the wrong places.
 */
#include "battle/rules/RBattleReplayLog.h"

#include "battle/rules/PackedBytes.h"

std::string RBattleReplayLogCommand::ToDBString() const {
  return PackBytes(logIndex, uniqueActionID, sourceActionID, time, type, param, skillIndex, value);
}
void RBattleReplayLogCommand::FromDBString(std::string_view text) {
  UnpackBytes(text, logIndex, uniqueActionID, sourceActionID, time, type, param, skillIndex, value);
}

std::string RBattleReplayLogEffect::ToDBString() const {
  return PackBytes(ultLogIndex, type, isMiss, isCritical, value, targetIdx);
}
void RBattleReplayLogEffect::FromDBString(std::string_view text) {
  UnpackBytes(text, ultLogIndex, type, isMiss, isCritical, value, targetIdx);
}
