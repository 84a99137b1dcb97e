/*
 * Works out the plays left today from two limits, the quest's and its area's, and puts them into
 * words. One helper counts for the quest alone and gives kNoPlayLimit when it has no limit; the
 * dialogs for quests and areas share another that takes the same kind of limit record.
 */
#include "features/quests/entry/PlaysLeft.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "ui/framework/screens/UIPopUp_.h"

using std::to_string;

namespace {
void Explain(int max, const PlayLogLimit& limit) {
  const auto info = PlayLogLimit::GetPlayLogLimitInfo(max, &limit);
  UIPopUp_::Open(Caption::Get("2_lobby_quest_playLogLimit_title"),
                 Caption::Get("2_lobby_quest_playLogLimit_message",
                              {to_string(info.todaysFreeCount), to_string(info.playLogLimit),
                               to_string(info.currentAdditional)}),
                 [] {});
}

int OwnPlaysLeft(const BattleMapInformation& quest) {
  // A negative rest becomes 0, since -1 would read as no limit at all.
  return quest.HasDailyLimit() ? std::max(quest.RestDailyTimes(), 0) : kNoPlayLimit;
}
}  // namespace

int PlaysLeft(const BattleMapInformation& quest) {
  const auto area = BattleAreaData::GetInstance().GetDataInfo(quest.areaID);
  const int own = OwnPlaysLeft(quest);
  if (!area || !area->HasDailyLimit()) return own;
  // kNoPlayLimit is -1 and would win the std::min against a rest of 0 or more, so it is sorted out
  // first: -1 with an area rest of 4 gives 4, while 3 with 2 gives 2.
  return own == kNoPlayLimit ? area->RestDailyTimes() : std::min(own, area->RestDailyTimes());
}

std::string PlaysLeftText(const BattleMapInformation& quest) {
  return to_string(OwnPlaysLeft(quest)) + "/" + to_string(quest.GetPlayLogLimit());
}

std::string PlaysLeftText(const BattleAreaInformation& area) {
  return Caption::Get("2_lobby_area_playLogLimit_Status",
                      {to_string(area.RestDailyTimes()), to_string(area.GetPlayLogLimit())});
}

void ExplainPlayLimit(const BattleMapInformation& quest) {
  if (quest.HasDailyLimit()) Explain(quest.GetPlayLogLimit(), quest);
}

void ExplainPlayLimit(const BattleAreaInformation& area) {
  if (area.HasDailyLimit()) Explain(area.GetPlayLogLimit(), *area.playLogLimit);
}
