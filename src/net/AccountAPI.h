// What is asked by the floors below the screens: by the account itself (model/Ports.h), the clock
// and the puzzle.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "net/Request.h"

struct Notify;
struct Team;

namespace ServerAPI {

// Never asked twice at once, and again until it is answered.
using callback_json = std::function<void(const std::string& json)>;
bool GetServerTime(callback_json cb);
// Flags are sent one after the other.
void SetFlag(const std::string& flag, callback_sro cb = {});
inline constexpr Request<Notify> SetNotifyFinish{"SetNotifyFinish", {"notify"}};
// Each team keeps its own doubt (Team::isInDoubt).
inline constexpr auto UpdateTeam =
    Request<std::shared_ptr<Team>>{"UpdateTeam", {"team"}}.WithoutDoubt();
inline constexpr Request<int> UpdateTotalCardBp{"UpdateTotalCardBp", {"totalCardBp"}};
// The puzzle has to close however its answer ends.
inline constexpr Request<std::string> CheckCaptcha{
    "CheckCaptcha", {"captcha"}, kFree, Tell::Always};

}  // namespace ServerAPI
