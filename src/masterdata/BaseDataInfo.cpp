/*
 * Looks up the record behind an id and keeps it in general form and by kind; for a Stuff, its
 * origin's card and equipment as well.
 */
#include "masterdata/BaseDataInfo.h"

#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/items/QualificationData.h"
#include "masterdata/items/Stuff.h"

BaseDataInfo::BaseDataInfo(int id) {
  RecordPtr<QualificationInformation> qualifyInfo;
  originInfo = SerialDataInfo::GetDataInfoByID(id, cardInfo, itemInfo, qualifyInfo, equipInfo);
}

BaseDataInfo::BaseDataInfo(const Stuff& stuff) : BaseDataInfo(stuff.id) {
  // An originID of 0 or less means no origin, and both origin fields stay empty.
  if (stuff.originID <= 0) return;
  BaseDataInfo origin(stuff.originID);
  origin_cardInfo = origin.cardInfo;
  origin_equipInfo = origin.equipInfo;
}
