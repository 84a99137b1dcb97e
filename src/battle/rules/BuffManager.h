// The buffs of a battle: those laid on one unit, those that cover a stretch of the lane, and the
// map's own, which every unit has. Both battle engines lay, count down and remove them here.
#pragma once

#include <cstdint>
#include <unordered_map>
#include <utility>
#include <vector>

#include "masterdata/Table.h"

struct BuffInformation;

// Names a unit within a battle (BattleUnitData::Key). Nobody has the key 0.
using UnitKey = int;

struct Buff {
  int BuffID = 0;
  int LeftTurn = 0;
  // The turn or tick given when it was laid.
  int EndTime = 0;
  // For the shield buff 89904 the shield's points.
  int Stack = 0;
  UnitKey GiverID = 0;
  UnitKey OwnerID = 0;
  // Null for an id that the table lacks.
  const BuffInformation* record = nullptr;
};

struct FieldBuff {
  int buffID = 0;
  int pos = 0;
  int radius = 0;
  UnitKey giverID = 0;
  uint32_t fieldID = 0;
  // The side it affects, -1 for both.
  int faction = -1;
  const BuffInformation* record = nullptr;

  bool Reaches(int unitPos, int unitFaction) const;
};

class BuffManager {
 public:
  using FieldBuff = ::FieldBuff;

  static BuffManager& GetInstance();

  void Reset();
  // For the battle in turns, until the next Reset: a buff is laid with its turns left. On the lane
  // it has none, and ends by `EndTime`.
  void CountInTurns() { countsInTurns_ = true; }
  bool CountsInTurns() const { return countsInTurns_; }
  void SetGlobalBuff(const std::vector<int>& buffIDs);
  const std::vector<int>& GetGlobalBuff() const { return globalBuffs_; }

  void AddFieldBuff(UnitKey giver, uint32_t fieldID, int buffID, int pos, int radius, int faction);
  void RemoveFieldBuffOfGiver(UnitKey giver);
  void RemoveFieldBuff(uint32_t fieldID);
  std::vector<FieldBuff> GetFieldBuff(int pos, int faction) const;

  // What works on a unit: its own buffs in the order they were laid, one entry for each global
  // buff, and with a place on the lane one for each field buff that reaches it.
  std::vector<Buff> GetBuff(UnitKey owner) const;
  std::vector<Buff> GetBuff(UnitKey owner, int faction, int pos) const;
  // The stacks of the first such buff, 0 when there is none.
  int GetBuffCount(UnitKey owner, int buffID) const;
  // Also one without a stack: a `maxStack` of 0 takes them all when the buff is renewed.
  bool Holds(UnitKey owner, int buffID) const;

  // Whether one of its own buffs or of the map's keeps it from acting.
  bool IsStunned(UnitKey owner) const;

  // Lays that many stacks. False when there are none to lay or the owner resists the buff.
  bool AddBuff(UnitKey owner, int buffID, UnitKey giver, int maxStack, int turn, int addStack);
  // Lays one stack and answers whether it was added and whether it took another buff's place. A
  // buff also takes the place of the origin of its family and carries on that one's stacks.
  std::pair<bool, bool> AddBuff(UnitKey owner, int buffID, UnitKey giver, int maxStack, int turn);

  // One turn goes by, for everyone or for one owner; what has no turn left is removed.
  void UpdateTurn();
  void UpdateTurn(UnitKey owner);
  void UpdateTurn(UnitKey owner, int buffID, int turn);
  // Removes the owner's buffs that end at that time or before it.
  void UpdateTime(UnitKey owner, int time);

  bool RemoveBuff(UnitKey owner, int buffID);
  void RemoveBuff(UnitKey owner);
  bool RemoveBuffStack(UnitKey owner, int buffID, int stack);

  // Calls function(int buffID, const BuffInformation* record, int stack) for each entry of GetBuff,
  // without making the list. The record is null for an id that the table lacks.
  template <class Function>
  void ForEachBuff(UnitKey owner, int faction, int pos, Function function) const;

  // Counts every change, so that readers know when what they have summed up is out of date.
  uint32_t GetVersion() const { return version_; }
  bool HasFieldBuffs() const { return !fieldBuffs_.empty(); }

  // The table's record, looked up once for a battle; null for an unknown id.
  const BuffInformation* Record(int buffID) const;

 private:
  static constexpr int kNoFamily = 0;

  bool Resists(UnitKey owner, int buffID, int originID) const;
  // The first of the owner's stored buffs that is one of the two.
  std::vector<Buff>::iterator Find(UnitKey owner, int buffID, int originID = kNoFamily);
  // Takes the buff's place in the store, if there is one, and goes to the end of it.
  void Lay(std::vector<Buff>::iterator replaced, const Buff& buff);
  template <class Test>
  void RemoveIf(Test test);

  std::vector<Buff> buffs_;
  std::vector<FieldBuff> fieldBuffs_;
  std::vector<int> globalBuffs_;
  uint32_t version_ = 1;
  bool countsInTurns_ = false;
  mutable std::unordered_map<int, RecordPtr<BuffInformation>> records_;
};

inline bool FieldBuff::Reaches(int unitPos, int unitFaction) const {
  int64_t distance = int64_t{pos} - unitPos;
  return (faction == -1 || faction == unitFaction) && distance <= radius && -distance <= radius;
}

template <class Function>
void BuffManager::ForEachBuff(UnitKey owner, int faction, int pos, Function function) const {
  for (const Buff& buff : buffs_) {
    if (buff.OwnerID == owner) function(buff.BuffID, buff.record, buff.Stack);
  }
  for (int buffID : globalBuffs_) function(buffID, Record(buffID), 1);
  for (const FieldBuff& field : fieldBuffs_) {
    if (field.Reaches(pos, faction)) function(field.buffID, field.record, 1);
  }
}
