// Whether something is closed to the player, and why, a line for each reason.
#pragma once

#include <string>
#include <string_view>

#include "masterdata/QuestProgress.h"

class TimePeriod;

struct LockStatus {
  void Add(std::string_view reason);

  // These add a reason only where they find one.
  void CheckTime(const TimePeriod& time);
  void CheckLevel(int level);
  // Names the area of which a quest is still to be won, and the first quest listed of it.
  void CheckPreBattle(const PreBattle& preBattle);

  // Names the first quest of all, whether or not it is the one still to be won.
  void AddPreBattle(const PreBattle& preBattle);

  bool isLock = false;
  std::string lockReason;
};
