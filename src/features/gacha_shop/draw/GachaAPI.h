// What is asked about gachas. Histories are asked for with QueryLog (shop/ShopAPI.h).
#pragma once

#include <functional>

#include "net/Request.h"

namespace ServerAPI {

// All gachas where none is named. It is no Query: a try that was left open is kept with it.
inline constexpr Request<Numbers> GetGachaList{"GetGachaList", {{"gachaIDs", Unless{"[]"}}}};
bool Gacha(RequestParameters param, callback_sro cb);
// Puts the gachas behind items into the account before it answers whether that has worked.
using callback_gacha = std::function<void(ServerResponseObject& response, bool isSuccess)>;
bool GetGachaBoxList(callback_gacha cb, const Numbers& gachaIDs = {});

}  // namespace ServerAPI
