// The emblems and backgrounds out of which guilds make their flags.
#pragma once

#include <string>
#include <vector>

#include "masterdata/Table.h"

enum class KnightFlagType { main = 1, background = 2 };

struct KnightFlagInformation {
  // Unique among those of its type.
  int id = 0;
  KnightFlagType type = KnightFlagType::main;
  std::string bundleName, atlasName, iconName;
  FIELDS(KnightFlagInformation, void, id, type, bundleName, atlasName, iconName)
};

class KnightFlagData : public Table<KnightFlagInformation> {
 public:
  static KnightFlagData& GetInstance() { return Singleton<KnightFlagData>(); }
  KnightFlagData() : Table("KnightFlagData") {}

  // A miss is logged.
  RecordPtr<Information> GetDataInfo(int id, KnightFlagType type) const;
  std::vector<RecordPtr<Information>> GetDataInfos(KnightFlagType type) const;
};
