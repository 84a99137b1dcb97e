// The preparation for a fight in an arena. A team that costs too much cannot set out.
#pragma once

#include <string>

#include "features/quests/preparation/QuestPrepareUI.h"

class Button;

class QuestPrepareUIForPvP : public QuestPrepareUI {
 public:
  bool Setup(Quest quest, Action cb, Opposition opposition = {}) override;
  void UpdateGoBattleState() override;

  // Of the team whose cost counts.
  std::string teamType;

 private:
  bool OffersLoop() const override { return true; }

  Ref<Label> teamCostMax;
  Ref<Button> goBattleBtn;

  FIELDS(QuestPrepareUIForPvP, QuestPrepareUI, teamCostMax, goBattleBtn)
};
