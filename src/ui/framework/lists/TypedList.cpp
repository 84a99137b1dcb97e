/*
 * Ends a fill once its layout is done, and keeps the empty hint and the row order for the lists
 * built on it.
 */
#include "ui/framework/lists/TypedList.h"

#include "engine/widgets/Label.h"

REGISTER_COMPONENT(TypedList);

Routine TypedList::EndFill(std::function<void()> endCallback, int toTop, float toValue) {
  const Ref<TypedList> self(this);
  // Remembered before the wait: if another fill starts meanwhile, the numbers differ and neither
  // hint nor callback runs for this one.
  const int fill = fills_;
  co_await RefreshFlow(toTop, toValue);
  if (!self || fill != fills_) co_return;
  SetEmptyHint(_counter);
  if (endCallback) endCallback();
}

void TypedList::SetEmptyHint(int listSize, const std::string& hint) {
  if (!HintEmptyLabel) return;
  HintEmptyLabel->SetActive(listSize < 1);
  if (!hint.empty()) HintEmptyLabel->SetText(hint);
}

void TypedList::SetSort(Arrangement::Comparison sortFunc) {
  isSorted_ = true;
  SetRowOrder(Grid.Get(), sortFunc);
}
