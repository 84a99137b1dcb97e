// How often something may be used in each period: a quest, a shop's goods, a free draw, a campaign.
// The server counts the uses under a key and refuses those beyond the limit; the client compares
// the last count that it received, to say beforehand how many are left.
#pragma once

#include <string>

#include "core/time/EndTimeType.h"
#include "engine/values/Fields.h"

struct PlayLogLimit {
  virtual ~PlayLogLimit() = default;

  // The limit in force, with what the player's benefits add.
  virtual int GetPlayLogLimit() const { return playLogLimit; }
  // The uses left, -1 where there is no limit. A `logCount` below 0 stands for the server's count.
  int RestDailyTimes(int logCount = -1) const;
  virtual bool CanUse(int logCount = -1) const;
  // Whether uses are counted; with `checkLimit` also that they are limited.
  bool HasDailyLimit(bool checkLimit = true) const;

  // What a screen says about the limit; all 0 without one.
  struct LimitInfo {
    int todaysFreeCount = 0;
    int playLogLimit = 0;
    // What the player's benefits add to it.
    int currentAdditional = 0;
  };
  // `max` is the limit with the benefits.
  static LimitInfo GetPlayLogLimitInfo(int max, const PlayLogLimit* limitData);

  // After which the server counts anew.
  EndTimeType playLogType = EndTimeType::None;
  // Empty: not limited.
  std::string playLogKey;
  // 0 or less: not limited, whatever benefits add.
  int playLogLimit = 0;
  FIELDS(PlayLogLimit, void, playLogType, playLogKey, playLogLimit)

 private:
  bool IsUnlimited() const { return playLogKey.empty() || playLogLimit < 1; }
};
