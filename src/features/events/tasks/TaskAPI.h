// What is asked about tasks.
#pragma once

#include <string>

#include "engine/values/OrderedMap.h"
#include "net/Request.h"

namespace ServerAPI {

inline constexpr Query<> GetTaskList{"GetTaskList", {}, "GetTaskList"};
inline constexpr Request<Numbers> ReceiveTaskGift{"ReceiveTaskGift", {"id"}, kBusy};
// Rewards that were missed, by task.
inline constexpr Request<OrderedMap<std::string, Numbers>> RetrieveTaskGift{
    "RetrieveTaskGift", {"retrieveList"}, kBusy};

}  // namespace ServerAPI
