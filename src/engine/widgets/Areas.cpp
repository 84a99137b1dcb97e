/*
 * Measures objects as upright rectangles and brings these from one object's space into another's
 * by way of the world. AreaOf measures a single object, while ContentArea and ContentBelow walk
 * the tree with a Content that collects the union of what they meet. Union and Overlap work on
 * edges and turn the result back into a centre and a size.
 */
#include "engine/widgets/Areas.h"

#include <algorithm>

#include "engine/widgets/Panel.h"
#include "engine/widgets/Surroundings.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/WidgetContainer.h"

namespace {
const Panel* ClippingPanelOn(const Object& object) {
  const Panel* panel = object.Get<Panel>();
  return panel && panel->clipping ? panel : nullptr;
}

Rect Around(const Affine& toSpace, const Rect& area) {
  return AreaAround(CornersOf(area, toSpace));
}

struct Content {
  Affine toSpace;
  // Stays empty until the first part comes. Starting from a zero rectangle would draw the origin
  // into each result.
  std::optional<Rect> area;

  void Add(const Object& object, const Rect& part) {
    // From the object's space to the world, and from there to the space asked for.
    const Rect there = Around(toSpace * object.World(), part);
    area = area ? Union(*area, there) : there;
  }

  void AddAll(const Object& object) {
    const WidgetContainer* container = object.Get<WidgetContainer>();
    const std::optional<Rect> whole = container ? container->WholeArea() : std::nullopt;
    // A container that knows its whole area answers for its children too, so they are not visited.
    if (whole) return Add(object, *whole);
    const Rect own = AreaOf(object);
    // Only an object with neither width nor height is left out; one with a single side of 0 still
    // counts.
    if (own.size != Vec2()) Add(object, own);
    if (!ClippingPanelOn(object)) AddChildren(object);
  }

  void AddChildren(const Object& object) {
    for (const Object* child : object.Children()) {
      // The check is on children only, so the object that the walk begins with counts even when it
      // is inactive.
      if (child->IsActiveSelf()) AddAll(*child);
    }
  }
};
}  // namespace

Rect AreaOf(const Object& object) {
  // A widget goes before a clipping panel, and that before the plain size, which is centred on the
  // object's origin.
  if (const Widget* widget = object.Get<Widget>()) return widget->Area();
  if (const Panel* panel = ClippingPanelOn(object)) return panel->FinalClip();
  return {{}, object.Size()};
}

Rect AreaIn(const Object& space, const Object& object, const Rect& area) {
  return Around(space.World().Inverse() * object.World(), area);
}

std::optional<Rect> ContentArea(const Object& space, const Object& object) {
  Content content{space.World().Inverse(), {}};
  content.AddAll(object);
  return content.area;
}

std::optional<Rect> ContentBelow(const Object& object) {
  Content content{object.World().Inverse(), {}};
  // Starts with the children, so neither the object's own area nor its own clipping plays a part.
  content.AddChildren(object);
  return content.area;
}

Rect Union(const Rect& a, const Rect& b) {
  // A gap between the two is included: 0 to 10 and 20 to 30 give 0 to 30, with centre 15 and width
  // 30.
  const float left = std::min(a.Left(), b.Left()), right = std::max(a.Right(), b.Right());
  const float bottom = std::min(a.Bottom(), b.Bottom()), top = std::max(a.Top(), b.Top());
  return {{(left + right) / 2, (bottom + top) / 2}, {right - left, top - bottom}};
}

Rect Overlap(const Rect& a, const Rect& b) {
  const float left = std::max(a.Left(), b.Left()), right = std::min(a.Right(), b.Right());
  const float bottom = std::max(a.Bottom(), b.Bottom()), top = std::min(a.Top(), b.Top());
  // Without the limit, 0 to 10 and 20 to 30 would give a width of -10. With it the width is 0, and
  // the centre lies at 20.
  const Vec2 size{std::max(0.f, right - left), std::max(0.f, top - bottom)};
  return {{left + size.x / 2, bottom + size.y / 2}, size};
}
