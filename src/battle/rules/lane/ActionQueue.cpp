/*
 * Keeps waiting entries in linked chains, one chain for each tick and rank, sorted so that the
 * earliest stands at the back. Add joins a chain or opens one, and the removals drop a chain once
 * it is empty, since First and IsEmpty rely on none being empty. Every change also passes through
 * Count, from which Has answers. Entries are linked through their own `next` and not owned, so
 * they must outlive their time in the queue.
 */
#include "battle/rules/lane/ActionQueue.h"

#include <algorithm>
#include <limits>

namespace RBattleSystem {

void ActionQueue::Clear() {
  moments_.clear();
  counts_.clear();
}

// Tick and rank in one number, with four ranks to a tick: at tick 10 a BuffEnd gets 40, an
// ultimate 41, an ordinary action 42 and an AOETick 43, and tick 11 starts at 44.
int64_t ActionQueue::OrderOf(const Entry& entry) {
  enum Rank { kBuffEnds, kUltimates, kActions, kTicks, kRanks };
  static constexpr auto ranks = [] {
    std::array<uint8_t, kTypes> ranks;
    ranks.fill(kActions);
    auto set = [&](Type type, Rank rank) { ranks[static_cast<size_t>(type)] = rank; };
    set(Type::BuffEnd, kBuffEnds);
    set(Type::UltimateSkill, kUltimates);
    set(Type::BuffTick, kTicks);
    set(Type::AOETick, kTicks);
    set(Type::AOEEnd, kTicks);
    return ranks;
  }();
  return int64_t{entry.time} * kRanks + ranks[NumberOf(entry.actType)];
}

int ActionQueue::GetTimeAfterFirst() const {
  if (moments_.size() < 2) return std::numeric_limits<int>::max();
  return moments_[moments_.size() - 2].first->time;
}

void ActionQueue::PostponeFirst(int ticks) {
  Moment& moment = moments_.back();
  for (Entry* entry = moment.first; entry; entry = entry->next) entry->time += ticks;
  // Only the number changes, not the place in the list, so the delay must not carry this moment
  // past the next one.
  moment.order = OrderOf(*moment.first);
}

void ActionQueue::Add(Entry* entry) {
  Count(*entry, 1);
  entry->next = nullptr;
  int64_t order = OrderOf(*entry);
  auto place = moments_.end();
  while (place != moments_.begin() && std::prev(place)->order <= order) --place;
  if (place == moments_.end() || place->order != order) {
    moments_.insert(place, {order, entry, entry});
    return;
  }
  Moment& moment = *place;
  if (entry->actType == Type::BuffEnd) {
    entry->next = std::exchange(moment.first, entry);
  } else {
    moment.last = moment.last->next = entry;
  }
}

void ActionQueue::AddAfter(Entry* earlier, Entry* entry) {
  Count(*entry, 1);
  entry->next = std::exchange(earlier->next, entry);
  // If `earlier` closed its chain, `last` must move on, or the next Add would overwrite the link
  // to the new entry.
  for (Moment& moment : moments_) {
    if (moment.last == earlier) moment.last = entry;
  }
}

void ActionQueue::RemoveLater(const Entry* entry) {
  for (size_t place = moments_.size(); place-- > 0;) {
    Moment& moment = moments_[place];
    Entry* before = nullptr;
    for (Entry* other = moment.first; other; before = std::exchange(other, other->next)) {
      if (other != entry) continue;
      Unlink(moment, before, entry);
      if (!moment.first) moments_.erase(moments_.begin() + place);
      return;
    }
  }
}

// The entry keeps its own `next`, which RemoveIf still follows after taking it out.
void ActionQueue::Unlink(Moment& moment, Entry* before, const Entry* entry) {
  (before ? before->next : moment.first) = entry->next;
  if (moment.last == entry) moment.last = before;
  Count(*entry, -1);
}

const ActionQueue::Entry* ActionQueue::Find(int actorIdx, Type type) const {
  for (size_t place = moments_.size(); place-- > 0;) {
    for (const Entry* entry = moments_[place].first; entry; entry = entry->next) {
      if (entry->actorIdx == actorIdx && entry->actType == type) return entry;
    }
  }
  return nullptr;
}

}  // namespace RBattleSystem
