// One skill of a battle unit, with its level and what is left of its cooldown.
#pragma once

#include <string>

#include "masterdata/Table.h"

class BattleUnitData;
struct SkillInformation;

struct BattleSkillData {
  // The first level of enhancement is 0.
  BattleSkillData(int id, int enhance);

  void Refresh();
  // One of its effects moves the user.
  bool IsSpecialMove() const { return isSpecialMove_; }
  bool CanUse(const BattleUnitData& unit) const;
  // The description, with what it does for that user in the battle that she is in.
  std::string GetInfo(const BattleUnitData& user, const BattleUnitData& healed) const;

  int ID = 0;
  int Enhance = 0;
  int CD = 0;
  double PowerRate = 0;
  // The skill's record, never null: an unknown skill has that of the plain hit.
  RecordPtr<SkillInformation> sdo;

 private:
  bool isSpecialMove_ = false;
};
