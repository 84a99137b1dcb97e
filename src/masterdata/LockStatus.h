// Whether something is closed to the player, and why, a line for each reason.
#pragma once

#include <string>

#include "masterdata/QuestProgress.h"

class TimePeriod;

struct LockStatus {
  void Add(std::string reason);

  // Each adds its reason where it closes.
  void CheckTime(const TimePeriod& time);
  void CheckLevel(int level);
  // Says which quest has to be won. That is the first listed one, whether or not it is the one
  // still missing.
  void AddPreBattle(const PreBattle& preBattle);

  bool isLock = false;
  std::string lockReason;
};
