/*
 * Finds one step of an ability curve: the pair of types picks the group, and the ordinal picks the
 * step in it.
 */
#include "masterdata/account/CurveAbilityData.h"

REGISTER_TABLE(CurveAbilityData, "CurveAbility.json");

RecordPtr<CurveAbilityInformation> CurveAbilityData::GetDataInfo(int type1, int type2,
                                                                 int ordinal) const {
  return FindInGroup({type1, type2},
                     [&](const CurveAbilityInformation& step) { return step.ordinal == ordinal; });
}
