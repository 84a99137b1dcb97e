/*
 * Moves all that an object draws as one block in the drawing order. The constructor walks the
 * object's tree through Part::EachIn, remembers the orders of each part and takes their lowest and
 * highest. LiftAbove and PutBack settle on one shift for the block, and Shift adds it to the
 * remembered orders, not to the present ones, so repeated lifts don't add up. Parts added later
 * are unknown to the record until LiftNewcomers takes them in.
 */
#include "ui/framework/screens/UIViewFlowInfo.h"

#include <algorithm>
#include <cstdint>
#include <unordered_map>

#include "engine/objects/Object.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Renderer.h"
#include "ui/framework/screens/Liftable.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(UIViewFlowGroupID);
REGISTER_COMPONENT(IgnoreUIViewFlow);
REGISTER_COMPONENT(IgnoreUIViewFlowGroup);

namespace {
// Orders wrap at 32 bits: an object without panels has depths at both ends of the range.
int Wrapped(int64_t order) { return static_cast<int>(order); }
// Worked out in 64 bits, where two ints cannot overflow, then cut to 32. When an object without
// panels is lifted to depth 6, its shift is 6 - 2147483647, and its top, -2147483648 plus that
// shift, wraps to 7, so the next screen still has a usable depth to go by.
int Difference(int a, int b) { return Wrapped(int64_t{a} - b); }
int Sum(int a, int b) { return Wrapped(int64_t{a} + b); }

// A screen has thousands of components, but of few types.
Liftable* AsLiftable(Component& component) {
  // Remembers by type whether the cast succeeds, so a type that can't be lifted is tried only
  // once; one that can is cast each time for its pointer.
  static std::unordered_map<const ComponentType*, bool> known;
  const auto [entry, isNew] = known.try_emplace(&component.Type());
  if (isNew) entry->second = dynamic_cast<Liftable*>(&component);
  return entry->second ? dynamic_cast<Liftable*>(&component) : nullptr;
}
}  // namespace

// One component that has a place in the drawing order.
struct UIViewFlowInfo::Part {
  Component* component = nullptr;
  // What it is, for the groups; empty when it has no such place.
  std::string_view kind;
  const UIViewFlowGroupID* group = nullptr;

  Part(Component& component, const UIViewFlowGroupID* group) : component(&component), group(group) {
    if ((panel_ = ComponentAs<Panel>(&component))) {
      kind = "panel";
    } else if ((renderer_ = ComponentAs<Renderer>(&component))) {
      kind = "renderer";
    } else if ((liftable_ = AsLiftable(component))) {
      kind = component.Type().Name();
    }
  }

  Orders Read() const {
    if (panel_) return {{panel_->Order()}, panel_->depth};
    if (renderer_) return {{renderer_->SortingOrder()}, {}};
    return {liftable_->SortingOrders(), {}};
  }

  void Write(const Orders& orders, int sortingShift, int depthShift) const {
    if (panel_) {
      // From here on the panel goes by a sorting order of its own, even when the shift is 0.
      panel_->useSortingOrder = true;
      panel_->sortingOrder = Sum(orders.sorting.front(), sortingShift);
      // The depth is there because orders are looked up by component, or by kind and group, so a
      // panel gets only what was read from a panel.
      panel_->depth = Sum(*orders.depth, depthShift);
    } else if (renderer_) {
      renderer_->SetSortingOrder(Sum(orders.sorting.front(), sortingShift));
    } else {
      std::vector<int> shifted = orders.sorting;
      for (int& order : shifted) order = Sum(order, sortingShift);
      liftable_->SetSortingOrders(shifted);
    }
  }

  bool IsLiftable() const { return liftable_; }

  template <typename Visit>
  static void EachIn(Object& object, const Visit& visit) {
    // Looks upward first, since the walk may start inside a branch that is to be left alone.
    if (!object.GetInParents<IgnoreUIViewFlowGroup>()) EachBelow(object, visit);
  }

 private:
  template <typename Visit>
  static void EachBelow(Object& object, const Visit& visit) {
    if (object.Get<IgnoreUIViewFlowGroup>()) return;
    // Only this object's own components are passed over; its children are still visited.
    if (!object.Get<IgnoreUIViewFlow>()) {
      const auto* group = object.Get<UIViewFlowGroupID>();
      for (Component* component : object.Components()) {
        const Part part(*component, group);
        // Other components must stop here, as Read and Write take whatever is neither panel nor
        // renderer for a Liftable.
        if (!part.kind.empty()) visit(part);
      }
    }
    for (Object* child : object.Children()) EachBelow(*child, visit);
  }

  Panel* panel_ = nullptr;
  Renderer* renderer_ = nullptr;
  Liftable* liftable_ = nullptr;
};

UIViewFlowInfo::UIViewFlowInfo(Object& object, UIViewFlow* viewFlow, const UIViewFlowInfo* previous)
    : viewFlow(viewFlow) {
  if (previous) {
    ordersOfComponent = previous->ordersOfComponent;
    ordersOfGroup = previous->ordersOfGroup;
    CleanupDestroyedEntries();
  }
  Part::EachIn(object, [this](const Part& part) {
    // For a part known from before, these are its first orders, not the lifted ones that it shows
    // now.
    const Orders& orders = Remember(part);
    for (int order : orders.sorting) {
      originLowestSortingOrder = std::min(originLowestSortingOrder, order);
      originToppestSortingOrder = std::max(originToppestSortingOrder, order);
    }
    if (!orders.depth) return;
    originLowestDepth = std::min(originLowestDepth, *orders.depth);
    originToppestDepth = std::max(originToppestDepth, *orders.depth);
  });
  openingToppestSortingOrder = originToppestSortingOrder;
  openingToppestDepth = originToppestDepth;
}

UIViewFlowInfo::Orders* UIViewFlowInfo::Known(const Part& part) {
  if (part.group) {
    auto found = ordersOfGroup.find({part.kind, part.group->groupID});
    return found == ordersOfGroup.end() ? nullptr : &found->second;
  }
  auto found = ordersOfComponent.find(part.component->InstanceID());
  return found == ordersOfComponent.end() ? nullptr : &found->second;
}

UIViewFlowInfo::Orders& UIViewFlowInfo::Remember(const Part& part) {
  if (Orders* known = Known(part)) return *known;
  if (part.group) return ordersOfGroup[{part.kind, part.group->groupID}] = part.Read();
  return ordersOfComponent[part.component->InstanceID()] = part.Read();
}

bool UIViewFlowInfo::Overlaps(const UIViewFlowInfo& below) const {
  // Meeting in either sorting order or depth is enough for a lift, which then shifts both.
  return below.openingToppestSortingOrder >= originLowestSortingOrder ||
         below.openingToppestDepth >= originLowestDepth;
}

void UIViewFlowInfo::LiftAbove(const UIViewFlowInfo& below, Object& object) {
  // If what lies below reaches order 12 and depth 30, a block with orders 10 to 14 and depths 50
  // to 60 shifts by 3 and by -19, to orders 13 to 17 and depths 31 to 41.
  Shift(object, Difference(Sum(below.openingToppestSortingOrder, 1), originLowestSortingOrder),
        Difference(Sum(below.openingToppestDepth, 1), originLowestDepth));
}

void UIViewFlowInfo::PutBack(Object& object) { Shift(object, 0, 0); }

void UIViewFlowInfo::Shift(Object& object, int sortingOrder, int depth) {
  openingToppestSortingOrder = Sum(originToppestSortingOrder, sortingOrder);
  openingToppestDepth = Sum(originToppestDepth, depth);
  Part::EachIn(object, [&](const Part& part) {
    if (const Orders* orders = Known(part)) part.Write(*orders, sortingOrder, depth);
  });
}

void UIViewFlowInfo::LiftNewcomers(Object& object) {
  CleanupDestroyedEntries();
  const int sortingShift = Difference(openingToppestSortingOrder, originToppestSortingOrder);
  const int depthShift = Difference(openingToppestDepth, originToppestDepth);
  Part::EachIn(object, [&](const Part& part) {
    // A group's newcomers take the place that the group has already.
    if (!part.group && Known(part)) return;
    const Orders& orders = Remember(part);
    part.Write(orders, sortingShift, depthShift);
    if (part.IsLiftable()) return;
    openingToppestSortingOrder =
        std::max(openingToppestSortingOrder, Sum(orders.sorting.front(), sortingShift));
    if (orders.depth) {
      openingToppestDepth = std::max(openingToppestDepth, Sum(*orders.depth, depthShift));
    }
  });
}

void UIViewFlowInfo::CleanupDestroyedEntries() {
  // Entries of groups stay, as they belong to a kind and a number and not to one component.
  std::erase_if(ordersOfComponent,
                [](const auto& entry) { return !Instance::IsAlive(entry.first); });
}
