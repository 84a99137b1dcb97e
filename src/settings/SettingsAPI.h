// What is asked from the menu: coupons and the notice board.
#pragma once

#include <string>

#include "net/Request.h"

namespace ServerAPI {

inline constexpr Request<std::string> UseCoupon{"UseCoupon", {"code"}, kBusy};
// Numbers of WebViewParam.
inline constexpr Query<int, int> GetWebviewContent{"GetWebviewContent", {"type", "state"}};
inline constexpr Query<> GetAnnouncement{"GetAnnouncement"};

}  // namespace ServerAPI
