// What is asked about other players. Lists go by the names of SocialListType.
#pragma once

#include <string>

#include "net/ChatType.h"
#include "net/Request.h"

namespace ServerAPI {

// Brings presents along.
inline constexpr Request<Texts> GetFriendList{"GetFriendList", {"type"}};
inline constexpr Request<std::string, std::string> DeleteFriend{"DeleteFriend",
                                                                {"targetUID", "type"}};
inline constexpr Query<std::string> SearchFriend{"SearchFriend", {"searchContent"}};
inline constexpr Request<std::string, std::string, std::string> AddFriend{
    "AddFriend", {"targetUID", "applyMsg", "type"}};
inline constexpr Request<Texts> SendFriendsGift{"SendFriendsGift", {"targetUIDs"}};
// Without a message it only brings what others have written.
bool UpdateChat(ChatType type, ChatTag tag, const std::string& uid, const std::string& msg,
                callback_sro cb);
inline constexpr Query<std::string, int, bool> GetRankingList{"GetRankingList",
                                                              {"type", "id", "isPlayer"}};

}  // namespace ServerAPI
