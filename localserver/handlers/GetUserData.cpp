#include <map>
#include <vector>

#include "localserver/Campaigns.h"
#include "localserver/Deadlines.h"
#include "localserver/Farm.h"
#include "localserver/Guilds.h"
#include "localserver/Notices.h"
#include "localserver/People.h"
#include "localserver/Rankings.h"
#include "localserver/Shops.h"
#include "localserver/Voyages.h"

namespace {
// What stands in a reply for each collection that the client may ask for. Others have nothing to
// tell here.
const std::map<std::string, std::vector<std::string_view>> kMembers = {
    {"UserData", {"userdata", "userdataprivate"}},
    {"UserDataPrivate", {"userdataprivate"}},
    {"Item", {"item", "itemAsset"}},
    {"Qualify", {"qualify"}},
    {"Card", {"card"}},
    {"Asset", {"asset"}},
    {"Team", {"team"}},
    {"LoginBonus", {"loginbonus"}},
    {"Gift", {"giftList", "giftLog"}},
    {"Task", {"taskList"}},
    {"Expedition", {"myExpedition"}},
    {"BattleProgress", {"myQuestProgress"}},
    {"Flag", {"flags"}},
    {"FlagTime", {"flagtime"}},
    {"PlayLog", {"playLogs"}},
    {"Benefit", {"benefit"}},
    {"Preset", {"preset"}},
    {"Farming", {"myFarming", "myFarmingCraftingRecipe"}},
    {"KnightData", {"myKnightInfo"}},
};

// What is the same for everybody.
void TellTown(Account& account, const Json& collection) {
  if (collection == "Shop") TellShops(account);
  // The packs come with the shops too, so that the hall knows of them from the start.
  if (collection == "Cashier" || collection == "Shop") {
    account.also.Set("productList", TellPacks(account));
  }
  if (collection == "Expedition") account.also.Set("myExpeditionReward", TellProspects(account));
  if (collection == "Farming") KeepRecipes(account);
  if (collection == "campaign") TellCampaigns(account);
}

const Action getUserData("GetUserData", [](Account& account, const Json& wanted) {
  EndSeasons(account);
  CountRounds(account);
  account.CheckTasks();
  KeepTotals(account);
  KeepOwnGuild(account);
  account.Points("ap");
  account.also.Set("hints", account["hints"]);
  TellDeadlines(account, account.also.Member("hints"));
  TellNotices(account);
  TellButtons(account);
  for (const Json& name : wanted["collectionList"].Items()) {
    TellTown(account, name);
    auto members = kMembers.find(name.ToText());
    if (members == kMembers.end()) continue;
    for (std::string_view member : members->second) {
      if (!account[member].IsNull()) account.also.Set(member, account[member]);
    }
  }
});
}  // namespace
