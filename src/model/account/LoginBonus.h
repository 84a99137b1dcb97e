// A calendar of gifts for signing in day by day.
#pragma once

#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "core/time/TimePeriod.h"
#include "engine/values/Fields.h"

struct LoginBonusObject {
  int day = 0;
  // The day's reward, as a line of things.
  int id = 0, rare = 0, limit = 0, buildID = 0, buildID_suffix = 0, amount = 0;
  // Said when it arrives. The calendar puts in rewards for "<todayGift>", "<tomorrowGift>" and
  // "<yesterdayGift>".
  std::string giftMsg;
  // Shown in place of the reward's name.
  std::string overwriteContent;
  FIELDS(LoginBonusObject, void, day, id, rare, limit, buildID, buildID_suffix, amount, giftMsg,
         overwriteContent)
};

struct LoginBonus {
  std::string GetUITitle() const;
  std::string GetUISubTitle() const;

  std::string campaignID;
  LanguageTable uiTitle, uiSubTitle;
  TimePeriod time;
  std::string bannerBundle, bannerAsset;
  std::vector<LoginBonusObject> content;
  // The day reached, and whether its reward was received.
  int today = 0;
  bool isGot = false;
  FIELDS(LoginBonus, void, campaignID, uiTitle, uiSubTitle, time, bannerBundle, bannerAsset,
         content, today, isGot)
};
