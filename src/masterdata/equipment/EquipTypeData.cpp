/*
 * Splits the kinds of equipment by whether they are marked as no equipment, as records or as bare
 * ids. Passing false gives the ones that are worn.
 */
#include "masterdata/equipment/EquipTypeData.h"

REGISTER_TABLE(EquipTypeData, "EquipType.json");

std::vector<RecordPtr<EquipTypeInformation>> EquipTypeData::GetDataInfos(bool isntEquipment) const {
  return FindAll(
      [&](const EquipTypeInformation& type) { return type.isntEquipment == isntEquipment; });
}

std::vector<int> EquipTypeData::GetNotEquipmentID(bool isntEquipment) const {
  std::vector<int> ids;
  for (const auto& type : GetDataInfos(isntEquipment)) ids.push_back(type->id);
  return ids;
}
