// Tells what happens in a battle in turns: as an entry of the event log, by which a replay is
// checked, and as a line on the screen. Turn 3 begins with "t0p3;", and a hit of 250 on the card
// 1012 with the asset id a7 is "t102c1012#a7d250;".
#pragma once

#include <optional>
#include <string>

class TurnBaseBattleUIBase;
class TurnUnit;
struct BuffInformation;
struct SkillInformation;

enum class BtLogType {
  turnStart = 0,
  pskill = 1,
  reverseAction = 2,
  mskill = 3,
  buff_recoverHP = 10,
  buff_recoverMP = 11,
  buff_loseHP = 12,
  buff_loseMP = 13,
  buff_cantMove = 14,
  buff_self = 15,
  buff_ridicule = 16,
  skill = 100,
  recoverHP = 101,
  damage = 102,
  addBuff = 103,
  reduceBuff = 104,
  kill = 105,
  recover = 106,
  miss = 107,
};

struct TurnEvent {
  BtLogType type;
  const TurnUnit* unit = nullptr;
  const SkillInformation* skill = nullptr;
  const BuffInformation* buff = nullptr;
  std::optional<int> amount;
  int turn = 0;
  // The guild master is named by her card's id alone.
  bool isGuildMaster = false;
};

class TurnLog {
 public:
  TurnLog(std::string& entries, TurnBaseBattleUIBase& ui) : entries_(entries), ui_(ui) {}

  void LogBattle(const TurnEvent& event);
  // Lines on the screen that the event log does not have.
  void PrintHPLock(const TurnUnit& unit, const BuffInformation& buff);
  void PrintHint(const std::string& text);

 private:
  void Append(const TurnEvent& event);
  void Print(const TurnEvent& event);

  std::string& entries_;
  TurnBaseBattleUIBase& ui_;
};
