// What can be trained in a card beyond its level: each potential raises stats, and some open a slot
// for equipment.
#pragma once

#include <vector>

#include "masterdata/GroupedTable.h"
#include "masterdata/SerialDataInfo.h"

struct CardPotentialInformation : SerialDataInfo {
  // The `potentialType` of the cards that have it.
  int type = 0;
  int maxLevel = 0;
  // The materials for the next level, taken at the present one.
  int refineType = 0;
  // The stats that the levels give (CurveAbilityData).
  int curveAbilityType1 = 0, curveAbilityType2 = 0;
  // The slot that it opens, and at which level.
  int unlockEquipmentIndex = 0, unlockEquipmentLevel = 0;
  FIELDS(CardPotentialInformation, SerialDataInfo, type, maxLevel, refineType, curveAbilityType1,
         curveAbilityType2, unlockEquipmentIndex, unlockEquipmentLevel)
};

class CardPotentialData : public GroupedTable<CardPotentialInformation, int> {
 public:
  static CardPotentialData& GetInstance() { return Singleton<CardPotentialData>(); }
  CardPotentialData()
      : GroupedTable("Expedition", [](const CardPotentialInformation& info) { return info.type; }) {
  }

  // A type without any is logged.
  std::vector<RecordPtr<CardPotentialInformation>> GetDataInfosByType(int type) const;
};
