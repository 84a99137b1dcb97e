/*
 * Keeps three lists: buffs laid on units, field buffs and global ones; queries join them on
 * demand. Laying a buff goes through Resists, Find and Lay, so a renewed buff replaces its old
 * entry and moves to the end. Changes that can alter a unit's sums raise `version_`, by which
 * units notice that their cached sums are stale. The lists hold plain pointers into `records_`, so
 * lists and records have to be cleared together.
 */
#include "battle/rules/BuffManager.h"

#include <algorithm>

#include "battle/rules/BattleContext.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "masterdata/skills/BuffData.h"

namespace {
// Turns left shown for global and field buffs. Their entries are made up for each query, so
// nothing counts them down.
constexpr int kNoEnd = 999;

// Callers add in 64 bits, so the sum cannot overflow before it is limited: 3 + 1 with a limit of 3
// gives 3.
int StacksUpTo(int64_t stack, int maxStack) {
  return static_cast<int>(std::min<int64_t>(stack, maxStack));
}

}  // namespace

BuffManager& BuffManager::GetInstance() { return BattleContext::Main().buffs; }

void BuffManager::Reset() {
  buffs_.clear();
  fieldBuffs_.clear();
  globalBuffs_.clear();
  records_.clear();
  countsInTurns_ = false;
  // The version goes on counting instead of starting over; otherwise sums cached before the reset
  // could match a later version by chance.
  ++version_;
}

void BuffManager::SetGlobalBuff(const std::vector<int>& buffIDs) {
  globalBuffs_ = buffIDs;
  ++version_;
}

const BuffInformation* BuffManager::Record(int buffID) const {
  // An unknown id is stored as null too, so the table is asked only once for it.
  auto [found, isNew] = records_.try_emplace(buffID);
  if (isNew) found->second = BuffData::GetInstance().GetDataInfo(buffID);
  return found->second.get();
}

void BuffManager::AddFieldBuff(UnitKey giver, uint32_t fieldID, int buffID, int pos, int radius,
                               int faction) {
  fieldBuffs_.push_back({buffID, pos, radius, giver, fieldID, faction, Record(buffID)});
  ++version_;
}

void BuffManager::RemoveFieldBuffOfGiver(UnitKey giver) {
  std::erase_if(fieldBuffs_, [&](const FieldBuff& field) { return field.giverID == giver; });
  // Raised even when nothing matched, which costs no more than summing up again.
  ++version_;
}

void BuffManager::RemoveFieldBuff(uint32_t fieldID) {
  std::erase_if(fieldBuffs_, [&](const FieldBuff& field) { return field.fieldID == fieldID; });
  ++version_;
}

std::vector<FieldBuff> BuffManager::GetFieldBuff(int pos, int faction) const {
  std::vector<FieldBuff> found;
  std::copy_if(fieldBuffs_.begin(), fieldBuffs_.end(), std::back_inserter(found),
               [&](const FieldBuff& field) { return field.Reaches(pos, faction); });
  return found;
}

std::vector<Buff> BuffManager::GetBuff(UnitKey owner) const {
  std::vector<Buff> found;
  std::copy_if(buffs_.begin(), buffs_.end(), std::back_inserter(found),
               [&](const Buff& buff) { return buff.OwnerID == owner; });
  for (int buffID : globalBuffs_) {
    found.push_back({buffID, kNoEnd, 0, 1, 0, owner, Record(buffID)});
  }
  return found;
}

// Lists the same entries in the same order as ForEachBuff; a change to one needs the same change
// in the other.
std::vector<Buff> BuffManager::GetBuff(UnitKey owner, int faction, int pos) const {
  std::vector<Buff> found = GetBuff(owner);
  for (const FieldBuff& field : fieldBuffs_) {
    if (!field.Reaches(pos, faction)) continue;
    found.push_back({field.buffID, kNoEnd, 0, 1, field.giverID, owner, field.record});
  }
  return found;
}

int BuffManager::GetBuffCount(UnitKey owner, int buffID) const {
  // Find is not const because it hands out an iterator for changing; here it is only read. An own
  // buff hides a global one with the same id: 3 own stacks give 3, not 4.
  auto found = const_cast<BuffManager*>(this)->Find(owner, buffID);
  if (found != buffs_.end()) return found->Stack;
  return Contains(globalBuffs_, buffID) ? 1 : 0;
}

bool BuffManager::Holds(UnitKey owner, int buffID) const {
  return Contains(globalBuffs_, buffID) || std::ranges::any_of(buffs_, [&](const Buff& buff) {
           return buff.OwnerID == owner && buff.BuffID == buffID;
         });
}

bool BuffManager::IsStunned(UnitKey owner) const {
  for (const Buff& buff : buffs_) {
    if (buff.OwnerID == owner && buff.record && buff.record->isStun) return true;
  }
  for (int buffID : globalBuffs_) {
    const BuffInformation* record = Record(buffID);
    if (record && record->isStun) return true;
  }
  return false;
}

bool BuffManager::Resists(UnitKey owner, int buffID, int originID) const {
  auto resists = [&](const BuffInformation* record) {
    if (!record) return false;
    // Resisting the origin of a family stops its other members: a list with 10 blocks buff 12
    // whose origin is 10. Without the check for `kNoFamily`, a 0 in the list would block all buffs
    // that have no family.
    return Contains(record->resistBuf, buffID) ||
           (originID != kNoFamily && Contains(record->resistBuf, originID));
  };
  return std::any_of(
             buffs_.begin(), buffs_.end(),
             [&](const Buff& buff) { return buff.OwnerID == owner && resists(buff.record); }) ||
         std::any_of(globalBuffs_.begin(), globalBuffs_.end(),
                     [&](int id) { return resists(Record(id)); });
}

std::vector<Buff>::iterator BuffManager::Find(UnitKey owner, int buffID, int originID) {
  return std::find_if(buffs_.begin(), buffs_.end(), [&](const Buff& buff) {
    return buff.OwnerID == owner &&
           (buff.BuffID == buffID || (originID != kNoFamily && buff.BuffID == originID));
  });
}

void BuffManager::Lay(std::vector<Buff>::iterator replaced, const Buff& buff) {
  // Erasing comes first, because push_back may move the store and leave `replaced` dangling. For
  // the same reason `buff` must not refer to an entry of the store.
  if (replaced != buffs_.end()) buffs_.erase(replaced);
  buffs_.push_back(buff);
  // `EndTime` carries the `turn` given by the caller, here a number of turns. On the lane
  // `LeftTurn` stays as given, which is 0 from AddBuff, and UpdateTime does the removing.
  if (countsInTurns_) buffs_.back().LeftTurn = std::max(0, buff.EndTime);
  ++version_;
}

bool BuffManager::AddBuff(UnitKey owner, int buffID, UnitKey giver, int maxStack, int turn,
                          int addStack) {
  if (addStack <= 0 || Resists(owner, buffID, kNoFamily)) return false;
  auto old = Find(owner, buffID);
  // The limit applies to a renewal; a first laying takes `addStack` as it is. The old stacks are
  // read before Lay erases their entry.
  int stack = old == buffs_.end() ? addStack : StacksUpTo(int64_t{old->Stack} + addStack, maxStack);
  Lay(old, {buffID, 0, turn, stack, giver, owner, Record(buffID)});
  return true;
}

std::pair<bool, bool> BuffManager::AddBuff(UnitKey owner, int buffID, UnitKey giver, int maxStack,
                                           int turn) {
  const BuffInformation* record = Record(buffID);
  int originID = record && record->originID > 0 ? record->originID : kNoFamily;
  if (Resists(owner, buffID, originID)) return {false, false};
  auto old = Find(owner, buffID, originID);
  bool isReplaced = old != buffs_.end();
  // With buff 10 at 2 stacks, laying 12 of origin 10 with a limit of 5 leaves only 12, at 3
  // stacks.
  int stack = isReplaced ? StacksUpTo(int64_t{old->Stack} + 1, maxStack) : 1;
  Lay(old, {buffID, 0, turn, stack, giver, owner, record});
  return {true, isReplaced};
}

// The version rises only if something was removed. Counting down alone leaves it, since no sum
// depends on the turns left.
template <class Test>
void BuffManager::RemoveIf(Test test) {
  if (std::erase_if(buffs_, test)) ++version_;
}

void BuffManager::UpdateTurn() {
  for (Buff& buff : buffs_) --buff.LeftTurn;
  RemoveIf([](const Buff& buff) { return buff.LeftTurn < 1; });
}

void BuffManager::UpdateTurn(UnitKey owner) {
  // The comparison counts as 1 for the owner's buffs and 0 for others.
  for (Buff& buff : buffs_) buff.LeftTurn -= buff.OwnerID == owner;
  RemoveIf([&](const Buff& buff) { return buff.OwnerID == owner && buff.LeftTurn < 1; });
}

void BuffManager::UpdateTurn(UnitKey owner, int buffID, int turn) {
  for (Buff& buff : buffs_) {
    if (buff.OwnerID != owner || buff.BuffID != buffID) continue;
    // `turn` is added, so a negative one shortens the buff: 3 with -2 leaves 1, with -3 the buff
    // goes. Adding as double and saturating avoids integer overflow.
    buff.LeftTurn = SaturatingCast<int>(static_cast<double>(buff.LeftTurn) + turn);
  }
  RemoveIf([&](const Buff& buff) { return buff.OwnerID == owner && buff.LeftTurn < 1; });
}

void BuffManager::UpdateTime(UnitKey owner, int time) {
  RemoveIf([&](const Buff& buff) { return buff.OwnerID == owner && buff.EndTime <= time; });
}

// Reaches only stored buffs with exactly this id; for a global or field buff alone it answers
// false.
bool BuffManager::RemoveBuff(UnitKey owner, int buffID) {
  auto found = Find(owner, buffID);
  if (found == buffs_.end()) return false;
  buffs_.erase(found);
  ++version_;
  return true;
}

void BuffManager::RemoveBuff(UnitKey owner) {
  RemoveIf([&](const Buff& buff) { return buff.OwnerID == owner; });
}

bool BuffManager::RemoveBuffStack(UnitKey owner, int buffID, int stack) {
  auto found = Find(owner, buffID);
  if (found == buffs_.end()) return false;
  found->Stack = SaturatingCast<int>(static_cast<double>(found->Stack) - stack);
  if (found->Stack < 1) return RemoveBuff(owner, buffID);
  // A negative `stack` adds stacks, so the table's limit is applied here too.
  if (found->record) found->Stack = std::min(found->Stack, found->record->maxStack);
  ++version_;
  return true;
}
