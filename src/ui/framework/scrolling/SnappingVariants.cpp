/*
 * Keeps centring from taking the view past the content's edge, by a limit that is worked out while
 * it is zero and then kept.
 */
#include "ui/framework/scrolling/SnappingVariants.h"

#include <algorithm>

#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"

REGISTER_COMPONENT(UICenterOnChildLite);
REGISTER_COMPONENT(UIFocusOnChild);

Vec2 UICenterOnChildLite::Reachable(const ScrollView& view, Vec2 place) {
  if (limit.Length() < 1e-5f && view.GetPanel()) {
    // Content 1000 wide in a view of 400 gives 300 to either side.
    limit = (view.Bounds().size - view.GetPanel()->ViewSize()) * 0.5f;
  }
  // Content that is smaller than the view stays in its middle.
  const auto held = [](float at, float most) { return most > 0 ? std::clamp(at, -most, most) : 0; };
  return {held(place.x, limit.x), held(place.y, limit.y)};
}
