// What is asked about a card or a piece of equipment.
#pragma once

#include <string>

#include "net/Request.h"

class Json;

namespace ServerAPI {

inline constexpr Request<std::string, int> LimitBreakCard{
    "LimitBreakCard", {"assetID", "cardType"}, kBusy};
inline constexpr Request<std::string> RareUpCard{"RareUpCard", {"assetID"}, kBusy};
// Everything else that can be done to a "card" or a piece of "equip": {} for what an action does
// not need.
//   DoAction("card", "refine", card.assetID, {}, Json::Object({{"id", skillID}}), ...)
inline constexpr Request<std::string, std::string, Json, Json, Json> DoAction{
    "DoAction", {"assetType", "action", "assetID", "targetAssetID", "json"}, kBusy};

}  // namespace ServerAPI
