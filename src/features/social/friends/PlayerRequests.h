// Looking for a player and asking one to be friends, each with its questions. A failure has been
// shown when the answer comes; the answer is dropped where the player has declined.
#pragma once

#include <string>

#include "ui/framework/screens/Ask.h"

namespace PlayerRequests {
inline constexpr FailureCaptions kSearchCaptions{"2_lobby_social_searchFriendList",
                                                 "2_lobby_social_searchFriendListFailed"};

// By name or by public id. Those found are then the account's list "searchlist".
RoutineOf<Answer> Search();

// Whether the configuration lets a message go along. Without one a toast says that it was sent.
bool TakesMessage();
// `listType` names the list that the player acts from, or is empty.
RoutineOf<Answer> AskToBeFriends(FailureCaptions captions, std::string UID, std::string listType);
}  // namespace PlayerRequests
