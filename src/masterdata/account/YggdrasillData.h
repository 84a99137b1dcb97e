// The nodes of the account's ability tree. Each one that was learned raises one stat of all cards.
#pragma once

#include <string_view>
#include <vector>

#include "masterdata/Table.h"

struct YggdrasillInformation {
  // Whether it raises a rate, and by how much it raises what it does.
  bool ValueIsDouble() const;
  int GetIntValue() const;
  double GetDoubleValue() const;
  // The stat that it raises, "atk"; empty when it raises none.
  std::string_view GetAbilityKey() const;

  int id = 0;
  // The node that has to be learned first; below 0: none.
  int requireID = -1;
  // What learning it costs; 0 or less: nothing.
  int consumeNeed = 0;
  int hp = 0, atk = 0, def = 0, mag = 0, mdef = 0;
  double criRate = 0, criDamageRate = 0, skillPowerRate = 0;
  // Where it stands in the tree: its row, and its place along that.
  int line = 0, offset = 0;
  FIELDS(YggdrasillInformation, void, id, requireID, consumeNeed, hp, atk, def, mag, mdef, criRate,
         criDamageRate, skillPowerRate, line, offset)
};

class YggdrasillData : public Table<YggdrasillInformation> {
 public:
  using Infos = std::vector<RecordPtr<Information>>;

  static YggdrasillData& GetInstance() { return Singleton<YggdrasillData>(); }
  YggdrasillData() : Table("Yggdrasill") {}

  std::shared_ptr<const Records> GetDataInfos() const { return GetTable(); }
  Infos GetDataInfos(const std::vector<int>& ids) const { return FindByIDs(ids); }
};
