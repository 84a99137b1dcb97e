/*
 * Turns a refine type and a level into the things that an upgrade costs. The lookups find the row,
 * GetAllRequire gathers its columns that have an amount, and GetRefineRequire replaces placeholder
 * ids by those of the target, its extra requirements or its affixes. Lines read straight from a
 * row still hold placeholders, so a comparison by id such as IsRequireHadOwn needs the resolved
 * ones.
 */
#include "masterdata/equipment/RefineData.h"

#include <algorithm>

#include "engine/values/TextFormat.h"
#include "masterdata/equipment/BuildData.h"

REGISTER_TABLE(RefineData, "Refine.json");

namespace {

// Ids in a requirement that stand for something of the upgraded thing.
enum Placeholder {
  kExtraRequire = 1,
  kTargetItself = 2,
  kFirstAffix = 3,
  kSecondAffix = 4,
  kFirstItem = 1001,
};

// The order here is the order of the lines, and with it the order in which extra requirements are
// numbered.
constexpr std::pair<int RefineInformation::*, int RefineInformation::*> kRequires[] = {
    {&RefineInformation::id_require1, &RefineInformation::amount_require1},
    {&RefineInformation::id_require2, &RefineInformation::amount_require2},
    {&RefineInformation::id_require3, &RefineInformation::amount_require3},
    {&RefineInformation::id_require4, &RefineInformation::amount_require4},
    {&RefineInformation::id_require5, &RefineInformation::amount_require5},
    {&RefineInformation::id_require6, &RefineInformation::amount_require6},
};

}  // namespace

std::vector<Stuff> RefineInformation::GetAllRequire() const {
  std::vector<Stuff> lines;
  for (const auto& [id, amount] : kRequires) {
    if (this->*amount != 0) lines.emplace_back(this->*id, this->*amount);
  }
  return lines;
}

std::vector<RecordPtr<RefineInformation>> RefineData::GetDataInfo(int type) const {
  auto rows = GetGroup(type);
  if (rows.empty()) LogWarning("Missing EquipRefine Information: " + std::to_string(type));
  return rows;
}

RecordPtr<RefineInformation> RefineData::GetDataInfo(int type, int enhanceValue,
                                                     bool showWarning) const {
  auto row = FindInGroup(
      type, [&](const RefineInformation& info) { return info.enhanceValue == enhanceValue; });
  if (!row && showWarning) {
    LogWarning(
        Format("Missing EquipRefine Information [type]{0} [enhance]{1}", type, enhanceValue));
  }
  return row;
}

int RefineData::GetEnhanceMax(int type) const {
  // Starting at 0 makes a type without rows give 0; rows for the levels 0 to 9 give 9.
  int max = 0;
  for (const auto& row : GetDataInfo(type)) max = std::max(max, row->enhanceValue);
  return max;
}

std::vector<Stuff> RefineData::GetRefineRequire(const SerialDataInfo& target, int type,
                                                int enhanceValue, const std::vector<int>& builds,
                                                const std::map<int, int>* overwriteExtraIDs) const {
  auto row = GetDataInfo(type, enhanceValue, true);
  if (!row) return {};

  constexpr int kNothing = -1;
  // One count runs through the target and its affixes: when a row lists the ids 1, 3 and 4 and
  // both affixes are found, the target is asked for extra 1, the first affix for 2 and the second
  // for 3. Resolving a line twice would shift the numbers.
  int extraCount = 1;
  auto extraOf = [&](const SerialDataInfo& info) {
    return info.GetExtraRequireByCount(extraCount++, overwriteExtraIDs);
  };
  auto resolve = [&](int id) {
    if (id == kExtraRequire) return extraOf(target);
    if (id == kTargetItself) return target.id;
    if ((id == kFirstAffix || id == kSecondAffix) && builds.size() >= 2) {
      auto build = BuildData::GetInstance().GetDataInfo(builds[id - kFirstAffix]);
      return build ? extraOf(*build) : kNothing;
    }
    // An affix placeholder without two builds also ends here and drops its line, as does any other
    // id below 1001.
    return id >= kFirstItem ? id : kNothing;
  };

  std::vector<Stuff> lines;
  for (const Stuff& line : row->GetAllRequire()) {
    int id = resolve(line.id);
    if (id != kNothing) lines.emplace_back(id, line.amount);
  }
  return lines;
}

bool RefineData::IsRequireHadOwn(int selfID, const std::vector<Stuff>& requires_) {
  return std::ranges::count(requires_, selfID, &Stuff::id) > 0;
}
