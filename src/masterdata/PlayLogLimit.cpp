/*
 * Works out the remaining uses from the limit in force and the count under the record's key. A
 * limit of 5 with 3 uses leaves 2; with 7 it leaves 0, never a negative number, since -1 means
 * unlimited.
 */
#include "masterdata/PlayLogLimit.h"

#include <algorithm>

#include "masterdata/AccountPort.h"

int PlayLogLimit::RestDailyTimes(int logCount) const {
  if (IsUnlimited()) return -1;
  if (logCount < 0) logCount = AccountPort::Current().playLogCount(playLogKey);
  return std::max(GetPlayLogLimit() - logCount, 0);
}

bool PlayLogLimit::CanUse(int logCount) const {
  return IsUnlimited() || RestDailyTimes(logCount) > 0;
}

bool PlayLogLimit::HasDailyLimit(bool checkLimit) const {
  return !playLogKey.empty() && (!checkLimit || playLogLimit > 0);
}

PlayLogLimit::LimitInfo PlayLogLimit::GetPlayLogLimitInfo(int max, const PlayLogLimit* limitData) {
  if (!limitData) return {};
  int limit = limitData->playLogLimit;
  int used = AccountPort::Current().playLogCount(limitData->playLogKey);
  // With a limit of 3, a max of 5 and 1 use: 2 free, limit 3, 2 additional.
  return {std::max(limit - used, 0), limit, max - limit};
}
