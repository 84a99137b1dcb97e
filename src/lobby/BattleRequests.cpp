#include "lobby/BattleRequests.h"

#include "masterdata/quests/BattleMapData.h"

namespace BattleRequests {

using Error = ServerAPI::ERROR;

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
  if (!entry.quest) entry.errorCode = Error::WARNING;
  co_return entry;
}

RoutineOf<Exit> Report() {
  while (ServerAPI::IsDoingAPI()) co_await NextFrame();
  Exit exit = co_await AskFor<APIData::ExitBattleResult>(Asking{.showsFailure = false},
                                                         ServerAPI::ExitBattle);
  if (exit.errorCode == Error::RESULT_NULL || exit.errorCode == Error::RESULT_UNREADABLE) {
    exit.errorCode = Error::RESULT_EMPTY;
  }
  co_return exit;
}

}  // namespace BattleRequests
