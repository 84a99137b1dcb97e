// Which of their lines characters may say at a moment.
#pragma once

#include <string>
#include <vector>

#include "masterdata/cards/CharLinesData.h"

struct CardInformation;

namespace VoiceLines {
using Lines = CharLinesData::Infos;

// In the lobby: on birthdays, the first time each day, only of the birthday; else anything, with
// what fits the hour and the season. `spTime` is the season as a TimePeriod in JSON.
Lines AtHome(const CardInformation& card, Lines lines, const std::string& spTime);
// Lines about what was made; the general ones when there are none.
Lines AfterCrafting(Lines lines, const std::vector<int>& rewardIDs);
}  // namespace VoiceLines
