// The points that a player uses up: action points, tickets, plays of the day. Each record tells how
// they come back, by themselves or for a price.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "masterdata/SerialDataInfo.h"

struct BattleMapInformation;

struct DefPointInformation : SerialDataInfo {
  // The record's id.
  enum class Type {
    none = 0,
    ap = 1,
    tp_castle = 10,
    tp_playercpu = 11,
    tp_player3v3 = 12,
    sp_battletimes = 21,
    sp_randomgoods = 22,
    sp_playercpulist = 23,
    sp_knightcontribute = 24,
    sp_player3v3list = 25,
    sp_battleareatimes = 26,
    sp_quickidlegame = 27,
    sp_social_gift = 28,
  };

  // Under which the refills are counted, "recover_5_2" with the parameters 5 and 2.
  std::string GetPlayLogKey(const std::vector<int>& params = {}) const;
  // How many the player has; -1, which is logged, for points that nobody keeps. Plays are those of
  // the quest.
  int GetPointByInfo(const BattleMapInformation* questInfo) const;
  // How many a refill brings.
  int GetRecoverPointByInfo(const BattleMapInformation* questInfo) const;
  // What refilling is called.
  std::string GetActionName() const;

  // The name of its kind.
  std::string key;
  // The profile holds them; others are worked out.
  bool isPoint = false;
  std::string recover_type;
  // Seconds for each.
  int recover_value = 0;
  // "fixed", or else the maximum is that of the player's level on the curve `max_value`.
  std::string max_type;
  int max_value = 0;
  // After a refill there may be so many.
  int max_limit = 0;
  // "curve": the price of a refill depends on how many were bought.
  std::string consume_rule;
  // Refills in each period; -1: any number.
  int consume_limit = 0;
  // The price of a refill, or its curve.
  int consume_value = 0;
  // What a refill adds; -1: all plays of the quest.
  int consume_times = 0;
  std::string playLogKey;
  LanguageTable actionName;
  FIELDS(DefPointInformation, SerialDataInfo, key, isPoint, recover_type, recover_value, max_type,
         max_value, max_limit, consume_rule, consume_limit, consume_value, consume_times,
         playLogKey, actionName)
};

class DefPointData : public Table<DefPointInformation> {
 public:
  using Type = Information::Type;

  static DefPointData& GetInstance() { return Singleton<DefPointData>(); }
  DefPointData() : Table("DefPointData") {}

  // A miss is logged.
  RecordPtr<Information> GetDataInfo(std::string_view key) const;
  RecordPtr<Information> GetDataInfo(Type type) const;
};

// Those that templates name.
constexpr std::string_view kPointNames[] = {"none", "ap"};
constexpr auto& NamesOf(DefPointData::Type) { return kPointNames; }
