/*
 * Waits until the list has stopped refreshing, and one frame more, then focuses the row if list
 * and row still exist and the row is active.
 */
#include "ui/framework/lists/FocusRow.h"

#include "ui/framework/lists/BaseScrollView.h"

namespace {
Routine Focus(Ref<BaseScrollView> list, Ref<Object> row) {
  co_await Until([list] { return !list || !list->refreshing; });
  co_await NextFrame();
  if (list && row && row->IsActive()) list->FocusItem(*row, false, 0);
}
}  // namespace

void FocusWhenLaidOut(BaseScrollView& list, Object& row) { StartRoutine(Focus(list, row)); }
