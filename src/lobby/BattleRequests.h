// The two requests that begin and end the battle in BattleDataCache, as the lobby and the battle
// scene both need them. Neither shows a refusal.
#pragma once

#include <memory>

#include "net/BattleReplies.h"
#include "ui/framework/screens/Ask.h"

struct BattleMapInformation;

namespace BattleRequests {

inline constexpr FailureCaptions kEnter{"2_lobby_quest_enterBattle", "2_lobby_quest_enterBattle"};
inline constexpr FailureCaptions kExit{"2_lobby_quest_exitBattle", "2_lobby_quest_exitBattle"};

struct Entry : Outcome {
  // There after a success.
  std::shared_ptr<const BattleMapInformation> quest;
  int randomSeed = 0;
};
// A reply with words in it is a failure whatever its code, and so is a quest that the tables lack.
RoutineOf<Entry> Enter();

// Waits for other requests to end first. A reply that cannot be read counts as an empty one.
using Exit = AnswerOf<APIData::ExitBattleResult>;
RoutineOf<Exit> Report();

// The server knows a card's own story as a battle that is won at once. Shows what goes wrong.
RoutineOf<Exit> RecordStory(int storyID);

}  // namespace BattleRequests
