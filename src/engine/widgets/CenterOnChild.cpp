/*
 * Finds the page nearest to where a scroll view would come to rest and springs the view until that
 * page stands at the resting point. While enabled, it is entered in the parent view's centering_.
 * Recenter chooses by distance and drag, Step by counting from the centred page, and both end in
 * CenterOn. That one stores the page, starts the spring and tells onCenter at once, while
 * onFinished waits for the spring's callback.
 */
#include "engine/widgets/CenterOnChild.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/Log.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/WrapContent.h"

REGISTER_COMPONENT(CenterOnChild);

void CenterOnChild::enabled() {
  if (ScrollView* view = View()) view->centering_ = this;
}

void CenterOnChild::disabled() {
  ScrollView* view = View();
  // Another one may have entered itself since, and its entry has to stay.
  if (view && view->centering_ == this) view->centering_ = nullptr;
}

std::vector<Object*> CenterOnChild::Pages() const {
  if (const auto* arrangement = GetComponent<Arrangement>()) return arrangement->ChildList();
  std::vector<Object*> pages;
  for (Object* child : GetObject().Children()) {
    if (child->IsActiveSelf()) pages.push_back(child);
  }
  return pages;
}

void CenterOnChild::Recenter() {
  ScrollView* view = View();
  if (!view) {
    LogWarning(std::string(Type().Name()) +
               " requires ScrollView on a parent object in order to work");
    return SetEnabled(false);
  }
  const Object& holder = view->GetObject();
  // Pages still waiting to be laid out would be measured at their old places.
  Arrangement::RepositionPending(holder);
  // The holder still has some way to go, so the page that will end in the middle lies that much to
  // the other side: with the middle at 0 and 200 to go, it is the one at -200.
  const Vec2 middle = holder.ToLocal(RestingPoint(*view)).XY() - view->RemainingWay();
  const auto distance = [&](const Object* page) {
    return (holder.ToLocal(page->WorldPosition()).XY() - middle).Length();
  };
  const std::vector<Object*> pages = Pages();
  const auto nearest = std::min_element(
      pages.begin(), pages.end(), [&](auto* a, auto* b) { return distance(a) < distance(b); });
  if (nearest == pages.end()) return;
  const auto count = std::ssize(pages);
  // The drag turns a page only if the nearest is still the centred one; otherwise the distance has
  // already chosen a new page.
  const auto index = nearest - pages.begin() + (centered_ == *nearest ? DraggedPages(*view) : 0);
  // The index can be one step outside the list. Among 5 pages, wrapping turns -1 into 4 and 5 into
  // 0, while clamping gives 0 and 4.
  CenterOn(*pages[GetComponent<WrapContent>() ? (index + count) % count
                                              : std::clamp<ptrdiff_t>(index, 0, count - 1)]);
}

int CenterOnChild::DraggedPages(const ScrollView& view) const {
  if (nextPageThreshold == 0 || view.trail_.empty()) return 0;
  const ObjectTouch& touch = EventSystem::CurrentTouch();
  const Vec2 moved = touch.position - touch.start;
  // Only the rotation is applied, so the way stays in pixels and can be compared with the
  // threshold.
  const Vec3 way =
      Affine::FromPlace({}, GetObject().Rotation(), {1, 1, 1}).Direction({moved.x, moved.y});
  const float along = !view.CanMoveVertically()     ? way.x
                      : !view.CanMoveHorizontally() ? way.y
                                                    : way.Length();
  if (std::abs(along) <= std::abs(nextPageThreshold)) return 0;
  return along > 0 ? -1 : 1;
}

Vec3 CenterOnChild::RestingPoint(const ScrollView& view) const {
  const Vec2 middle = view.View().center;
  return view.GetObject().ToWorld({middle.x, middle.y});
}

void CenterOnChild::Step(int count) {
  const std::vector<Object*> pages = Pages();
  const auto now = std::find(pages.begin(), pages.end(), centered_.Get());
  if (pages.empty()) return;
  // Without a centred page among the active ones, counting starts at the first.
  const int index = now == pages.end() ? 0 : static_cast<int>(now - pages.begin());
  const int last = static_cast<int>(pages.size()) - 1;
  CenterOn(*pages[static_cast<size_t>(std::clamp(index + count, 0, last))]);
}

void CenterOnChild::CenterOn(Object& target) {
  ScrollView* view = View();
  if (!view) return;
  centered_ = target;
  const Object& holder = view->GetObject();
  // How far the holder has to move: a page at 300 and a resting point at 0 give -300.
  const Vec2 way = holder.ToLocal(RestingPoint(*view)).XY() -
                   Reachable(*view, holder.ToLocal(target.WorldPosition()).XY());
  // The spring may outlast this component, so the callback holds a Ref and checks it.
  view->SpringTo(holder.Position().XY() + way, springStrength, [self = Ref<CenterOnChild>(this)] {
    if (self) self->onFinished.Tell([&] { return self->Where(); });
  });
  onCenter.Tell([this] { return Where(); }, target);
}
