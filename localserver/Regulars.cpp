/*
 * Turns what a player has spent, plus the marks held, into a rank, and looks up what that rank
 * brings. Ranks are not stored: they are worked out at each call, and only the log of parcels
 * already sent is kept, in vipLevelGiftsLog.
 */
#include "localserver/Regulars.h"

#include <algorithm>
#include <string>

#include "localserver/ServerTime.h"
#include "localserver/Words.h"

namespace {
Json ParcelFor(ServerData& data, int rank) {
  Json parcel =
      Json::Object({{"uuid", DrawID("gift-")},
                    {"from", Said("Bruna")},
                    {"message", Said("Rank {0}, duck! On the house.", std::to_string(rank))},
                    {"ticks", ServerTime()}});
  int slot = 0;
  for (const Json& perk : data["tables/VIPCurve"].Items()) {
    if (perk["ordinal"] != rank) continue;
    for (const Json& line : Lines(perk, "id_gift{0}")) {
      // The slots run on through all perks of the rank: perks with two gifts and one give "id",
      // "id_1" and "id_2".
      const std::string ending = slot == 0 ? "" : "_" + std::to_string(slot);
      parcel.Set("id" + ending, line["id"]).Set("amount" + ending, line["amount"]);
      ++slot;
    }
  }
  return parcel;
}
}  // namespace

int RankAsRegular(Account& account) {
  constexpr int kRegularsMarks = 996;
  ServerData& data = account.Data();
  const int marks = data.Find("tables/Item", {{"usage", kRegularsMarks}})["id"].ToInt();
  const int spent = account["userdata"]["attribute"]["totalCashier"].ToInt();
  return std::min(data.LevelOf(data.Config("vipExpCurve"), spent + account.Amount(marks)),
                  data.Config("vipMaxLevel"));
}

// Only the row of the present rank counts; perks of lower ranks are not inherited.
const Json& PerkOf(Account& account, Perk perk) {
  return account.Data().Find("tables/VIPCurve", {{"type", static_cast<int>(perk)},
                                                 {"ordinal", RankAsRegular(account)}});
}

void SendRankParcels(Account& account) {
  const int reached = RankAsRegular(account);
  // Starts from 1 so that a jump from rank 2 to 4 still brings the parcel for 3. The log makes
  // repeated calls harmless.
  for (int rank = 1; rank <= reached; ++rank) {
    if (Contains(account["userdata"]["vipLevelGiftsLog"], rank)) continue;
    account["userdata"].Member("vipLevelGiftsLog").Add(rank);
    account["giftList"].Add(ParcelFor(account.Data(), rank));
  }
}

void CountAsRegular(Account& account, int gems) {
  if (gems <= 0) return;
  // Has to come before the parcels, which depend on the new total.
  Raise(account["userdata"].Member("attribute"), "totalCashier", gems);
  SendRankParcels(account);
}
