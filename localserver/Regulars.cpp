#include "localserver/Regulars.h"

#include <algorithm>
#include <string>

#include "engine/values/Random.h"
#include "localserver/ServerTime.h"

namespace {
Json ParcelFor(ServerData& data, int rank) {
  Json parcel = Json::Object({{"uuid", MakeIdentifier()},
                              {"from", "Bruna"},
                              {"message", "Rank " + std::to_string(rank) + ", duck! On the house."},
                              {"ticks", ServerTime()}});
  int slot = 0;
  for (const Json& perk : data["tables/VIPCurve"].Items()) {
    if (perk["ordinal"] != rank) continue;
    for (const Json& line : Lines(perk, "id_gift{0}")) {
      const std::string ending = slot == 0 ? "" : "_" + std::to_string(slot);
      parcel.Set("id" + ending, line["id"]).Set("amount" + ending, line["amount"]);
      ++slot;
    }
  }
  return parcel;
}
}  // namespace

void CountAsRegular(Account& account, int gems) {
  if (gems <= 0) return;
  ServerData& data = account.Data();
  Raise(account["userdata"].Member("attribute"), "totalCashier", gems);
  const int marks = account["userdata"]["attribute"]["totalCashier"].ToInt();
  const int reached =
      std::min(data.LevelOf(data.Config("vipExpCurve"), marks), data.Config("vipMaxLevel"));
  for (int rank = 1; rank <= reached; ++rank) {
    if (Contains(account["userdata"]["vipLevelGiftsLog"], rank)) continue;
    account["userdata"].Member("vipLevelGiftsLog").Add(rank);
    account["giftList"].Add(ParcelFor(data, rank));
  }
}
