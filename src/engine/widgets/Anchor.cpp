/*
 * Keeps objects at the edges of a target rectangle. Anchors enter and leave one shared list, which
 * HoldAll goes through. Hold finds the target in the parent's space, adjusts a Span for each
 * direction, and then writes the size before the position, because the position depends on where
 * the area lies after resizing.
 */
#include "engine/widgets/Anchor.h"

#include "engine/widgets/Areas.h"
#include "engine/widgets/InterfaceRoot.h"

REGISTER_COMPONENT(Anchor);

namespace {
ActiveList<Anchor>& Shown() {
  static ActiveList<Anchor> anchors;
  return anchors;
}

// Where one direction of the object lies between its edges, as far as they are held.
struct Span {
  float low, high;

  // For a target from -200 to 200, the edge [0, 48] lies at -152 and [1, -48] at 152, which makes
  // a length of 304. With one edge held, the other follows at the old length, which is why that is
  // taken before anything moves.
  void Hold(std::optional<Vec2> from, std::optional<Vec2> to, float start, float end) {
    const float length = high - low;
    auto place = [&](Vec2 edge) { return start + (end - start) * edge.x + edge.y; };
    if (from) low = place(*from);
    if (to) high = place(*to);
    if (from && !to) high = low + length;
    if (to && !from) low = high - length;
  }
};
}  // namespace

void Anchor::JoinLists() { Shown().Add(*this); }
void Anchor::LeaveLists() { Shown().Remove(*this); }

void Anchor::HoldAll() {
  Shown().ForEach([](Anchor& anchor) { anchor.Hold(); });
}

// Needs a parent, which Hold checks first. A safe area without an InterfaceRoot above falls back
// to the named target, then to the nearest sized object above. If there is none, the area is empty
// and lies at the parent's origin.
Rect Anchor::TargetArea() const {
  const Object* parent = GetObject().Parent();
  if (safeArea) {
    const InterfaceRoot* root = GetObject().GetInParents<InterfaceRoot>();
    if (root) return AreaIn(*parent, root->GetObject(), root->SafeArea());
  }
  if (target) return AreaIn(*parent, *target, AreaOf(*target));
  for (const Object* above = parent; above; above = above->Parent()) {
    const Rect area = AreaOf(*above);
    if (area.size != Vec2()) return above == parent ? area : AreaIn(*parent, *above, area);
  }
  return {};
}

void Anchor::Hold() {
  Object& object = GetObject();
  if (!object.Parent()) return;
  const Rect area = TargetArea();
  const Rect own = AreaOf(object);
  const Vec2 position = object.Position().XY();
  // The area is relative to the object, so adding the position brings its edges into the parent's
  // space.
  Span x{position.x + own.Left(), position.x + own.Right()};
  Span y{position.y + own.Bottom(), position.y + own.Top()};
  x.Hold(left, right, area.Left(), area.Right());
  y.Hold(bottom, top, area.Bottom(), area.Top());

  const Vec2 size{x.high - x.low, y.high - y.low};
  if (size != own.size) object.SetSize(size);
  // The middle may lie elsewhere now.
  const Vec2 middle = AreaOf(object).center;
  // For a span from -152 to 152, an area centred on the object gives position 0; one whose middle
  // lies 152 to the right of it gives -152.
  const Vec3 place{(x.low + x.high) / 2 - middle.x, (y.low + y.high) / 2 - middle.y,
                   object.Position().z};
  if (place != object.Position()) object.SetPosition(place);
}
