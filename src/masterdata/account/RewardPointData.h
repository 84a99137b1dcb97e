// The ranks that players reach by points in an event or an arena, and what each rank gives.
#pragma once

#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/GroupedTable.h"
#include "masterdata/items/GiftContents.h"

struct RewardPointInformation : GiftContents {
  std::string GetRankName() const;

  // Named by the event.
  std::string type;
  int level = 0;
  // From points to the level, in ExpCurveData. That of the type's first rank counts.
  int curve = 0;
  LanguageTable rank;
  std::string atlasName, iconName;
  FIELDS(RewardPointInformation, GiftContents, type, level, curve, rank, atlasName, iconName)
};

class RewardPointData : public GroupedTable<RewardPointInformation, std::string> {
 public:
  static RewardPointData& GetInstance() { return Singleton<RewardPointData>(); }
  RewardPointData()
      : GroupedTable("RewardPoint", [](const Information& info) { return info.type; }) {}

  std::vector<RecordPtr<Information>> GetDataInfos(const std::string& type) const {
    return GetGroup(type);
  }
  // The rank that so many points reach; null for an unknown type.
  RecordPtr<Information> GetDataInfo(const std::string& type, int point) const;
};
