// The place of one object in the drawing order: what everything in it had when it was first seen,
// and how far it has been lifted since.
#pragma once

#include <limits>
#include <map>
#include <optional>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/objects/ComponentType.h"

class UIViewFlow;

struct UIViewFlowInfo {
  static constexpr int kNone = std::numeric_limits<int>::max();

  // Sorting orders; a panel has a depth too.
  struct Orders {
    std::vector<int> sorting;
    std::optional<int> depth;
  };

  // Reads everything in the object. What `previous` knows keeps the orders that it had then.
  UIViewFlowInfo(Object& object, UIViewFlow* viewFlow, const UIViewFlowInfo* previous);

  bool Overlaps(const UIViewFlowInfo& below) const;
  // Moves everything in the object, as one block, just above what lies below.
  void LiftAbove(const UIViewFlowInfo& below, Object& object);
  // Back to the orders that everything had at first.
  void PutBack(Object& object);
  // Takes in what has been added since, at the height of the rest.
  void LiftNewcomers(Object& object);
  void CleanupDestroyedEntries();

  Ref<UIViewFlow> viewFlow;
  int originLowestSortingOrder = kNone, originLowestDepth = kNone;
  int originToppestSortingOrder = -kNone - 1, originToppestDepth = -kNone - 1;
  // Where it reaches now.
  int openingToppestSortingOrder = -kNone - 1, openingToppestDepth = -kNone - 1;

  // By the component, and for those that share one place by their kind and group.
  std::unordered_map<uint64_t, Orders> ordersOfComponent;
  std::map<std::pair<std::string_view, int>, Orders> ordersOfGroup;

 private:
  struct Part;
  Orders* Known(const Part& part);
  Orders& Remember(const Part& part);
  void Shift(Object& object, int sortingOrder, int depth);
};

// The parts of one kind on objects with the same number share the place of the first of them.
class UIViewFlowGroupID : public Component {
 public:
  int groupID = 0;

 private:
  FIELDS(UIViewFlowGroupID, Component, groupID)
};

// What is on this object keeps its place when its screen is lifted.
class IgnoreUIViewFlow : public Component {
  FIELDS(IgnoreUIViewFlow, Component)
};

// The same for everything on this object and below it.
class IgnoreUIViewFlowGroup : public Component {
  FIELDS(IgnoreUIViewFlowGroup, Component)
};
