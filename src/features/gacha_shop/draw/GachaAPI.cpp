/*
 * Sends the draw and fetches the gachas that items open. For the latter the reply is read into the
 * account's item_ lists first, and then the caller learns whether that worked, so it can read the
 * account from within its callback.
 */
#include "features/gacha_shop/draw/GachaAPI.h"

#include "engine/Log.h"
#include "model/ClientData.h"
#include "net/ServerAPI.h"
#include "net/UserDataResponse.h"

bool ServerAPI::Gacha(RequestParameters param, callback_sro cb) {
  constexpr RequestKind kKind{.endpoint = "Gacha", .lock = kBusy};
  return Send(kKind, std::move(param), std::move(cb));
}

// ---- Gachas that an item opens are kept apart from those of the gacha screen.

namespace {
// A gacha that the reply names loses its old lines; others keep theirs.
void TakeRates(const std::optional<std::vector<GachaRateInfo>>& from,
               OrderedMap<int, std::vector<GachaRateInfo>>& to) {
  if (!from) return;
  // Lines are grouped before anything is stored, so that a list is replaced as a whole. Lines for
  // gachas 5, 5 and 8 replace the lists of 5 and 8, while that of 3 stays.
  OrderedMap<int, std::vector<GachaRateInfo>> lines;
  for (const GachaRateInfo& line : *from) lines[line.gachaID].push_back(line);
  for (auto& [gachaID, list] : lines) to[gachaID] = std::move(list);
}

bool TakeGachas(const std::string& json) {
  APIData::UserDataResponse reply;
  std::string problems;
  // Returning here, before the first write, leaves the account as it was.
  if (!ReadJson(json, reply, &problems)) {
    LogError("The gachas behind items cannot be read: " + problems);
    return false;
  }
  ClientData& account = ClientData::instance();
  // A part that is absent from the reply leaves what is stored for it untouched.
  if (reply.gachaList) {
    for (const auto& gacha : WithoutNulls(*reply.gachaList)) {
      account.item_gachaList[gacha->id] = gacha;
    }
  }
  TakeRates(reply.gachaRateList, account.item_gachaRateList);
  TakeRates(reply.gachaEnsureRateList, account.item_gachaEnsureRateList);
  if (reply.gachaExtraEnsureCountList) {
    for (const auto& [key, count] : *reply.gachaExtraEnsureCountList) {
      account.item_gachaExtraEnsureCountList[key] = count;
    }
  }
  return true;
}
}  // namespace

bool ServerAPI::GetGachaBoxList(callback_gacha cb, const Numbers& gachaIDs) {
  constexpr Query<Numbers> kRequest{"GetGachaBoxList", {{"gachaIDs", Unless{"[]"}}}};
  return kRequest(gachaIDs, [cb = std::move(cb)](ServerResponseObject& response) {
    ProcessResponse(response, [&](bool isSuccess, const std::string& json) {
      // The reply is read only after a success; the caller gets false both for a failed request
      // and for an unreadable answer.
      bool isTaken = isSuccess && TakeGachas(json);
      if (cb) cb(response, isTaken);
    });
  });
}
