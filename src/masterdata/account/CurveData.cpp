/*
 * Finds one step of a number curve by its ordinal within the group of its type, and logs a miss
 * with both numbers.
 */
#include "masterdata/account/CurveData.h"

#include "engine/values/TextFormat.h"

REGISTER_TABLE(CurveData, "Curve.json");

RecordPtr<CurveInformation> CurveData::GetDataInfo(int type, int ordinal) const {
  auto found =
      FindInGroup(type, [&](const CurveInformation& step) { return step.ordinal == ordinal; });
  if (!found) {
    LogWarning(Format("Missing CurveData Information. type:{0}, ordinal:{1}", type, ordinal));
  }
  return found;
}
