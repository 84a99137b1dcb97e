// What is asked about the games of the casino. The replies are in net/CasinoData.h.
#pragma once

#include <optional>
#include <string>

#include "engine/values/OrderedMap.h"
#include "net/Request.h"

namespace ServerAPI {

inline constexpr Query<std::string> GetCasinoData{"GetCasinoData", {"type"}, kBusy};
// The bets stand on the sums of the "Dice" or on the runners of a "Race"; other games have none.
using Bets = std::optional<OrderedMap<std::string, int>>;
bool GetCasinoResult(const std::string& type, const Bets& dice_card, callback_sro cb);

}  // namespace ServerAPI
