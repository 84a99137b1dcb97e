// The affixes of equipment. A piece has up to two, shown in front of its name. What an affix with a
// grade gives differs from piece to piece: each client works it out from the piece's instance id,
// so nobody stores it and all battles agree on it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "masterdata/SerialDataInfo.h"
#include "masterdata/Table.h"
#include "masterdata/skills/AbilityStatus.h"

struct Asset;
class Label;

struct BuildInformation : SerialDataInfo, AbilityStatus::ForInt {
  // What the affix gives the piece of that instance id.
  AbilityStatus::ForDouble GetStatus_base(std::string_view hashKey) const;
  // One stat of it.
  double BuildRandom(std::string_view ability, std::string_view hashKey, double origValue,
                     bool isInt) const;
  bool AbilityHasFloat() const { return grade >= 0; }

  // So many worn pieces whose first affix is this one make it active for their card.
  int conditionNumber = 0;
  std::vector<int> buffID;
  // Below 0 the affix gives no stats, at 0 those written here; above 0 they vary in so many steps.
  int grade = -1;
  FIELDS(BuildInformation, SerialDataInfo, conditionNumber, buffID, grade, ABILITY_STATS)
};

class BuildData : public Table<BuildInformation> {
 public:
  static BuildData& GetInstance() { return Singleton<BuildData>(); }
  BuildData() : Table("Build") {}

  // None, without a word, for ids of 0 and less: most pieces have no affix.
  RecordPtr<BuildInformation> GetDataInfo(int id) const;
  // In the order of the table, each once.
  std::vector<RecordPtr<BuildInformation>> GetDataInfos(const std::vector<int>& builds) const {
    return FindByIDs(builds);
  }
  // The stats that a piece has from its affixes.
  AbilityStatus::ForDouble GetStatus(const Asset& equip) const;

  std::string GetPrefixName(int buildID, int buildID_suffix) const;
  // Writes the affixes' names into `prefixLabel` and makes room for them in `origName`. False, and
  // the label is hidden, when there is nothing to write. With `zeroIsRandom` an affix of 0 is one
  // that the piece has yet to draw.
  bool SetPrefixName_byID(Label* origName, Label* prefixLabel, int buildID, int buildID_suffix,
                          bool zeroIsRandom = false) const;
  bool SetPrefixName_byAsset(Label* origName, Label* prefixLabel, const Asset* equip) const;
  static bool HasBuildID(int buildID, int buildID_suffix, bool zeroIsRandom = false);
};
