/*
 * Makes a few children serve a long list by moving those that scroll out at one end round to the
 * other. SortBasedOnScrollMovement finds the scroll view, collects the children and lays them out
 * in a row; after that each move of the panel's clip calls Wrap. Wrap lets WrapChild shift each
 * child by whole rounds towards the panel's centre, and the listener is told the new index so that
 * it can fill the child. Without a scroll view, its panel or a positive itemSize, view_ stays
 * unset and nothing wraps.
 */
#include "engine/widgets/WrapContent.h"

#include <cmath>
#include <utility>

#include "engine/values/Rounding.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"

REGISTER_COMPONENT(WrapContent);

namespace {
bool IsPressed(const Object& child, const ScrollView& view) {
  // Something inside the child counts too, such as a button in a row.
  const Object* pressed = view.IsPressed() ? EventSystem::CurrentTouch().pressed.Get() : nullptr;
  return pressed && (pressed == &child || pressed->IsChildOf(child));
}
}  // namespace

void WrapContent::started() {
  SortBasedOnScrollMovement();
  if (!view_) return;
  // Holds a Ref and tests it, since the panel may outlive this component.
  view_->GetPanel()->onClipMove = [self = Ref<WrapContent>(this)](Panel&) {
    if (self) self->Wrap();
  };
}

void WrapContent::SetOnInitializeItem(Initializing::Listener initializer) {
  onInitializeItem_ = std::move(initializer);
  // Children already laid out are filled at once; before the first sort there are none.
  for (int i = 0; i < std::ssize(children_); ++i) UpdateItem(i);
}

void WrapContent::SortBasedOnScrollMovement() {
  ScrollView* view = GetObject().GetInParents<ScrollView>();
  if (!view || !view->GetPanel() || itemSize <= 0) return;
  view_ = view;
  isHorizontal_ = view->movement == ScrollMovement::Horizontal;
  // A grid that holds the same children must not have the last word.
  Arrangement::RepositionPending(GetObject());
  // Those that Wrap has culled are shown again first, or hideInactive would take them for hidden
  // ones and drop them below.
  for (const Ref<Object>& child : std::exchange(children_, {})) {
    if (child && cullContent) child->SetActive(true);
  }
  for (Object* child : GetObject().Children()) {
    if (!hideInactive || child->IsActiveSelf()) children_.push_back(child);
  }
  for (int i = 0; i < std::ssize(children_); ++i) {
    const Vec2 place = StartPlace(i);
    children_[i]->SetPosition({place.x, place.y, 0});
    UpdateItem(i);
  }
  Wrap();
}

Vec2 WrapContent::StartPlace(int wrapIndex) const {
  const auto way = static_cast<float>(itemSize * wrapIndex);
  return isHorizontal_ ? Vec2{way, 0} : Vec2{0, -way};
}

int WrapContent::RealIndexAt(Vec2 place) const { return RangeIndexAt(Along({place.x, place.y})); }

int WrapContent::RangeIndexAt(float along) const {
  // Vertical lists grow downwards, so the sign turns: with itemSize 100, y = -300 is index 3.
  return RoundToInt((isHorizontal_ ? along : -along) / static_cast<float>(itemSize));
}

void WrapContent::UpdateItem(int wrapIndex) {
  Object* child = children_[wrapIndex].Get();
  if (!child) return;
  onInitializeItem_.Tell([&] { return child->Path() + " (scrolled in)"; }, *child, wrapIndex,
                         RealIndexAt(child->Position().XY()));
}

void WrapContent::Wrap() {
  if (!view_) return;
  const auto corners = view_->GetPanel()->WorldCorners();
  // One item of margin at each end, so that a child is active before it comes into view.
  const float low = Along(GetObject().ToLocal(corners[0])) - static_cast<float>(itemSize);
  const float high = Along(GetObject().ToLocal(corners[2])) + static_cast<float>(itemSize);
  bool isAllWithinRange = true;
  for (int i = 0; i < std::ssize(children_); ++i) {
    if (!children_[i]) continue;
    Object& child = *children_[i];
    if (!WrapChild(i, (low + high) / 2)) isAllWithinRange = false;
    // Read after WrapChild, which may have moved the child.
    const float along = Along(child.Position());
    // A child under a finger is left as it is, so that culling does not hide it in the middle of a
    // drag.
    if (cullContent && !IsPressed(child, *view_)) child.SetActive(along > low && along < high);
  }
  // The view is held within its panel only once the range has kept some child from going where it
  // was needed.
  view_->restrictWithinPanel = !isAllWithinRange;
  view_->ContentChanged();
}

bool WrapContent::WrapChild(int wrapIndex, float centre) {
  const auto span = static_cast<float>(Steps(static_cast<int>(children_.size())) * itemSize);
  if (span <= 0) return true;
  Object& child = *children_[wrapIndex];
  Vec3 place = child.Position();
  float& along = isHorizontal_ ? place.x : place.y;
  // As many rounds as it takes, or as the range allows.
  const int needed = RoundToInt((centre - along) / span);
  int rounds = needed;
  const auto isInRange = [&](int index) { return index >= minIndex && index <= maxIndex; };
  // Equal limits mean no limits. Otherwise rounds are taken back until the index fits or none is
  // left: with maxIndex 9, index 12 is refused and one round to index 7 is taken, so the answer is
  // false.
  while (minIndex != maxIndex && rounds != 0 &&
         !isInRange(RangeIndexAt(along + span * static_cast<float>(rounds)))) {
    rounds += needed > 0 ? -1 : 1;
  }
  if (rounds != 0) {
    along += span * static_cast<float>(rounds);
    child.SetPosition(place);
    UpdateItem(wrapIndex);
  }
  return rounds == needed;
}
