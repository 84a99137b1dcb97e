// The first quests of the story begin by themselves, which would take a new account away from
// nearly every test. So a Player's game enters them only while one of these exists:
//
//   const ForcedQuests forced;
//   Player player;
#pragma once

struct ForcedQuests {
  ForcedQuests() { areWanted = true; }
  ~ForcedQuests() { areWanted = false; }

  static inline bool areWanted = false;
};
