// The rules of the ability tree, without widgets. Its nodes hang in chains, one for each line, and
// learning one learns all before it as well.
#pragma once

#include <cstdint>
#include <vector>

#include "masterdata/account/YggdrasillData.h"

namespace LampTree {
using Node = RecordPtr<YggdrasillInformation>;
using Nodes = std::vector<Node>;
enum class State { Locked = 0, Unlearned = 1, Learned = 2 };

// From the line's root upwards. Nodes that the chain does not reach are left out.
Nodes ChainOf(int line);
// That node, then those before it down to the first one that is learned.
Nodes LearnList(const Node& node, const std::vector<int>& learnedIDs);
int64_t CostOf(const Nodes& nodes);
// Unlearned is what the player can pay for now.
State StateOf(const Node& node, const std::vector<int>& learnedIDs, int owned);
}  // namespace LampTree
