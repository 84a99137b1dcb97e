// Which quests the player has won, and the quests that something asks for before it opens.
#pragma once

#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"

// By area and quest, both in decimal: the stars earned. A quest with any was won.
using QuestProgress = OrderedMap<std::string, OrderedMap<std::string, std::vector<int>>>;

// By area in decimal: the quests of that area that have to be won.
using PreBattle = OrderedMap<std::string, std::vector<int>>;
