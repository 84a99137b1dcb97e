/*
 * Turns the sweep orders of the screens into the plain numbers that the server is sent, and hands
 * the caller's callback along with the request.
 */
#include "features/quests/QuestAPI.h"

#include "battle/rules/BattlePlan.h"
#include "masterdata/quests/BattleMapInformation.h"

namespace ServerAPI {
namespace {
struct MopupInfomationPassData {
  int areaID = 0, questID = 0;
  int counter = 0;
  FIELDS(MopupInfomationPassData, void, areaID, questID, counter)
};
}  // namespace

bool MopUpBattle(const std::vector<MopupInfomation>& list, const std::string& type, int teamID,
                 callback_sro cb) {
  constexpr Request<std::vector<MopupInfomationPassData>, std::string, int> kRequest{
      "MopUpBattle", {"mopupInfo", "type", "teamID"}, kBusy};
  std::vector<MopupInfomationPassData> orders;
  for (const MopupInfomation& order : list) {
    // An order without a quest has no IDs to send and is left out, so fewer orders may go out than
    // came in.
    if (!order.questInfo) continue;
    orders.push_back({order.questInfo->areaID, order.questInfo->questID, order.counter});
  }
  return kRequest(orders, type, teamID, std::move(cb));
}

}  // namespace ServerAPI
