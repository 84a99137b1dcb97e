// Units walk step by step, and each step leaves a StartMoving and an EndMoving in the log. Merged,
// only the first start and the last end of a walk remain.
#include <algorithm>

#include "battle/rules/lane/BattleSystemVer2.h"

namespace RBattleSystem {

void BattleSystemVer2::Append(Entry& entry) {
  entry.logIndex = entry.uniqueActionID == 0 ? 0 : static_cast<int>(battleLog.size());
  battleLog.push_back(&entry);

  // An entry whose ID is below firstID_ still joins the log and its actor's chain, but FindLogged
  // cannot find it.
  if (entry.uniqueActionID >= firstID_) {
    size_t place = entry.uniqueActionID - firstID_;
    if (place >= loggedByID_.size()) loggedByID_.resize(place + 1);
    loggedByID_[place] = &entry;
  }
  Entry*& last = lastOf_[entry.actorIdx];
  entry.previous = std::exchange(last, &entry);
}

BattleSystemVer2::Entry* BattleSystemVer2::FindLogged(uint32_t uniqueActionID) const {
  // The subtraction is unsigned, so an ID below firstID_ wraps to a huge place, which the bound
  // turns into null.
  size_t place = uniqueActionID - firstID_;
  return place < loggedByID_.size() ? loggedByID_[place] : nullptr;
}

// Folds a step into the one before it. With S1, E2, S3, E4, each naming the one before as its
// source, S1 takes its goal and reach time from E4, E4 names S1 as its source, and S3 and E2 come
// back in joined. The caller still has to take those two out of battleLog.
bool BattleSystemVer2::JoinSteps(Entry& end, std::array<Entry*, 2>& joined) {
  Entry* start = end.previous;
  if (end.actType != Type::EndMoving || !start || start->actType != Type::StartMoving) return false;
  Entry* endBefore = FindLogged(start->sourceActionID);
  if (!endBefore || endBefore->actType != Type::EndMoving) return false;
  Entry* startBefore = FindLogged(endBefore->sourceActionID);
  if (!startBefore || startBefore->actType != Type::StartMoving) return false;

  startBefore->movingGoalPos = end.actorPos;
  startBefore->movingReachTime = end.time;
  end.sourceActionID = startBefore->uniqueActionID;
  joined = {start, endBefore};
  for (Entry* gone : joined) {
    loggedByID_[gone->uniqueActionID - firstID_] = nullptr;
    // The chain has to close over both gone entries, or the next join would start from one of
    // them.
    Entry* later = &end;
    while (later->previous && later->previous != gone) later = later->previous;
    later->previous = gone->previous;
  }
  return true;
}

void BattleSystemVer2::MergeMovingLog(Entry& end) {
  std::array<Entry*, 2> joined;
  if (!JoinSteps(end, joined)) return;
  // They stand near the end of the log.
  for (Entry* gone : joined) {
    auto found = std::find(battleLog.rbegin(), battleLog.rend(), gone);
    // The base of a reverse iterator lies one element past the one it points at, hence the step
    // before the conversion.
    battleLog.erase(std::next(found).base());
  }
}

void BattleSystemVer2::MergeAllMovingLog() {
  std::array<Entry*, 2> joined;
  // Gone entries become null instead of being erased at once, so i and place keep their meaning
  // until the single erase at the end. Each end joins repeatedly, until its whole walk is one
  // pair.
  for (size_t i = battleLog.size(); i-- > 0;) {
    if (!battleLog[i]) continue;
    while (JoinSteps(*battleLog[i], joined)) {
      for (Entry* gone : joined) {
        size_t place = i;
        while (battleLog[place] != gone) --place;
        battleLog[place] = nullptr;
      }
    }
  }
  std::erase(battleLog, nullptr);
}

}  // namespace RBattleSystem
