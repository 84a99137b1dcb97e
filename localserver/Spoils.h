// What a battle or a voyage has brought.
#pragma once

#include "localserver/Account.h"

struct Spoils {
  // Gives all of it and tells it as a BattleResult.
  Json Give(Account& account) const;

  // Up to three, each in its place; null for none there.
  Json::List gifts;
  Json::List loots;
  // The player's own experience, and that of each card that was there.
  int experience = 0, cardExperience = 0;
  Json::List cards;  // their asset ids
};

// Drops of a quest or a voyage: the first line always comes, each other one as luck has it.
Json::List DrawLoots(const Json& record);
