// What is asked about gifts.
#pragma once

#include "net/Request.h"

namespace ServerAPI {

inline constexpr Query<> GetGiftList{"GetGiftList"};
inline constexpr Request<Texts> ReceiveGifts{"ReceiveGifts", {"uuid"}, kBusy};
// "gift_log": the gifts already received.
inline constexpr Query<Texts> GetExtraData{"GetExtraData", {"types"}};

}  // namespace ServerAPI
