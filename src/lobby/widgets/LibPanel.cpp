/*
 * Collects all tips once on creation and lists them anew each time the panel is enabled. ShowRow
 * fills a row and numbers it for the sort; a click on the row comes back to OnTipClick, which
 * writes the details. Without a scroll view the panel closes itself.
 */
#include "lobby/widgets/LibPanel.h"

#include "core/scenes/CoRoutineHub.h"
#include "engine/objects/Object.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Toggle.h"
#include "lobby/widgets/LibObject.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(LibPanel);

void LibPanel::created() {
  if (!scrollView) return Close();
  scrollView->SetSort(BaseScrollView::SortByNumericNameAscending);
  tips = TipData::GetInstance().FindAll([](const TipInformation&) { return true; });
}

void LibPanel::enabled() {
  if (!scrollView) return Close();
  auto showRow = [self = Ref(this)](int index, const auto& tip, BaseScrollViewObject& row,
                                    bool& res) { res = self->ShowRow(index, tip, row); };
  CoRoutineHub::GetInstance().StartRoutine(scrollView->ShowList(tips, showRow, {}, 0, -1));
}

bool LibPanel::ShowRow(int index, const RecordPtr<TipInformation>& tip, BaseScrollViewObject& row) {
  auto* cell = row.GetComponent<LibObject>();
  if (!cell) {
    // A row without a LibObject cannot show a tip, so it is hidden and reported as not shown.
    row.SetActive(false);
    return false;
  }
  cell->Setup(tip, [self = Ref(this)](const TipInformation& chosen) { self->OnTipClick(chosen); });
  // Counting down turns the ascending sort round: index 0 becomes "9999" and index 12 "9987", so
  // later tips stand higher.
  row.SetupUID(Format("{0:0000}", 9999 - index));
  // The last one stands at the top and is open at first.
  const bool isLast = index + 1 == static_cast<int>(tips.size());
  auto* toggle = row.GetComponent<Toggle>();
  if (toggle && isLast) toggle->SetValue(true);
  return true;
}

void LibPanel::OnTipClick(const TipInformation& tip) {
  if (Caption) Caption->SetText(tip.GetCaption());
  if (Info_) Info_->SetText(tip.GetTip());
}

void LibPanel::Close() { SetActive(false); }
