// Experience curves: from the total experience of a player, a card or a bond to its level and back.
// Which curve a thing follows is told by its record.
#pragma once

#include <unordered_map>
#include <vector>

#include "masterdata/Table.h"

struct ExpCurveInformation {
  int curve = 0;
  int level = 0;
  // What ends this level and begins the next one.
  int totalExperience = 0;
  FIELDS(ExpCurveInformation, void, curve, level, totalExperience)
};

class ExpCurveData : public Table<ExpCurveInformation> {
 public:
  static ExpCurveData& GetInstance() { return Singleton<ExpCurveData>(); }
  ExpCurveData() : Table("ExpCurve") {}

  // The steps of a curve by rising experience; a curve without any is logged.
  const Records& GetDataInfos(int curve) const;

  // One above the last step for all experience beyond it; 1 for a curve without steps.
  int GetLevelByExp(int totalExp, int curve) const;
  // Where that level ends; that of the last step for all levels above it, 0 for those below.
  int GetTotalExpByLevel(int level, int curve) const;
  // The most with which somebody is still at that level.
  int GetMostExpOfLevel(int level, int curve) const;

  // How far the present level has come and how much of it there is. -1 stands for the first curve,
  // and for the level that the experience gives. At the highest level there is nothing left to
  // gain.
  int GetExpOfNowLevel(int curve, int experience, int level = -1) const;
  int GetExpOfNextLevel(int curve, int experience, int level = -1) const;
  // Both in one number: 1.25 is a quarter of level 2. Not finite at the highest level.
  double GetNowLevelRatioByExp(int curve, int experience, int level = -1) const;

 protected:
  void Loaded(Records& records) override;

 private:
  struct Progress {
    int level, gained, span;
  };
  Progress GetProgress(int curve, int experience, int level) const;

  std::unordered_map<int, Records> curves_;
};
