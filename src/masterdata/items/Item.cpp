/*
 * Works out when an owned item expires and whether a list shows it.
 */
#include "masterdata/items/Item.h"

#include "masterdata/items/ItemData.h"

DateTime Item::GetEndTime() const {
  // The smallest date stands for not parsed yet. Once another date is kept, a changed text is not
  // read again.
  if (endTime_ == DateTime::MinValue && !endTime.empty()) {
    endTime_ = DateTime::Parse(endTime).value_or(DateTime::MinValue);
  }
  return endTime_;
}

bool Item::CanDisplay(const std::vector<std::string>& filterList, bool isDisplayZero,
                      const ItemInformation* info, bool isIntersection) const {
  return info && (isDisplayZero || amount >= 1) && info->CanDisplay(filterList, isIntersection);
}
