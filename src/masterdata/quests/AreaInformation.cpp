/*
 * Collects what keeps an area locked: its time, the level and the required quests.
 */
#include "masterdata/quests/AreaInformation.h"

LockStatus AreaInformation::GetLockStatus() const {
  LockStatus status;
  status.CheckTime(time());
  status.CheckLevel(level);
  if (!CanOpenArea()) status.AddPreBattle(preBattle);
  return status;
}
