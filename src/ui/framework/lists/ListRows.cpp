/*
 * Turns a requested place into a scroll position and reaches a container's Arrangement for
 * ordering and reading its rows; a container that is null or has none is passed over.
 */
#include "ui/framework/lists/ListRows.h"

#include "engine/values/TextFormat.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/widgets/ScrollView.h"

namespace {
// Along one axis, from 0 at its start. Only content that begins at a side can be placed by a share.
float Share(float pivot, const Ref<ScrollBar>& bar, float toValue) {
  // Without a bar, or with centred content, the pivot itself serves as the share.
  if (!bar || (pivot != 0 && pivot != 1)) return pivot;
  // A value outside 0 to 1, such as the default -1, means the bar's present place.
  if (toValue < 0 || toValue > 1) return bar->Value();
  // With pivot 1 the direction is reversed: 0.25 becomes 0.75.
  return pivot == 0 ? toValue : 1 - toValue;
}
}  // namespace

void PlaceList(ScrollView& view, int toTop, float toValue) {
  switch (toTop) {
    case kListToStart:
      return view.ResetPosition();
    case kListToShare:
      // The vertical pivot is turned round first, so content with pivot 1 in y takes toValue
      // unchanged.
      return view.SetDragAmount({Share(view.contentPivot.x, view.horizontalScrollBar, toValue),
                                 Share(1 - view.contentPivot.y, view.verticalScrollBar, toValue)});
    case kListToEnd:
      return view.SetDragAmount({view.DragAmount().x, 1});
    default:
      return;
  }
}

std::string DefaultUID(int counter) { return Format("{0:000000}", counter); }

void SetRowOrder(WidgetContainer* container, const Arrangement::Comparison& order) {
  auto* arrangement = container ? container->GetComponent<Arrangement>() : nullptr;
  if (arrangement) arrangement->SetOrder(order);
}

std::vector<Object*> SortedRows(const WidgetContainer* container) {
  const auto* arrangement = container ? container->GetComponent<Arrangement>() : nullptr;
  return arrangement ? arrangement->ChildList() : std::vector<Object*>();
}
