// Units walk step by step, and each step leaves a StartMoving and an EndMoving in the log. Merged,
// only the first start and the last end of a walk remain.
#include <algorithm>

#include "battle/rules/lane/BattleSystemVer2.h"
#include "engine/values/Contains.h"

namespace RBattleSystem {

BattleSystemVer2::Entry*& BattleSystemVer2::LastOf(int actorIdx) {
  auto unit = static_cast<size_t>(actorIdx);
  return unit < lastOf_.size() ? lastOf_[unit] : lastOfHeroine_[actorIdx];
}

void BattleSystemVer2::Append(Entry& entry) {
  battleLog.push_back(&entry);
  entry.isLogged = true;
  entry.previous = std::exchange(LastOf(entry.actorIdx), &entry);
}

// ---- Merging

// What an actor's entry followed from is an earlier entry of the same actor; null when that was
// never logged, or is no longer.
BattleSystemVer2::Entry* BattleSystemVer2::FindSource(const Entry& entry) {
  if (entry.sourceActionID == 0) return nullptr;
  Entry* source = entry.previous;
  while (source && source->uniqueActionID != entry.sourceActionID) source = source->previous;
  return source;
}

BattleSystemVer2::Joint BattleSystemVer2::FindJoint(Entry* start) {
  if (!start || start->actType != Type::StartMoving) return {};
  Entry* endBefore = FindSource(*start);
  if (!endBefore || endBefore->actType != Type::EndMoving) return {};
  Entry* startBefore = FindSource(*endBefore);
  if (!startBefore || startBefore->actType != Type::StartMoving) return {};
  return {startBefore, endBefore};
}

bool BattleSystemVer2::JoinSteps(Entry& end) {
  if (end.actType != Type::EndMoving) return false;
  Entry* start = end.previous;
  auto [startBefore, endBefore] = FindJoint(start);
  if (!startBefore) return false;

  startBefore->movingGoalPos = end.actorPos;
  startBefore->movingReachTime = end.time;
  end.sourceActionID = startBefore->uniqueActionID;
  for (Entry* gone : {start, endBefore}) {
    gone->isLogged = false;
    ++joinedEntries_;
    Entry* later = &end;
    while (later->previous != gone) later = later->previous;
    later->previous = gone->previous;
  }
  return true;
}

void BattleSystemVer2::SweepLog() {
  if (std::exchange(joinedEntries_, 0) == 0) return;
  std::erase_if(battleLog, [](const Entry* entry) { return !entry->isLogged; });
}

void BattleSystemVer2::MergeAllMovingLog() {
  for (size_t i = battleLog.size(); i-- > 0;) {
    while (battleLog[i]->isLogged && JoinSteps(*battleLog[i])) {
    }
  }
  SweepLog();
}

// ---- Walking on

// While nobody does anything but walk, the steps on the way need no entries: merged, all of them
// would be gone again. Places, times and ids come out as if each had been handled.
void BattleSystemVer2::WalkOn() {
  Entry* first = battleActions.First();
  int interruption = battleActions.GetTimeAfterFirst();
  if (Later(first->time, settings.MoveTime) >= interruption) return;
  walkers_.clear();
  for (Entry* step = first; step; step = step->next) {
    Unit* unit = battleStatus.GetUnit(step->actorIdx);
    bool canWalkOn = step->actType == Type::EndMoving && unit && unit->HP() >= 1 &&
                     FindJoint(LastOf(step->actorIdx)).start &&
                     std::none_of(walkers_.begin(), walkers_.end(),
                                  [&](const Walker& other) { return other.unit == unit; });
    if (!canWalkOn) return;
    walkers_.push_back({unit, step, 0});
  }
  while (Later(first->time, settings.MoveTime) < interruption && handled_ < kMostEntries) {
    if (!TakeStep()) return;
  }
}

bool BattleSystemVer2::TakeStep() {
  for (Walker& walker : walkers_) walker.from = walker.unit->Pos();
  bool hasArrived = std::any_of(walkers_.begin(), walkers_.end(), [&](const Walker& walker) {
    walker.unit->SetPos(walker.step->movingGoalPos);
    return HasArrived(*walker.unit);
  });
  if (hasArrived) {
    for (const Walker& walker : walkers_) walker.unit->SetPos(walker.from);
    return false;
  }

  auto count = static_cast<uint32_t>(walkers_.size());
  uniqueActionID += count;
  for (const Walker& walker : walkers_) {
    walker.step->movingGoalPos = PlanStep(*walker.unit);
    if (!IsHeroine(*walker.unit)) walker.step->forward = walker.unit->forward;
    walker.step->uniqueActionID = uniqueActionID++;
  }
  battleActions.PostponeFirst(settings.MoveTime);
  handled_ += 2 * count;
  return true;
}

}  // namespace RBattleSystem
