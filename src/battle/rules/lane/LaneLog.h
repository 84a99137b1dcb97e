// The log of a lane battle. Units walk step by step, and each step leaves a StartMoving and an
// EndMoving; merged, only the first start and the last end of a walk remain.
#pragma once

#include <array>
#include <unordered_map>
#include <vector>

#include "battle/rules/lane/BattleLogEntry.h"

namespace RBattleSystem {

class LaneLog {
 public:
  using Entry = Data::BattleLogEntry;
  using Type = Data::BattleActionType;

  void Clear();
  void Add(Entry& entry);
  // Without what has been merged away.
  int GetLength() const { return static_cast<int>(entries_.size()) - merged_; }
  const Data::BattleLogList& GetEntries() const { return entries_; }

  // Joins the step that ends here to the one before it, where there is one. What is merged away
  // stands in the list until it is swept out.
  bool JoinStep(Entry& end) { return end.actType == Type::EndMoving && Join(end); }
  void Sweep();
  void MergeAll();
  // Whether the step that the actor has begun last can be joined to the one before.
  bool CanJoinNextStep(int actorIdx);

 private:
  // The step before the one that begins with `start`, where the two can be joined.
  struct Step {
    Entry* start = nullptr;
    Entry* end = nullptr;
  };
  bool Join(Entry& end);
  static Step FindStepBefore(const Entry* start);
  static Entry* FindSource(const Entry& entry);
  Entry*& LastOf(int actorIdx);

  Data::BattleLogList entries_;
  int merged_ = 0;
  // Each actor's last entry.
  std::array<Entry*, 64> lastOfUnit_{};
  std::unordered_map<int, Entry*> lastOfOther_;
};

}  // namespace RBattleSystem
