// The record behind an id or a reward line, also as its own type where it is a card, a piece of
// equipment or an item.
#pragma once

#include "masterdata/SerialDataInfo.h"

struct Stuff;

struct BaseDataInfo {
  BaseDataInfo() = default;
  explicit BaseDataInfo(int id);
  explicit BaseDataInfo(const Stuff& stuff);

  RecordPtr<SerialDataInfo> originInfo;
  RecordPtr<CardInformation> cardInfo;
  RecordPtr<EquipmentInformation> equipInfo;
  RecordPtr<ItemInformation> itemInfo;
  // What the reward was before the server converted it.
  RecordPtr<CardInformation> origin_cardInfo;
  RecordPtr<EquipmentInformation> origin_equipInfo;
};
