// Which quests the player has won, and the quests that something asks for before it opens.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"

// By area and quest, both in decimal: the stars earned. A quest with any was won.
using QuestProgress = OrderedMap<std::string, OrderedMap<std::string, std::vector<int>>>;

bool IsQuestPassed(const QuestProgress& progress, std::string_view areaID, int questID);

// By area in decimal: the quests of that area that have to be won.
using PreBattle = OrderedMap<std::string, std::vector<int>>;

// -1, which no area has, for a key that is no number.
int ToAreaID(std::string_view key);
