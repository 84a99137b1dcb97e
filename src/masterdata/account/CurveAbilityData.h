// Stats that grow by steps: what equipment gains by enhancement, and the bonuses of collections,
// libraries and potentials. A curve is named by a pair of types.
#pragma once

#include <utility>

#include "masterdata/GroupedTable.h"
#include "masterdata/skills/AbilityStatus.h"

struct CurveAbilityInformation : AbilityStatus::ForInt {
  int type1 = 0;
  int type2 = 0;
  int ordinal = 0;
  FIELDS(CurveAbilityInformation, AbilityStatus::ForInt, type1, type2, ordinal)
};

class CurveAbilityData : public GroupedTable<CurveAbilityInformation, std::pair<int, int>> {
 public:
  static CurveAbilityData& GetInstance() { return Singleton<CurveAbilityData>(); }
  CurveAbilityData()
      : GroupedTable("CurveAbility", [](const CurveAbilityInformation& info) {
          return std::pair(info.type1, info.type2);
        }) {}

  std::vector<RecordPtr<CurveAbilityInformation>> GetDataInfos(int type1, int type2) const {
    return GetGroup({type1, type2});
  }
  // A curve without that step is nothing unusual.
  RecordPtr<CurveAbilityInformation> GetDataInfo(int type1, int type2, int ordinal) const;
};
