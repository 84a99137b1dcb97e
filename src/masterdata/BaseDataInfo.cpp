#include "masterdata/BaseDataInfo.h"

#include "masterdata/CardData.h"
#include "masterdata/EquipmentData.h"
#include "masterdata/ItemData.h"
#include "masterdata/QualificationData.h"
#include "masterdata/Stuff.h"

RecordPtr<SerialDataInfo> SerialDataInfo::GetDataInfoByID(int id) {
  RecordPtr<CardInformation> cardInfo;
  RecordPtr<ItemInformation> itemInfo;
  RecordPtr<QualificationInformation> qualifyInfo;
  RecordPtr<EquipmentInformation> equipInfo;
  return GetDataInfoByID(id, cardInfo, itemInfo, qualifyInfo, equipInfo);
}

RecordPtr<SerialDataInfo> SerialDataInfo::GetDataInfoByID(
    int id, RecordPtr<CardInformation>& cardInfo, RecordPtr<ItemInformation>& itemInfo,
    RecordPtr<QualificationInformation>& qualifyInfo, RecordPtr<EquipmentInformation>& equipInfo) {
  cardInfo = nullptr;
  itemInfo = nullptr;
  qualifyInfo = nullptr;
  equipInfo = nullptr;
  switch (GetDataTypeByID(id)) {
    case Type::CARD:
      return cardInfo = CardData::GetInstance().GetDataInfo(id);
    case Type::ITEM:
      return itemInfo = ItemData::GetInstance().GetDataInfo(id);
    case Type::QUALIFY:
      return qualifyInfo = QualificationData::GetInstance().GetDataInfo(id);
    case Type::EQUIPMENT:
      return equipInfo = EquipmentData::GetInstance().GetDataInfo(id);
    default:
      return nullptr;
  }
}

BaseDataInfo::BaseDataInfo(int id) {
  RecordPtr<QualificationInformation> qualifyInfo;
  originInfo = SerialDataInfo::GetDataInfoByID(id, cardInfo, itemInfo, qualifyInfo, equipInfo);
}

BaseDataInfo::BaseDataInfo(const Stuff& stuff) : BaseDataInfo(stuff.id) {
  if (stuff.originID <= 0) return;
  RecordPtr<ItemInformation> itemInfo;
  RecordPtr<QualificationInformation> qualifyInfo;
  SerialDataInfo::GetDataInfoByID(stuff.originID, origin_cardInfo, itemInfo, qualifyInfo,
                                  origin_equipInfo);
}
