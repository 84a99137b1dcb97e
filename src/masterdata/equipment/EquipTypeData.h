// The kinds of equipment, and things that are handled like equipment without being worn.
#pragma once

#include <vector>

#include "masterdata/SerialDataInfo.h"
#include "masterdata/Table.h"

struct EquipTypeInformation : SerialDataInfo {
  // Not worn: gives its card no stats, and has a detail screen of its own.
  bool isntEquipment = false;
  // Gives the card the weapon that it shows in battle.
  bool isWeapon = false;
  FIELDS(EquipTypeInformation, SerialDataInfo, isntEquipment, isWeapon)
};

class EquipTypeData : public Table<EquipTypeInformation> {
 public:
  static EquipTypeData& GetInstance() { return Singleton<EquipTypeData>(); }
  EquipTypeData() : Table("EquipType") {}

  std::vector<RecordPtr<EquipTypeInformation>> GetDataInfos(bool isntEquipment) const;
  std::vector<int> GetNotEquipmentID(bool isntEquipment) const;
};
