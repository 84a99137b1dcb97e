// How often a quest can still be played today. Its area may limit that, and so may the quest.
#pragma once

#include <string>

struct BattleAreaInformation;
struct BattleMapInformation;

constexpr int kNoPlayLimit = -1;

// By the tighter of both limits, and never below 0.
int PlaysLeft(const BattleMapInformation& quest);
// "2/5", by the quest's own limit.
std::string PlaysLeftText(const BattleMapInformation& quest);
// The same in words, for an area.
std::string PlaysLeftText(const BattleAreaInformation& area);

// A dialog on what the limit is made of. Nothing without a limit.
void ExplainPlayLimit(const BattleMapInformation& quest);
void ExplainPlayLimit(const BattleAreaInformation& area);
