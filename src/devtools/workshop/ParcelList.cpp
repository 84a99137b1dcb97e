/*
 * Fills a long recycled list with generated parcels and keeps count of those aboard. A tap on a
 * row reaches CarryAboard through the list, while TakeNext marks several at once; both end in
 * ShowChange, which refreshes rows and tally. Rows and list share the Parcel objects, so a changed
 * flag shows at the next refresh.
 */
#include "devtools/workshop/ParcelList.h"

#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(ParcelRow);
REGISTER_COMPONENT(ParcelList);

namespace {
// Steps that share no factor with the number of goods, so that neighbours differ.
constexpr size_t kGoodsStep = 7;
constexpr int kMostInAParcel = 12, kCountStep = 5;
constexpr float kGoStrength = 7;
}  // namespace

// Sets every widget anew, the tick included, because a recycled row still shows its previous
// parcel.
void ParcelRow::Show(const std::shared_ptr<Parcel>& parcel) {
  parcel_ = parcel;
  SetupUID(Format("{0:0000}", parcel->number));
  picture_->SetSpriteName(parcel->goods->picture);
  tick_->SetSpriteName(parcel->isAboard ? "tick-on" : "tick-off");
  name_->SetText(parcel->goods->name);
  number_->SetText(Format("Parcel {0:N0}", parcel->number));
  count_->SetText(Format("×{0}", parcel->count));
}

void ParcelRow::Take() {
  if (auto* owner = dynamic_cast<ParcelList*>(handleUI())) owner->CarryAboard(*parcel_);
}

void ParcelList::started() {
  // Without goods the remainder below would divide by zero, so the list stays unbuilt.
  if (goods_.empty()) return;
  for (int i = 0; i < total_; ++i) {
    const Goods& goods = goods_[static_cast<size_t>(i) * kGoodsStep % goods_.size()];
    // Runs from 1 to 12: the first parcels hold 1, 6, 11 and 4.
    const int count = 1 + i * kCountStep % kMostInAParcel;
    // Numbers start at 1, indices at 0. The parcel points into goods_, which must not change its
    // size from here on.
    parcels_.push_back(std::make_shared<Parcel>(Parcel{i + 1, &goods, count}));
  }
  // Gives the rows the owner that ParcelRow::Take asks for.
  list_->RecycleGrid->RegistHandleUIClass(this);
  list_->CreateRecycle(
      MakeDataList(parcels_), ComponentTypeOf<ParcelRow>(),
      [](const DataList& parcels, int index, UIRecycleObjectBase& row, Panel*) {
        static_cast<ParcelRow&>(row).Show(EntryOf<std::shared_ptr<Parcel>>(parcels, index));
      });
  ShowTally();
}

void ParcelList::CarryAboard(Parcel& parcel) {
  // A second tap changes nothing, which keeps aboard_ equal to the number of marked parcels.
  if (parcel.isAboard) return;
  parcel.isAboard = true;
  ++aboard_;
  ShowChange(parcel);
}

void ParcelList::TakeNext(int count) {
  const Parcel* last = nullptr;
  for (const auto& parcel : parcels_) {
    if (parcel->isAboard) continue;
    // Only waiting parcels count. With 1 and 3 aboard, a count of 2 takes 2 and 4 and stops at 5.
    // A count of 0 takes none, and `last` stays null.
    if (count-- == 0) break;
    parcel->isAboard = true;
    ++aboard_;
    last = parcel.get();
  }
  if (!last) return;
  ShowChange(*last);
  // The number, used as an index, points one past the last parcel taken: after parcel 12, index 12
  // is parcel 13.
  GoTo(last->number);
}

void ParcelList::GoTo(int index) {
  list_->ScrollView->SpringWithinBounds(list_->RecycleGrid->PlaceOfCell(index, 0) * -1,
                                        kGoStrength);
}

void ParcelList::ShowChange(const Parcel& last) {
  remark_->SetText(last.goods->text);
  list_->RecycleGrid->RefreshData();
  ShowTally();
}

void ParcelList::ShowTally() {
  progress_->SetValue(static_cast<float>(aboard_) / static_cast<float>(total_));
  tally_->SetText(Format("{0:N0} of {1:N0} aboard", aboard_, total_));
}
