/*
 * Keeps a panel's clip area and its place in the painter's list. The area follows from the
 * object's size or a fixed rectangle, shifted by the scroll offset, and the core and the world
 * corners are derived from it.
 */
#include "engine/widgets/Panel.h"

#include "engine/loop/Time.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/PanelMesh.h"
#include "engine/widgets/Surroundings.h"

REGISTER_COMPONENT(Panel);

Panel::Panel() : mesh_(std::make_unique<PanelMesh>()), serial_(Painter::NextSerial()) {}
// Runs while the mesh still exists, for Release reads the widgets from it to pass them on.
Panel::~Panel() { Painter::Release(*this); }

void Panel::SetClipOffset(Vec2 offset) {
  if (offset == clipOffset_) return;
  clipOffset_ = offset;
  onClipMove.Tell([this] { return GetObject().Path() + " (scrolled)"; }, *this);
}

Rect Panel::FinalClip() const {
  // Only a size of zero in both directions stands for the object's own; the centre counts either
  // way.
  Rect area = clipArea.size == Vec2{} ? Rect{clipArea.center, GetObject().Size()} : clipArea;
  area.center = area.center + clipOffset_;
  return area;
}

Rect Panel::Core() const {
  const Rect clip = FinalClip();
  // A clip from 0 to 200 with soft edges of 20 left and 30 right has its core from 20 to 170.
  const Vec2 low{clip.Left() + softEdges.left, clip.Bottom() + softEdges.bottom};
  const Vec2 high{clip.Right() - softEdges.right, clip.Top() - softEdges.top};
  return {(low + high) * 0.5f, high - low};
}

std::array<Vec3, 4> Panel::WorldCorners() const {
  return CornersOf(FinalClip(), GetObject().World());
}

// Widgets that are shown already had another panel until now.
void Panel::created() { Painter::Resettle(GetObject()); }
void Panel::JoinLists() {
  shownSince_ = Time::SeenNow();
  Painter::Add(*this);
}
void Panel::LeaveLists() { Painter::Remove(*this); }
