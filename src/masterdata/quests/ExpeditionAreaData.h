// The areas of the idle map, on which the idle expeditions lie.
#pragma once

#include "masterdata/quests/AreaInformation.h"

struct ExpeditionAreaInformation : AreaInformation {
  bool CanOpenArea(const QuestProgress* progress = nullptr) const override;

  // The quest area that belongs to it.
  int questAreaID = -1;
  FIELDS(ExpeditionAreaInformation, AreaInformation, questAreaID)
};

class ExpeditionAreaData : public AreaTable<ExpeditionAreaInformation> {
 public:
  static ExpeditionAreaData& GetInstance() { return Singleton<ExpeditionAreaData>(); }
  ExpeditionAreaData() : AreaTable("ExpeditionArea") {}

  RecordPtr<Information> GetDataInfoByQuestArea(int areaID) const;
};
