// One voyage: a row of the list, or the plate of the chosen one. It fills whatever widgets its
// layout has.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "features/expeditions/voyages/Missions.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Label;
class ProgressBar;
class Sprite;
class UITemplateCard;

class UIExpeditionMission : public BaseScrollViewObject {
 public:
  using Callback = std::function<void(int missionID)>;
  // Any may be empty.
  struct Actions {
    Callback clkCB, goCB, backCB, continueCB;
  };

  // `status` is the player's record, and may be null.
  void Setup(RecordPtr<ExpeditionInformation> info, std::shared_ptr<const Expedition> status,
             Actions actions = {});
  void ResetMissionInfo();
  void SwitchSelect(bool active);

  void OnClk() { Call(actions_.clkCB); }
  void GoExpedition() { Call(actions_.goCB); }
  void BackExpedition() { Call(actions_.backCB); }
  void ContinueExpedition() { Call(actions_.continueCB); }

  void frame() override { RefreshUI(); }

  int missionID = 0;

 private:
  void Call(Callback action) const;
  void SetMissionInfo();
  void ShowStatus();
  void ShowTimes();
  void ShowRewards();
  void RefreshUI();
  bool IsRunning() const;

  Ref<Label> Name, StatusHint;
  Ref<Sprite> SelectThis, rareIcon, icon;
  Ref<Label> missionEndTime, missionExpdPerTime, missionMaxExpdTime, missionCurrentExpdTime;
  Ref<Object> missionHint_accumulateMax;
  // While there is something to collect; while nobody is out on it.
  Ref<Object> receiveHint, restingHint;
  Ref<ProgressBar> progress;
  Ref<Label> missionBP, missionRewardHint, missionRewardExp;
  std::vector<Ref<UITemplateCard>> rewards, expectRewards;

  RecordPtr<ExpeditionInformation> info;
  std::shared_ptr<const Expedition> status;
  Actions actions_;
  Missions::Terms terms_;
  DateTime start_;
  int shownSeconds_ = -1;

  FIELDS(UIExpeditionMission, BaseScrollViewObject, Name, StatusHint, SelectThis, rareIcon, icon,
         missionEndTime, missionExpdPerTime, missionMaxExpdTime, missionCurrentExpdTime,
         missionHint_accumulateMax, receiveHint, restingHint, progress, missionBP,
         missionRewardHint, missionRewardExp, rewards, expectRewards)
  OPERATIONS(UIExpeditionMission, OnClk, GoExpedition, BackExpedition, ContinueExpedition)
};
