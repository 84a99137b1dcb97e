#include <map>
#include <vector>

#include "localserver/Account.h"

namespace {
// What stands in a reply for each collection that the client may ask for. Others have nothing to
// tell here.
const std::map<std::string, std::vector<std::string_view>> kMembers = {
    {"UserData", {"userdata"}},
    {"UserDataPrivate", {"userdataprivate"}},
    {"Item", {"item", "itemAsset"}},
    {"Qualify", {"qualify"}},
    {"Card", {"card"}},
    {"Asset", {"asset"}},
    {"Team", {"team"}},
    {"LoginBonus", {"loginbonus", "popupBanner"}},
    {"Gift", {"giftList", "giftLog"}},
    {"Task", {"taskList"}},
    {"Expedition", {"myExpedition", "myExpeditionReward"}},
    {"BattleProgress", {"myQuestProgress"}},
    {"Flag", {"flags"}},
    {"FlagTime", {"flagtime"}},
    {"PlayLog", {"playLogs"}},
    {"Benefit", {"benefit"}},
    {"Preset", {"preset"}},
    {"Shop", {"shopList", "goodsList"}},
    {"Cashier", {"productList"}},
    {"Farming", {"myFarming", "myFarmingCraftingRecipe"}},
    {"campaign", {"campaignInfo"}},
    {"KnightData", {"myKnightInfo"}},
};

const Handler getUserData("GetUserData", [](const Call& call) {
  Account account(call);
  Json reply = account.Reply({"hints"});
  for (const Json& name : call.parameters["collectionList"].Items()) {
    auto members = kMembers.find(name.ToText());
    if (members == kMembers.end()) continue;
    for (std::string_view member : members->second) {
      if (!account[member].IsNull()) reply.Set(member, account[member]);
    }
  }
  return reply;
});
}  // namespace
