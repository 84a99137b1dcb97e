// What every upgrade costs: enhancing, limit breaks, awakenings, learning. The upgraded record
// names the refine type; the row is that of the level which the upgrade starts from.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "masterdata/GroupedTable.h"
#include "masterdata/items/Stuff.h"

struct SerialDataInfo;

struct RefineInformation {
  // The lines with an amount. Some ids are placeholders, which RefineData::GetRefineRequire
  // resolves.
  std::vector<Stuff> GetAllRequire() const;

  int type = 0;
  int enhanceValue = 0;
  int id_require1 = 0, amount_require1 = 0;
  int id_require2 = 0, amount_require2 = 0;
  int id_require3 = 0, amount_require3 = 0;
  int id_require4 = 0, amount_require4 = 0;
  int id_require5 = 0, amount_require5 = 0;
  int id_require6 = 0, amount_require6 = 0;
  FIELDS(RefineInformation, void, type, enhanceValue, id_require1, amount_require1, id_require2,
         amount_require2, id_require3, amount_require3, id_require4, amount_require4, id_require5,
         amount_require5, id_require6, amount_require6)
};

class RefineData : public GroupedTable<RefineInformation, int> {
 public:
  static RefineData& GetInstance() { return Singleton<RefineData>(); }
  RefineData()
      : GroupedTable("EquipRefine", [](const RefineInformation& info) { return info.type; }) {}

  // All levels of a type; a type without any is logged.
  std::vector<RecordPtr<RefineInformation>> GetDataInfo(int type) const;
  RecordPtr<RefineInformation> GetDataInfo(int type, int enhanceValue, bool showWarning) const;
  // The highest level that a type's upgrades start from.
  int GetEnhanceMax(int type) const;

  // What the upgrade of that record asks for, placeholders resolved; nothing when there is no such
  // upgrade. `builds` are the two affixes of an upgraded piece of equipment. `overwriteExtraIDs`
  // takes the place of the record's own extra requirements, by their number from 1.
  std::vector<Stuff> GetRefineRequire(const SerialDataInfo& target, int type, int enhanceValue,
                                      const std::vector<int>& builds = {},
                                      const std::map<int, int>* overwriteExtraIDs = nullptr) const;

  // Whether another copy of the upgraded thing is asked for.
  static bool IsRequireHadOwn(int selfID, const std::vector<Stuff>& requires_);
};
