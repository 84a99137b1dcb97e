/*
 * Opens a screen with one card for each reward and fills it over several frames. Setup starts the
 * ShowList routine, which empties the list, makes the cards and hands them over together at the
 * end.
 */
#include "ui/framework/cells/UIRewardRes.h"

#include "core/scenes/CoRoutineHub.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(UIRewardRes);

namespace {
constexpr int kCellsPerFrame = 30;
}

void UIRewardRes::Setup(const std::string& titleKey, const std::vector<Stuff>* list, Action close,
                        Action ok) {
  closeCB = std::move(close);
  okCB = std::move(ok);
  if (!list || !scrollView) return Close();
  if (title && !titleKey.empty()) title->SetText(Caption::Get(titleKey));
  SetActive(true);
  scrollView->SetSort(BaseScrollView::SortByNumericNameAscending);
  CoRoutineHub::GetInstance().StartRoutine(ShowList(*list));
}

// Takes its own copy of the list, since the routine goes on after the caller has returned.
Routine UIRewardRes::ShowList(std::vector<Stuff> list) {
  const int request = ++request_;
  const Ref<UIRewardRes> self(this);
  // Tested after each wait. `self` comes first, because the other two are members of a screen that
  // may be gone by then.
  const auto isOver = [&] { return !self || !scrollView || request != request_; };
  co_await NextFrame();
  if (isOver()) co_return;
  ClearList();
  co_await NextFrame();
  std::vector<BaseScrollViewObject*> cells;
  for (const Stuff& stuff : list) {
    if (isOver()) co_return;
    const std::string number = std::to_string(stuff.id);
    BaseScrollViewObject* row = scrollView->CreateObject();
    auto* cell = row ? row->GetComponent<UITemplateCard>() : nullptr;
    if (!cell) {
      LogWarning((row ? "Didn't attach UIStuff script. (id: " : "Create object failed (id: ") +
                 number + ")");
      if (row) row->GetObject().Destroy();
      continue;
    }
    // Counts only the cells that were made, so a skipped reward leaves no gap in the numbers.
    const int index = static_cast<int>(cells.size());
    cell->Setup(index, stuff);
    row->SetupUID(Format(uidFormat, index));
    cells.push_back(row);
    // With 70 rewards it pauses after 30 and after 60.
    if (cells.size() % kCellsPerFrame == 0) co_await NextFrame();
  }
  co_await NextFrame();
  if (!isOver()) scrollView->MergeUpdate(cells, kListToStart);
}

void UIRewardRes::Close() {
  UIViewFlow::Close();
  ++request_;
  ClearList();
}

void UIRewardRes::OK() {
  // Calls a copy, which lives on if the callback replaces `okCB`.
  if (const Action callback = okCB) callback();
  SetActive(false);
  ++request_;
  ClearList();
}

void UIRewardRes::ClearList() {
  if (scrollView) scrollView->Clear();
}
