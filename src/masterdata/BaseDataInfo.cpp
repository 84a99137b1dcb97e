#include "masterdata/BaseDataInfo.h"

#include "masterdata/CardData.h"
#include "masterdata/EquipmentData.h"
#include "masterdata/ItemData.h"
#include "masterdata/QualificationData.h"
#include "masterdata/Stuff.h"

BaseDataInfo::BaseDataInfo(int id) {
  RecordPtr<QualificationInformation> qualifyInfo;
  originInfo = SerialDataInfo::GetDataInfoByID(id, cardInfo, itemInfo, qualifyInfo, equipInfo);
}

BaseDataInfo::BaseDataInfo(const Stuff& stuff) : BaseDataInfo(stuff.id) {
  if (stuff.originID <= 0) return;
  BaseDataInfo origin(stuff.originID);
  origin_cardInfo = origin.cardInfo;
  origin_equipInfo = origin.equipInfo;
}
