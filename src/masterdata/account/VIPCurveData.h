// What each VIP level gives its player.
#pragma once

#include <vector>

#include "masterdata/Table.h"
#include "masterdata/items/GiftContents.h"

// The gifts are those for reaching the level.
struct VIPCurveInformation : GiftContents {
  enum class TYPE {
    // The highest one, `param2`.
    BattleSpeed = 0,
    // `param1` more.
    EquipLimit = 1,
    FriendLimit = 2,
    // Those in `param3`.
    ShopDailyExtraContent = 3,
    ShopWeeklyExtraContent = 4,
    // The item `param1`, a title.
    ExtraTitle = 5,
    // The items in `param3`.
    LoginBonusExtraContent = 6,
    // `param1` more.
    GuildSkillSPExtraAdd = 7,
    GuildPointExtraAdd = 8,
    // So many, `param1`.
    PresetPage = 9,
  };

  TYPE type = TYPE::BattleSpeed;
  // The VIP level.
  int ordinal = 0;
  int param1 = -1;
  double param2 = -1;
  std::vector<int> param3;
  FIELDS(VIPCurveInformation, GiftContents, type, ordinal, param1, param2, param3)
};

class VIPCurveData : public Table<VIPCurveInformation> {
 public:
  using TYPE = Information::TYPE;
  using Infos = std::vector<RecordPtr<Information>>;

  static VIPCurveData& GetInstance() { return Singleton<VIPCurveData>(); }
  VIPCurveData() : Table("VIPCurve") {}

  Infos GetDataInfos(TYPE type) const;
  // A miss is logged.
  RecordPtr<Information> GetDataInfo(TYPE type, int ordinal) const;
  Infos GetDataInfoByLevel(int ordinal) const;
};
