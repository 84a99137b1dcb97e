// What the places of a ranking give.
#pragma once

#include <string>
#include <vector>

#include "masterdata/GroupedTable.h"
#include "masterdata/items/GiftContents.h"

struct RewardRankInformation : GiftContents {
  // Named by the event.
  std::string type;
  // The first and the last place; 0: none.
  int rankStart = 0, rankEnd = 0;
  FIELDS(RewardRankInformation, GiftContents, type, rankStart, rankEnd)
};

class RewardRankData : public GroupedTable<RewardRankInformation, std::string> {
 public:
  static RewardRankData& GetInstance() { return Singleton<RewardRankData>(); }
  RewardRankData()
      : GroupedTable("RewardRank", [](const Information& info) { return info.type; }) {}

  std::vector<RecordPtr<Information>> GetDataInfos(const std::string& type) const {
    return GetGroup(type);
  }
};
