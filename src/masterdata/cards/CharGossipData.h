// The gossip that the characters tell, one scene after the other.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/settings/ProjectConfig.h"
#include "masterdata/GroupedTable.h"

struct CharGossipInformation {
  int cardID = 0;
  // How much gossip the card must have told before this.
  int counter = 0;
  // The story scene.
  std::string eventName;
  ProjectConfig::EVENT_TYPE isAdult = ProjectConfig::EVENT_TYPE::NORMAL;
  FIELDS(CharGossipInformation, void, cardID, counter, eventName, isAdult)
};

class CharGossipData : public GroupedTable<CharGossipInformation, int> {
 public:
  static CharGossipData& GetInstance() { return Singleton<CharGossipData>(); }
  CharGossipData()
      : GroupedTable("CharGossip", [](const CharGossipInformation& info) { return info.cardID; }) {}

  std::vector<RecordPtr<CharGossipInformation>> GetDataInfos(int cardID) const;
  RecordPtr<CharGossipInformation> GetDataInfo(int cardID, int counter) const;
  RecordPtr<CharGossipInformation> GetDataInfo(std::string_view eventName) const;
};
