// From the server's answer to "EnterPVE" or "EnterPVP" to the preparation, with the team editor
// above it. Campaigns and arenas go the same way:
//
//   const Answer reply = co_await Ask({.showsFailure = false}, ServerAPI::EnterPVE, ...);
//   co_await EventEntry::Prepare(reply, {.type = displayType, .screenKey = "2a_pve_questPrepare",
//                                        .failed = "2a_pve_EnterPVE_failed"});
//
// The map that the reply brings belongs to the battle that is being prepared, and to no other.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/loop/Routine.h"
#include "features/quests/preparation/QuestPrepareUI.h"
#include "ui/framework/screens/Ask.h"

namespace EventEntry {
enum class Quest { NamedByReply, FirstOfArea };
enum class Crew { Any, SomebodyInEachBattle };

struct Plan {
  // The event's key, which is also the type of its teams.
  std::string type;
  // With "_uiBundle_" or "_uiAsset_" and the type: the configuration's keys of the preparation.
  std::string screenKey;
  // The caption above the server's words when it refuses.
  std::string_view failed;
  Quest quest = Quest::NamedByReply;
  Crew crew = Crew::Any;
  QuestPrepareUI::Opposition opposition;
  // The opponent in an arena.
  std::string enemyUID;
  // Sees the preparation before it is filled; false for one of the wrong kind. May be empty.
  std::function<bool(QuestPrepareUI& page)> adjust;
};

// Ends when the preparation has opened, or once the player has read why it cannot.
Routine Prepare(Outcome reply, Plan plan);

}  // namespace EventEntry
