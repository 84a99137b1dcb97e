/*
 * Walks the nodes along their requireID links, up from a line's root to lay out a chain and down
 * from a node to find what must be learned with it. The price of the downward walk, set against
 * what the player owns, gives a node's state.
 */
#include "features/expeditions/tree/LampTree.h"

#include <algorithm>
#include <utility>

#include "engine/values/Contains.h"

namespace LampTree {
namespace {
bool Holds(const Nodes& nodes, int id) {
  return std::ranges::any_of(nodes, [id](const Node& node) { return node->id == id; });
}
}  // namespace

Nodes ChainOf(int line) {
  const Nodes all = YggdrasillData::GetInstance().FindAll(
      [line](const YggdrasillInformation& node) { return node.line == line; });
  // The root is the first node whose required node is not on this line.
  const auto root =
      std::ranges::find_if(all, [&](const Node& node) { return !Holds(all, node->requireID); });
  Nodes chain;
  // The Holds test ends the walk if the links form a ring.
  for (Node node = root == all.end() ? nullptr : *root; node && !Holds(chain, node->id);) {
    chain.push_back(node);
    // Of several that require it, the last one.
    const auto next = std::find_if(all.rbegin(), all.rend(),
                                   [&](const Node& other) { return other->requireID == node->id; });
    node = next == all.rend() ? nullptr : *next;
  }
  return chain;
}

Nodes LearnList(const Node& node, const std::vector<int>& learnedIDs) {
  Nodes list = {node};
  // If 3 requires 2, 2 requires 1 and 1 is learned, node 3 gives {3, 2}.
  for (int id = node->requireID; id >= 0 && !Contains(learnedIDs, id) && !Holds(list, id);) {
    const Node before = YggdrasillData::GetInstance().Find(id);
    if (!before) break;
    list.push_back(before);
    id = before->requireID;
  }
  return list;
}

int64_t CostOf(const Nodes& nodes) {
  int64_t cost = 0;
  // A negative price counts as nothing.
  for (const Node& node : nodes) cost += std::max(0, node->consumeNeed);
  return cost;
}

State StateOf(const Node& node, const std::vector<int>& learnedIDs, int owned) {
  if (Contains(learnedIDs, node->id)) return State::Learned;
  return CostOf(LearnList(node, learnedIDs)) > owned ? State::Locked : State::Unlearned;
}
}  // namespace LampTree
