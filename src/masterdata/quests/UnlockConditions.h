// What a feature of the game waits for before it opens. The first condition that is set decides
// alone: a quest, the player's level, a card's level, a day of a pass, the VIP level.
#pragma once

struct UnlockConditions {
  int LimitArea = 0, LimitStage = -1;
  // The number that the hint gives in place of the quest's name; -1: its name.
  int LevelStage = -1;
  int PlayerLevel = 0;
  int CardID = 0, CardLevel = 0;
  int QualifyID = 0, TotalQualifyDays = 0, QualifyDayCount = 0;
  int VIPLevel = 0;
};

// For the FIELDS of records that derive from it.
#define UNLOCK_CONDITIONS                                                                         \
  LimitArea, LimitStage, LevelStage, PlayerLevel, CardID, CardLevel, QualifyID, TotalQualifyDays, \
      QualifyDayCount, VIPLevel
