#include "battle/rules/lane/ActionQueue.h"

#include <algorithm>

namespace RBattleSystem {
namespace {
using Type = Data::BattleActionType;

enum Rank { kBuffEnds, kUltimates, kActions, kTicks };

Rank RankOf(Type type) {
  switch (type) {
    case Type::BuffEnd:
      return kBuffEnds;
    case Type::UltimateSkill:
      return kUltimates;
    case Type::BuffTick:
    case Type::AOETick:
    case Type::AOEEnd:
      return kTicks;
    default:
      return kActions;
  }
}

// Heroines and recorded nonsense have numbers beyond any list of units.
constexpr int kMostUnits = 10000;
}  // namespace

void ActionQueue::Clear() {
  items_.clear();
  counts_.clear();
}

int64_t ActionQueue::OrderOf(const Entry& entry) {
  return int64_t{entry.time} * 4 + RankOf(entry.actType);
}

void ActionQueue::Add(Entry* entry) {
  int64_t order = OrderOf(*entry);
  // A buff's end goes before the others of its tick.
  int64_t behind = entry->actType == Type::BuffEnd ? order - 1 : order;
  size_t place = items_.size();
  while (place > 0 && items_[place - 1].order <= behind) --place;
  Insert(place, {order, entry});
}

void ActionQueue::AddAfter(const Entry* earlier, Entry* entry) {
  Insert(PlaceOf(earlier), {OrderOf(*entry), entry});
}

void ActionQueue::Insert(size_t place, Item item) {
  items_.insert(items_.begin() + place, item);
  Count(*item.entry, 1);
}

void ActionQueue::Remove(const Entry* entry) {
  size_t place = PlaceOf(entry);
  if (place == items_.size()) return;
  Count(*entry, -1);
  items_.erase(items_.begin() + place);
}

size_t ActionQueue::PlaceOf(const Entry* entry) const {
  for (size_t i = items_.size(); i-- > 0;) {
    if (items_[i].entry == entry) return i;
  }
  return items_.size();
}

void ActionQueue::Count(const Entry& entry, int change) {
  if (entry.actorIdx < 0 || entry.actorIdx >= kMostUnits) return;
  size_t unit = entry.actorIdx;
  if (unit >= counts_.size()) counts_.resize(unit + 1);
  auto type = static_cast<size_t>(entry.actType);
  if (type < kTypes) counts_[unit][type] += change;
}

bool ActionQueue::Has(int actorIdx, Type type) const {
  if (actorIdx < 0 || actorIdx >= kMostUnits) return Find(actorIdx, type);
  auto unit = static_cast<size_t>(actorIdx);
  return unit < counts_.size() && counts_[unit][static_cast<size_t>(type)] > 0;
}

const ActionQueue::Entry* ActionQueue::Find(int actorIdx, Type type) const {
  for (size_t i = items_.size(); i-- > 0;) {
    const Entry& entry = *items_[i].entry;
    if (entry.actorIdx == actorIdx && entry.actType == type) return &entry;
  }
  return nullptr;
}

}  // namespace RBattleSystem
