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
  bool IsEmpty() const { return items_.empty(); }
  Entry* First() const { return items_.back().entry; }

  void Add(Entry* entry);
  // Right after `earlier`, which must still be queued for the same tick.
  void AddAfter(const Entry* earlier, Entry* entry);
  void Remove(const Entry* entry);
  // Removes what test(const Entry&) says.
  template <class Test>
  void RemoveIf(Test test);

  bool Has(int actorIdx, Type type) const;
  // The earliest of them, null when there is none.
  const Entry* Find(int actorIdx, Type type) const;

 private:
  struct Item {
    // The tick and, below it, the place of its kind within the tick.
    int64_t order;
    Entry* entry;
  };
  static int64_t OrderOf(const Entry& entry);
  // The number of items when it is none of them.
  size_t PlaceOf(const Entry* entry) const;
  void Insert(size_t place, Item item);
  void Count(const Entry& entry, int change);

  // The first entry stands last, so that taking it and adding what comes soon move little.
  std::vector<Item> items_;
  // How many entries of each type wait for each unit.
  static constexpr size_t kTypes = 26;
  std::vector<std::array<int, kTypes>> counts_;
};

template <class Test>
void ActionQueue::RemoveIf(Test test) {
  std::erase_if(items_, [&](const Item& item) {
    if (!test(std::as_const(*item.entry))) return false;
    Count(*item.entry, -1);
    return true;
  });
}

}  // namespace RBattleSystem
