/*
 * Finds gossip scenes by card, by card and counter, or by the name of the scene. The first two
 * look only within the card's group, while the name is searched in the whole table.
 */
#include "masterdata/cards/CharGossipData.h"

REGISTER_TABLE(CharGossipData, "CharGossip.json");

std::vector<RecordPtr<CharGossipInformation>> CharGossipData::GetDataInfos(int cardID) const {
  return GetGroup(cardID);
}

RecordPtr<CharGossipInformation> CharGossipData::GetDataInfo(int cardID, int counter) const {
  return FindInGroup(
      cardID, [counter](const CharGossipInformation& info) { return info.counter == counter; });
}

RecordPtr<CharGossipInformation> CharGossipData::GetDataInfo(std::string_view eventName) const {
  return FindFirst(
      [eventName](const CharGossipInformation& info) { return info.eventName == eventName; });
}
