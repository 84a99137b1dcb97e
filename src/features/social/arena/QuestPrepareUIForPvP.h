// The preparation for a fight in an arena. A team that costs too much cannot set out.
#pragma once

#include "features/quests/preparation/QuestPrepareUI.h"

class Button;

class QuestPrepareUIForPvP : public QuestPrepareUI {
 public:
  bool Setup(Quest quest, BattlePlan plan, SetOut cb, Opposition opposition = {}) override;
  void UpdateGoBattleState() override;

 private:
  bool OffersLoop() const override { return true; }

  Ref<Label> teamCostMax;
  Ref<Button> goBattleBtn;

  FIELDS(QuestPrepareUIForPvP, QuestPrepareUI, teamCostMax, goBattleBtn)
};
