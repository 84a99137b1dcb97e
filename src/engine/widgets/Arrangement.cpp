/*
 * Collects arrangements that ask for new places and runs them together in the layout phase of the
 * frame. RepositionLater enters one in a shared waiting list; the phase first holds the anchors,
 * then arranges from the deepest object up. RepositionPending does the same early for one part of
 * the tree, and Reposition does it at once for a single object.
 */
#include "engine/widgets/Arrangement.h"

#include <algorithm>

#include "engine/Singleton.h"
#include "engine/loop/FrameLoop.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/ScrollView.h"

REGISTER_COMPONENT(WidgetContainer);
REGISTER_COMPONENT(Arrangement);

namespace {
using Waiting = std::vector<Ref<Arrangement>>;

int DepthInTree(const Object& object) {
  int depth = 0;
  for (const Object* at = object.Parent(); at; at = at->Parent()) ++depth;
  return depth;
}

// Inner ones first, because the outer ones ask for their sizes.
void RepositionAll(const Waiting& arrangements) {
  std::vector<std::pair<int, Ref<Arrangement>>> byDepth;
  for (const auto& arrangement : arrangements) {
    // Those destroyed while they waited are skipped.
    if (arrangement) byDepth.emplace_back(DepthInTree(arrangement->GetObject()), arrangement);
  }
  // Greater depth comes first, and equals keep the order in which they asked.
  StableSort(byDepth, [](const auto& a, const auto& b) { return a.first > b.first; });
  for (const auto& [depth, arrangement] : byDepth) {
    FrameLoop::Guard([&] { arrangement->Reposition(); }, [] { return "layout"; });
  }
}

const InPhase layout(FramePhase::Layout, [] {
  Anchor::HoldAll();
  // The list is emptied before the work begins, so what is asked for during it goes into a new
  // list and waits for the next layout phase.
  RepositionAll(std::exchange(Singleton<Waiting>(), {}));
});
}  // namespace

void Arrangement::Reposition() {
  // Cleared before arranging, so that a request made meanwhile is entered again and not swallowed.
  isPending_ = false;
  Arrange(ChildList());
  if (auto* view = GetObject().GetInParents<ScrollView>()) view->ContentChanged();
}

void Arrangement::RepositionLater() {
  // The mark gives back its old value, so a second request before the next Reposition adds no
  // entry.
  if (std::exchange(isPending_, true)) return;
  Singleton<Waiting>().push_back(this);
}

void Arrangement::RepositionPending(const Object& top) {
  Waiting& waiting = Singleton<Waiting>();
  Waiting inside;
  for (const auto& entry : waiting) {
    const Object* object = entry ? &entry->GetObject() : nullptr;
    if (object && (object == &top || object->IsChildOf(top))) inside.push_back(entry);
  }
  if (inside.empty()) return;
  // Taken off the list before they run, so a request that one of them makes meanwhile stays.
  // Entries elsewhere in the tree go on waiting.
  std::erase_if(waiting, [&](const auto& entry) {
    return std::find(inside.begin(), inside.end(), entry) != inside.end();
  });
  RepositionAll(inside);
}

std::vector<Object*> Arrangement::ChildList() const {
  std::vector<Object*> children;
  for (Object* child : GetObject().Children()) {
    if (child->IsActiveSelf()) children.push_back(child);
  }
  if (order_) {
    // The comparison gives a number as strcmp does, and the sort needs a yes or no. Children that
    // compare as equal keep their own order.
    StableSort(children, [this](Object* a, Object* b) { return order_(*a, *b) < 0; });
  }
  return children;
}
