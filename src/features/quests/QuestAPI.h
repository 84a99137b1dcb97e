// What is asked about quests. The replies are in net/BattleReplies.h.
#pragma once

#include <string>
#include <vector>

#include "net/Request.h"

struct MopupInfomation;

namespace ServerAPI {

inline constexpr Query<> GetAreaListAndProgress{"GetAreaListAndProgress"};
bool MopUpBattle(const std::vector<MopupInfomation>& list, const std::string& type, int teamID,
                 callback_sro cb);

}  // namespace ServerAPI
