// What is going to happen in a lane battle, earliest first. Within one tick buffs end first (the
// latest queued of them at the very front), then ultimate skills fire, then comes everything else,
// and the periodic ticks of buffs and fields come last.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "battle/rules/lane/BattleLogEntry.h"

namespace RBattleSystem {

class ActionQueue {
 public:
  using Entry = Data::BattleLogEntry;
  using Type = Data::BattleActionType;

  void Clear();
  bool IsEmpty() const { return moments_.empty(); }
  Entry* First() const { return moments_.back().first; }
  // When those come that do not share the first one's tick and kind; the largest time for none.
  int GetTimeAfterFirst() const;
  // Puts off the first entry and those that share its tick and kind; nothing may lie between.
  void PostponeFirst(int ticks);

  void Add(Entry* entry);
  // Right after `earlier`, which must still be queued, for the same tick and as the same kind.
  void AddAfter(Entry* earlier, Entry* entry);
  void Remove(const Entry* entry) {
    if (IsEmpty() || First() != entry) return RemoveLater(entry);
    Count(*entry, -1);
    if (!(moments_.back().first = entry->next)) moments_.pop_back();
  }
  // Removes what test(const Entry&) says.
  template <class Test>
  void RemoveIf(Test test);

  bool Has(int actorIdx, Type type) const {
    auto unit = static_cast<size_t>(actorIdx);
    if (unit >= kMostUnits) return Find(actorIdx, type);
    return unit < counts_.size() && counts_[unit][NumberOf(type)] > 0;
  }
  // The earliest of them, null when there is none.
  const Entry* Find(int actorIdx, Type type) const;

 private:
  // The entries that share a tick and their place in it, linked in their order.
  struct Moment {
    int64_t order;
    Entry* first;
    Entry* last;
  };
  static constexpr size_t kTypes = 32;
  static size_t NumberOf(Type type) { return static_cast<size_t>(type) % kTypes; }
  static int64_t OrderOf(const Entry& entry);
  // Takes out the entry behind `before`, or the first one.
  void Unlink(Moment& moment, Entry* before, const Entry* entry);
  void RemoveLater(const Entry* entry);
  void Count(const Entry& entry, int change) {
    auto unit = static_cast<size_t>(entry.actorIdx);
    if (unit >= kMostUnits) return;
    if (unit >= counts_.size()) counts_.resize(unit + 1);
    counts_[unit][NumberOf(entry.actType)] += change;
  }

  // The earliest stands last, so that taking it and adding what comes soon move little.
  std::vector<Moment> moments_;
  // How many entries of each type wait for each unit. Heroines have numbers beyond any list of
  // units.
  static constexpr size_t kMostUnits = 10000;
  std::vector<std::array<int, kTypes>> counts_;
};

template <class Test>
void ActionQueue::RemoveIf(Test test) {
  for (Moment& moment : moments_) {
    Entry* before = nullptr;
    for (Entry* entry = moment.first; entry; entry = entry->next) {
      if (test(std::as_const(*entry))) {
        Unlink(moment, before, entry);
      } else {
        before = entry;
      }
    }
  }
  std::erase_if(moments_, [](const Moment& moment) { return !moment.first; });
}

}  // namespace RBattleSystem
