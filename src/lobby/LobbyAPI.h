// What is asked about the own profile, and about items and counters, wherever they are used.
#pragma once

#include <memory>
#include <string>

#include "net/Request.h"

struct UserInfo;
struct UserInfoPrivate;

namespace ServerAPI {

inline constexpr Request<std::shared_ptr<UserInfo>, std::shared_ptr<UserInfoPrivate>> ChangeProfile{
    "ChangeProfile", {"userdata", "userdataprivate"}};
inline constexpr Request<std::shared_ptr<UserInfo>, std::shared_ptr<UserInfoPrivate>>
    ChangeProfileFirst{"ChangeProfileFirst", {"userdata", "userdataprivate"}};

// What the player is about to use, and on whom (UseItemCache).
void AddUsedItems(RequestParameters& parameters, const char*);
// Sends what UseItemCache holds. The number is that of the thing picked from a choice box, else -1.
inline constexpr Request<std::string, int> UseItem{
    "UseItem", {"type", AddUsedItems, {"playerChoiceID", Unless{"-1"}}}, kBusy};
// Refills a counter: "ap", the plays of a quest ...
bool RecoverPoint(const std::string& key, const Numbers& paramList, callback_sro cb);

}  // namespace ServerAPI
