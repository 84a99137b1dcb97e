// Whole numbers that grow by steps: action points by player level, costs by the number of uses. The
// record that names a curve knows what its steps and values mean.
#pragma once

#include "masterdata/GroupedTable.h"

struct CurveInformation {
  int type = 0;
  int ordinal = 0;
  int param = 0;
  FIELDS(CurveInformation, void, type, ordinal, param)
};

class CurveData : public GroupedTable<CurveInformation, int> {
 public:
  static CurveData& GetInstance() { return Singleton<CurveData>(); }
  CurveData() : GroupedTable("CurveData", [](const CurveInformation& info) { return info.type; }) {}

  std::vector<RecordPtr<CurveInformation>> GetDataInfos(int type) const { return GetGroup(type); }
  // A miss is logged.
  RecordPtr<CurveInformation> GetDataInfo(int type, int ordinal) const;
};
