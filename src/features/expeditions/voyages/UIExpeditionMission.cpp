/*
 * Fills the widgets of one mission and keeps its clock running. Setup works out the terms once and
 * writes everything; after that each frame calls RefreshUI, which writes the time, the bar and the
 * status only when the second has changed. ShowStatus, ShowTimes and ShowRewards all read
 * `terms_`, so these must be set before them. Presses go to the callbacks from Setup, together
 * with the mission's id.
 */
#include "features/expeditions/voyages/UIExpeditionMission.h"

#include <algorithm>
#include <set>
#include <utility>

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/time/TimePeriod.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Sprite.h"
#include "model/features/Expedition.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(UIExpeditionMission);

using std::to_string;

void UIExpeditionMission::Setup(RecordPtr<ExpeditionInformation> info,
                                std::shared_ptr<const Expedition> status, Actions actions) {
  this->info = std::move(info);
  this->status = std::move(status);
  actions_ = std::move(actions);
  // Tests the field, since the parameter of the same name has been moved from.
  this->info ? SetMissionInfo() : ResetMissionInfo();
}

// The callback is taken by value, so it stays alive even if it sets this row up anew and thereby
// replaces `actions_`.
void UIExpeditionMission::Call(Callback action) const {
  if (action) action(missionID);
}

void UIExpeditionMission::SwitchSelect(bool active) { SetShown(SelectThis, active); }

bool UIExpeditionMission::IsRunning() const { return info && status && status->isStarted; }

void UIExpeditionMission::SetMissionInfo() {
  missionID = info->id;
  terms_ = Missions::Terms::Of(*info, status.get());
  if (status) start_ = status->startDateTime();
  SetText(Name, info->GetName());
  if (icon) info->GetSprite(icon.Get());
  if (rareIcon) {
    ConfigStringData& config = ConfigStringData::GetInstance();
    const std::string rare = to_string(info->rare);
    SerialDataInfo::GetSprite(rareIcon.Get(), config.GetConfig("ui_alphabet_rare_atlas_" + rare),
                              config.GetConfig("ui_alphabet_rare_sprite_" + rare));
  }
  SetText(missionBP, Caption::Get("2_lobby_expedition_bpNeeded", CountText(info->bp)));
  SetText(missionRewardExp,
          Caption::Get("2_lobby_expedition_rewardExp", CountText(std::max(info->experience, 0))));
  ShowStatus();
  ShowTimes();
  ShowRewards();
  // Makes RefreshUI write at once. Otherwise a new mission that happens to stand at the same
  // second as the former one would keep the old text.
  shownSeconds_ = -1;
  RefreshUI();
}

void UIExpeditionMission::ShowStatus() {
  const bool canReceive = Missions::CanReceive(status.get());
  // Full is measured against the terms, not the mission alone. With a maximum of 10, a count of 0
  // shows the time left, 4 the hint that there is something to collect, and 10 the one for a full
  // load.
  const bool isFull = status && status->accumulateCount >= terms_.accumulateMax;
  SetShown(missionHint_accumulateMax, isFull);
  SetShown(receiveHint, canReceive);
  SetShown(restingHint, !IsRunning());
  SetShown(StatusHint, IsRunning());
  if (!IsRunning()) return;
  if (canReceive) {
    return SetText(StatusHint, Caption::Get(isFull ? "2_lobby_expedition_hint_completeMax"
                                                   : "2_lobby_expedition_hint_inComplete"));
  }
  // Spans a single step from the start, so the time left is that until the first find. A negative
  // step is raised to 0.
  const TimePeriod first(status->startTime, "", std::max(terms_.clock.step, 0));
  SetText(StatusHint,
          Format(Caption::Get("2_lobby_expedition_hint_processing"), first.GetTC_RestTime()));
}

void UIExpeditionMission::ShowTimes() {
  // The end is shown only for a mission with a record and an end date; otherwise the label is
  // hidden and emptied.
  const std::string end = status && info->time().HasEndDate() ? info->time().GetTC_DateEnd() : "";
  SetShown(missionEndTime, !end.empty());
  SetText(missionEndTime,
          end.empty() ? "" : Format(Caption::Get("2_lobby_expedition_endTime"), end));
  SetShown(missionMaxExpdTime, terms_.clock.cap > 0);
  SetText(missionMaxExpdTime, Format(Caption::Get("2_lobby_expedition_maxExpdTime"),
                                     ExpeditionClock::Text(terms_.clock.cap)));
  SetShown(missionExpdPerTime, info->perMinutes > 0);
  SetText(missionExpdPerTime,
          Format(Caption::Get("2_lobby_expedition_expdPerTime"),
                 TimePeriod::GetTimePassed(TimeSpan::FromMinutes(info->perMinutes), true)));
}

void UIExpeditionMission::ShowRewards() {
  for (size_t i = 0; i < rewards.size(); ++i) {
    // Cells beyond the gifts are hidden, and gifts beyond the cells are not shown.
    rewards[i]->SetActive(i < terms_.gifts.size());
    if (i < terms_.gifts.size()) rewards[i]->Setup(int(i), terms_.gifts[i]);
  }
  std::set<int> seen;
  for (size_t i = 0; i < expectRewards.size(); ++i) {
    // The range is tested first, so that `loots` is never read past its end. A repeated id leaves
    // its own cell hidden and the rest do not move up: ids 5, 5, 8 fill the first and third cells.
    const bool isShown = i < terms_.loots.size() && seen.insert(terms_.loots[i].id).second;
    expectRewards[i]->SetActive(isShown);
    if (isShown) expectRewards[i]->Setup(int(i), terms_.loots[i]);
  }
  SetShown(missionRewardHint, !rewards.empty() && !terms_.gifts.empty());
}

void UIExpeditionMission::RefreshUI() {
  SetShown(missionCurrentExpdTime, IsRunning());
  SetShown(progress, IsRunning());
  if (!IsRunning()) return;
  const int seconds = terms_.clock.Elapsed(start_);
  // Stores the new second and compares the old one in a single step, so the other frames within a
  // second end here.
  if (std::exchange(shownSeconds_, seconds) == seconds) return;
  const auto [hours, minutes, rest] = ExpeditionClock::Split(seconds);
  SetText(missionCurrentExpdTime,
          Format(Caption::Get("2_lobby_expedition_currentExpdTime"), hours, minutes, rest));
  // The cap is raised to at least 1 to avoid dividing by zero. 1800 seconds of 3600 set the bar to
  // 0.5.
  if (progress) progress->SetValue(float(seconds) / float(std::max(terms_.clock.cap, 1)));
  ShowStatus();
}

void UIExpeditionMission::ResetMissionInfo() {
  info = nullptr;
  status = nullptr;
  // Empty terms are what make ShowRewards below hide every cell, and without `info` RefreshUI
  // hides the time and the bar.
  terms_ = {};
  for (const Ref<Label>& label : {Name, StatusHint, missionEndTime, missionBP, missionRewardExp,
                                  missionMaxExpdTime, missionCurrentExpdTime}) {
    SetText(label, "");
  }
  SetShown(missionMaxExpdTime, false);
  ShowRewards();
  RefreshUI();
}
