/*
 * Walks from an object up through its parents and gathers how far it is faded and where it is
 * clipped. Of multiplies the alphas and narrows the clip with each enabled clipping panel; the
 * helpers at the end turn areas into world corners and those into upright rectangles.
 */
#include "engine/widgets/Surroundings.h"

#include <algorithm>

#include "engine/widgets/Areas.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

namespace {
Panel* PanelOn(const Object& object) {
  Panel* panel = object.Get<Panel>();
  return panel && panel->IsActiveAndEnabled() ? panel : nullptr;
}
}  // namespace

Surroundings Surroundings::Of(const Object& object) {
  Surroundings result;
  for (const Object* at = &object; at; at = at->Parent()) {
    const Widget* holder = at == &object ? nullptr : at->Get<Widget>();
    if (holder) result.alpha *= holder->Alpha();
    const Panel* panel = PanelOn(*at);
    if (!panel) continue;
    result.alpha *= std::clamp(panel->alpha, 0.f, 1.f);
    if (!panel->clipping) continue;
    const Rect clip = AreaAround(panel->WorldCorners());
    const bool isHard = panel->softEdges == Panel::Edges();
    const Rect core = isHard ? clip : AreaAround(CornersOf(panel->Core(), at->World()));
    // The first clipping panel sets the rectangles, since there is nothing yet to overlap with;
    // those above can only narrow them.
    result.clip = result.clipped ? Overlap(result.clip, clip) : clip;
    result.core = result.clipped ? Overlap(result.core, core) : core;
    result.clipped = true;
  }
  return result;
}

Panel* FindPanel(const Object& object) {
  for (const Object* at = &object; at; at = at->Parent()) {
    if (Panel* panel = at->Get<Panel>()) return panel;
  }
  return nullptr;
}

std::array<Vec3, 4> CornersOf(const Rect& area, const Affine& world) {
  return {world.Point({area.Left(), area.Bottom()}), world.Point({area.Left(), area.Top()}),
          world.Point({area.Right(), area.Top()}), world.Point({area.Right(), area.Bottom()})};
}

Rect AreaAround(const std::array<Vec3, 4>& corners) {
  // Starting from a corner and not from zero keeps the origin out. A square of side 10 turned by
  // 45 degrees gets a rectangle of about 14.1.
  Vec2 low = corners[0].XY(), high = low;
  for (Vec3 corner : corners) {
    low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
    high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
  }
  return {(low + high) * 0.5f, high - low};
}
