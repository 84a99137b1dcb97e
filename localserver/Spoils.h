// What a battle or a voyage has brought.
#pragma once

#include "localserver/Account.h"

struct Spoils {
  // Gives all of it and tells it as a BattleResult.
  Json Give(Account& account) const;

  // Up to three, each in its place; null for none there.
  Json::List gifts;
  Json::List loots;
  int experience = 0;
  // The cards that were there, by their asset ids, and what each of them has learned.
  Json::List cards;
  int cardExperience = 0, bond = 0;
  // Whatever else the BattleResult tells.
  Json more = Json::Object();
};

// Drops of a quest or a voyage: the first line always comes, each other one as luck has it, with so
// many percent more of it.
Json::List DrawLoots(const Json& record, int moreLuck = 0);
