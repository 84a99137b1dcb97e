// The preparation for a quest against the map's own opponents. It adds the limit on the team's cost
// and the two ways to be quick: a sweep, which its opener carries out, and a series of battles.
#pragma once

#include "features/quests/preparation/QuestPrepareUI.h"

class Button;
class UIChangeQuality;

class QuestPrepareUIForNormal : public QuestPrepareUI {
 public:
  bool Setup(Quest quest, BattlePlan plan, SetOut cb, Opposition opposition = {}) override;
  bool CanDisplayMopup() const;
  void UpdateAP() override;
  void UpdateGoBattleState() override;
  void GoBattle() override;
  void MopUpBattle();
  void AutoContinuousBattle();

  // `done` redraws the screen.
  std::function<void(const Quest& quest, int count, Action done)> mopUpCB;

 private:
  void PointsChanged() override;
  void ShowSteppers();
  // The count stays, as far as the new cap allows.
  void SetupStepper(const Ref<UIChangeQuality>& stepper, int cap, int& count);
  // How many plays the action points pay for.
  int effectByAP() const;
  // These tell the player what stands in the way.
  bool CheckTeamCost();
  bool CheckPoints(int count);
  Routine OfferPoints();
  Action RefreshUICallback();

  // ---- The layout. Any of these may be missing.
  Ref<Label> areaTitle, teamCostMax;
  // Without it the team's cost is not looked at.
  Ref<Button> goBattleBtn;
  std::vector<Ref<Object>> bossUI, wasWinObjList;
  Ref<Object> wasWin, noTeamHint;
  Ref<Object> btnMopUp, cannotMopUpHint, bossMopupHint;
  Ref<Button> startMopUp;
  Ref<Object> btnContinuous;
  Ref<UIChangeQuality> qualityMopUp, qualityContinuous;

  bool canMopUp = false, costTooMuch = false;
  int countMopUp = 0, countAutoContinuous = 0;

  FIELDS(QuestPrepareUIForNormal, QuestPrepareUI, areaTitle, teamCostMax, goBattleBtn, bossUI,
         wasWin, wasWinObjList, noTeamHint, btnMopUp, startMopUp, qualityMopUp, cannotMopUpHint,
         bossMopupHint, btnContinuous, qualityContinuous)
  OPERATIONS(QuestPrepareUIForNormal, MopUpBattle, AutoContinuousBattle)
};
