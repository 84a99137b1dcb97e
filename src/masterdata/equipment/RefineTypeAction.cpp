/*
 * Tries the refine types in their order and asks the account whether it can pay each line of the
 * row for that level.
 */
#include "masterdata/equipment/RefineTypeAction.h"

#include <algorithm>

#include "masterdata/AccountPort.h"
#include "masterdata/equipment/RefineData.h"

std::vector<Stuff> RefineTypeAction::GetReplaceStuff(const std::vector<int>& refineType,
                                                     int& refineIndex, int enhanceValue) {
  const auto& isEnough = AccountPort::Current().isItemEnough;
  refineIndex = -1;
  for (int type : refineType) {
    ++refineIndex;
    auto row = RefineData::GetInstance().GetDataInfo(type, enhanceValue, true);
    if (!row) continue;
    auto require = row->GetAllRequire();
    bool canPay = std::ranges::all_of(
        require, [&](const Stuff& line) { return isEnough(line.id, line.amount); });
    // The check of all lines also holds for an empty list, so a row that asks for nothing must be
    // passed over here.
    if (canPay && !require.empty()) return require;
  }
  return {};
}
