/*
 * Asks the server to begin and to end a battle, and turns its replies into outcomes that callers
 * can test. A caller first takes the record, then calls Enter and later Report, which take no
 * arguments: the quest is looked up by the ids in BattleDataCache. RecordStory goes from entry to
 * report by itself, with the win already written into the cache.
 */
#include "lobby/BattleRequests.h"

#include "masterdata/quests/BattleMapData.h"
#include "net/BattleAPI.h"
#include "net/ServerAPI.h"
#include "ui/framework/screens/UILoading.h"

namespace BattleRequests {

using Error = ServerAPI::ERROR;

RoutineOf<std::unique_ptr<BattleHold>> TakeRecord(BattlePlan plan) {
  const auto isFree = [] { return BattleHold::IsRecordFree() && !ServerAPI::IsDoingAPI(); };
  // The screen is covered only if there is something to wait for.
  if (!isFree()) {
    const auto cover = UILoading::Cover();
    co_await Until(isFree);
  }
  co_return std::make_unique<BattleHold>(plan);
}

RoutineOf<Entry> Enter() {
  const auto answer = co_await AskFor<APIData::EnterBattleResult>(Asking{.showsFailure = false},
                                                                  ServerAPI::EnterBattle);
  Entry entry{answer};
  if (!answer) co_return entry;
  if (answer->result.empty()) {
    entry.quest =
        BattleMapData::GetInstance().GetDataInfo(BattleDataCache::areaID, BattleDataCache::questID);
    entry.randomSeed = answer->randomSeed;
  }
  // A refusal in words and an unknown quest both leave `quest` empty and end up here, so a
  // successful entry has a quest.
  if (!entry.quest) entry.errorCode = Error::WARNING;
  co_return entry;
}

RoutineOf<Exit> Report() {
  Exit exit = co_await AskFor<APIData::ExitBattleResult>(Asking{.showsFailure = false},
                                                         ServerAPI::ExitBattle);
  if (exit.errorCode == Error::RESULT_NULL || exit.errorCode == Error::RESULT_UNREADABLE) {
    exit.errorCode = Error::RESULT_EMPTY;
  }
  co_return exit;
}

BattlePlan PlanForStory(int storyID) {
  return {.areaID = storyID, .questID = 0, .type = "branch", .teamID = -1};
}

// `record` is not read. As a parameter of the routine it keeps the record taken until the routine
// is over.
RoutineOf<Exit> RecordStory(std::unique_ptr<BattleHold> record) {
  auto entry = co_await AskFor<APIData::EnterBattleResult>(
      Asking{.covers = false, .showsFailure = false}, ServerAPI::EnterBattle);
  if (entry && !entry->result.empty()) {
    entry.errorCode = Error::WARNING;
    entry.errorRes = entry->result;
  }
  if (!entry) {
    co_await ShowFailure(kEnter, entry);
    co_return Exit{static_cast<const Outcome&>(entry)};
  }
  BattleDataCache::randomSeed = entry->randomSeed;
  BattleDataCache::starType = {0};
  BattleDataCache::result = BATTLE_RESULT::WIN;
  Exit exit;
  // Only a missing answer is reported again, after the failure was shown; a refusal ends the loop.
  do {
    exit = co_await Report();
    co_await ShowFailure(kExit, exit);
  } while (exit.IsUnanswered());
  co_return exit;
}

}  // namespace BattleRequests
