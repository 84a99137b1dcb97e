/*
 * Chains each actor's entries backwards through `previous` and folds walks along that chain. When
 * a StartMoving followed from the EndMoving of an earlier step, the earlier start takes over the
 * new end's place and time, and the two entries between them are unlinked. Those stay in the list,
 * marked as not logged and counted in merged_, until Sweep drops them.
 */
#include "battle/rules/lane/LaneLog.h"

#include <algorithm>
#include <utility>

namespace RBattleSystem {

void LaneLog::Clear() {
  entries_.clear();
  merged_ = 0;
  std::fill(lastOfUnit_.begin(), lastOfUnit_.end(), nullptr);
  lastOfOther_.clear();
}

void LaneLog::Add(Entry& entry) {
  entries_.push_back(&entry);
  entry.isLogged = true;
  entry.previous = std::exchange(LastOf(entry.actorIdx), &entry);
}

// An index from 64 up goes to the map, and so does a negative one, which the cast makes huge.
LaneLog::Entry*& LaneLog::LastOf(int actorIdx) {
  auto unit = static_cast<size_t>(actorIdx);
  return unit < lastOfUnit_.size() ? lastOfUnit_[unit] : lastOfOther_[actorIdx];
}

// What an actor's entry followed from is an earlier entry of the same actor; null when that was
// never logged, or has been merged away.
LaneLog::Entry* LaneLog::FindSource(const Entry& entry) {
  if (entry.sourceActionID == 0) return nullptr;
  Entry* source = entry.previous;
  while (source && source->uniqueActionID != entry.sourceActionID) source = source->previous;
  return source;
}

LaneLog::Step LaneLog::FindStepBefore(const Entry* start) {
  if (!start || start->actType != Type::StartMoving) return {};
  Entry* endBefore = FindSource(*start);
  if (!endBefore || endBefore->actType != Type::EndMoving) return {};
  Entry* startBefore = FindSource(*endBefore);
  if (!startBefore || startBefore->actType != Type::StartMoving) return {};
  return {startBefore, endBefore};
}

bool LaneLog::CanJoinNextStep(int actorIdx) { return FindStepBefore(LastOf(actorIdx)).start; }

bool LaneLog::Join(Entry& end) {
  Entry* start = end.previous;
  Step before = FindStepBefore(start);
  if (!before.start) return false;

  before.start->movingGoalPos = end.actorPos;
  before.start->movingReachTime = end.time;
  end.sourceActionID = before.start->uniqueActionID;
  // Both were found by following `previous` back from `end`, so the search below meets each before
  // it could meet null.
  for (Entry* gone : {start, before.end}) {
    gone->isLogged = false;
    ++merged_;
    Entry* later = &end;
    while (later->previous != gone) later = later->previous;
    later->previous = gone->previous;
  }
  return true;
}

void LaneLog::Sweep() {
  if (std::exchange(merged_, 0) == 0) return;
  std::erase_if(entries_, [](const Entry* entry) { return !entry->isLogged; });
}

void LaneLog::MergeAll() {
  // Back to front, the last end swallows its walk step by step: S1 E1 S2 E2 S3 E3 becomes S1 E1 S2
  // E3, then S1 E3. Sweeping only afterwards keeps the indices valid.
  for (size_t i = entries_.size(); i-- > 0;) {
    while (entries_[i]->isLogged && JoinStep(*entries_[i])) {
    }
  }
  Sweep();
}

}  // namespace RBattleSystem
