/*
 * Looks up VIP perks by type, by level, or by both, each time walking all records, as they have no
 * `id` to be indexed by.
 */
#include "masterdata/account/VIPCurveData.h"

#include "engine/values/TextFormat.h"

REGISTER_TABLE(VIPCurveData, "VIPCurve.json");

VIPCurveData::Infos VIPCurveData::GetDataInfos(TYPE type) const {
  return FindAll([type](const Information& perk) { return perk.type == type; });
}

// The first match in file order wins if a type has two records for one level.
RecordPtr<VIPCurveInformation> VIPCurveData::GetDataInfo(TYPE type, int ordinal) const {
  auto found = FindFirst(
      [&](const Information& perk) { return perk.type == type && perk.ordinal == ordinal; });
  if (!found) {
    LogWarning(Format("Missing CurveData Information. type:{0}, ordinal:{1}",
                      static_cast<int>(type), ordinal));
  }
  return found;
}

// All perks of one VIP level, whatever their type; empty and without a warning when there are
// none.
VIPCurveData::Infos VIPCurveData::GetDataInfoByLevel(int ordinal) const {
  return FindAll([ordinal](const Information& perk) { return perk.ordinal == ordinal; });
}
