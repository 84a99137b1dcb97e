// The record behind an id or a reward line, also as its own type where it is a card, a piece of
// equipment or an item.
#pragma once

#include "masterdata/SerialDataInfo.h"

struct BaseDataInfo {
  BaseDataInfo() = default;
  explicit BaseDataInfo(int id);
  // `originID` is the id of the thing that a reward line came from, 0 when there is none.
  BaseDataInfo(int id, int originID);

  RecordPtr<SerialDataInfo> originInfo;
  RecordPtr<CardInformation> cardInfo;
  RecordPtr<EquipmentInformation> equipInfo;
  RecordPtr<ItemInformation> itemInfo;
  RecordPtr<CardInformation> origin_cardInfo;
  RecordPtr<EquipmentInformation> origin_equipInfo;
};
