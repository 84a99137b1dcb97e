// Into a battle, and its end: what the lobby, the battle scene and a card's own stories share. No
// refusal is shown but those of RecordStory.
#pragma once

#include <memory>

#include "battle/rules/BattleDataCache.h"
#include "net/BattleReplies.h"
#include "ui/framework/screens/Ask.h"

struct BattleMapInformation;

namespace BattleRequests {

inline constexpr FailureCaptions kEnter{"2_lobby_quest_enterBattle", "2_lobby_quest_enterBattle"};
inline constexpr FailureCaptions kExit{"2_lobby_quest_exitBattle", "2_lobby_quest_exitBattle"};

// Whoever enters a battle begins with this. It waits until neither another battle needs the record
// (BattleDataCache) nor another request the lock, and covers the screen meanwhile.
RoutineOf<std::unique_ptr<BattleHold>> TakeRecord(BattlePlan plan);

struct Entry : Outcome {
  // There after a success.
  std::shared_ptr<const BattleMapInformation> quest;
  int randomSeed = 0;
};
// A reply with words in it is a failure whatever its code, and so is a quest that the tables lack.
RoutineOf<Entry> Enter();

// A reply that cannot be read counts as an empty one.
using Exit = AnswerOf<APIData::ExitBattleResult>;
RoutineOf<Exit> Report();

// The server knows a card's own story as a battle that is won at once. Shows what goes wrong.
BattlePlan PlanForStory(int storyID);
RoutineOf<Exit> RecordStory(std::unique_ptr<BattleHold> record);

}  // namespace BattleRequests
