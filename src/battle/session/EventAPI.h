// What is asked about arenas and events, by their type, on the way into their battles. The replies
// are in net/BattleReplies.h.
#pragma once

#include <string>

#include "net/Request.h"

struct Castle;

namespace ServerAPI {

inline constexpr Query<std::string> GetPVPInfo{"GetPVPInfo", {"type"}};
// Brings new opponents.
inline constexpr Request<std::string> RefreshPVPInfo{"RefreshPVPInfo", {"type"}};
// Whoever looks in takes part, which may bring benefits.
inline constexpr Request<std::string> GetCampaignInfo{"GetCampaignInfo", {"type"}};
bool EnterPVP(const std::string& type, const std::string& targetUID, callback_sro cb);
// For practice; also against one of the opponent's castles, unless that is -1.
bool EnterPVP(const std::string& type, const std::string& targetUID, int castleID, bool isSimulate,
              callback_sro cb);
inline constexpr Request<std::string, int, int, bool> EnterPVE{
    "EnterPVE", {"type", "id", "questID", "isSimulate"}};
inline constexpr Query<> GetCastle{"GetCastle"};
inline constexpr Request<Castle> EditCastle{"EditCastle", {"castle"}};

}  // namespace ServerAPI
