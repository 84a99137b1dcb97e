/*
 * Turns an unmet condition on time, level or earlier quests into a line of caption text. The
 * checks read the current account through AccountPort and hand what they find to Add, which also
 * sets isLock. Nothing here resets a status, so several checks can run on one, and their lines
 * stand in the order of the calls.
 */
#include "masterdata/quests/LockStatus.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "core/time/TimePeriod.h"
#include "masterdata/AccountPort.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"

namespace {
struct Names {
  std::string area, quest;
};

// Of the first area and quest that exist; an area alone keeps its name.
Names FindFirstQuest(const PreBattle& preBattle) {
  Names names;
  for (const auto& [areaID, quests] : preBattle) {
    auto area = BattleAreaData::GetInstance().Find(ToAreaID(areaID));
    if (!area) continue;
    // If the quest is not found, the next area that exists replaces this name, so a quest's name
    // stands with that of its own area.
    names.area = area->GetName();
    auto quest = quests.empty() ? nullptr
                                : BattleMapData::GetInstance().GetDataInfo(area->id, quests.front(),
                                                                           area.get());
    if (!quest) continue;
    names.quest = quest->GetName();
    break;
  }
  return names;
}

std::string Reason(const PreBattle& preBattle, const Names& names) {
  // Counts areas, not quests. CheckPreBattle passes its full list, so two areas of which one is
  // won still get the plural caption.
  bool isOne = preBattle.size() == 1;
  return Caption::Get(isOne ? "2_lobby_areaLock_preBattle" : "2_lobby_areaLock_preBattles",
                      {names.area, names.quest});
}
}  // namespace

void LockStatus::Add(std::string_view reason) {
  if (!lockReason.empty()) lockReason += '\n';
  lockReason += reason;
  isLock = true;
}

void LockStatus::CheckTime(const TimePeriod& time) {
  DateTime now = AccountPort::Current().serverTime();
  if (time.IsInTime(now)) return;
  Add(time.IsExpiredTime(now) ? time.GetTC_DateEnd(Caption::Get("2_lobby_areaLock_time_end"))
                              : time.GetTC_DateBegin(Caption::Get("2_lobby_areaLock_time")));
}

void LockStatus::CheckLevel(int level) {
  if (AccountPort::Current().level() >= level) return;
  Add(Caption::Get("2_lobby_areaLock_level", std::to_string(level)));
}

void LockStatus::CheckPreBattle(const PreBattle& preBattle) {
  const QuestProgress& progress = AccountPort::Current().questProgress();
  PreBattle missing;
  for (const auto& [areaID, quests] : preBattle) {
    bool isPassed = std::ranges::all_of(quests, [&, &areaID = areaID](int quest) {
      return IsQuestPassed(progress, areaID, quest);
    });
    if (!isPassed) missing[areaID] = quests;
  }
  Names names = FindFirstQuest(missing);
  // Without both names no line is added and isLock stays as it was.
  if (!names.area.empty() && !names.quest.empty()) Add(Reason(preBattle, names));
}

void LockStatus::AddPreBattle(const PreBattle& preBattle) {
  Add(Reason(preBattle, FindFirstQuest(preBattle)));
}
