/*
 * Adds the arena's cost limit to the common preparation page. Setup and UpdateGoBattleState both
 * let the base class work first, then use mapInfo and plan to write the limit and to set the
 * button.
 */
#include "features/social/arena/QuestPrepareUIForPvP.h"

#include <utility>

#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "model/ClientData.h"
#include "model/battle/Team.h"

REGISTER_COMPONENT(QuestPrepareUIForPvP);

bool QuestPrepareUIForPvP::Setup(Quest quest, BattlePlan chosen, SetOut cb, Opposition against) {
  const bool takesTeam =
      QuestPrepareUI::Setup(std::move(quest), std::move(chosen), std::move(cb), std::move(against));
  UpdateGoBattleState();
  SetText(teamCostMax, mapInfo->teamCostMax == -1
                           ? Caption::Get("2_lobby_questInfo_teamCostUnlimit")
                           : std::to_string(mapInfo->teamCostMax));
  return takesTeam;
}

void QuestPrepareUIForPvP::UpdateGoBattleState() {
  QuestPrepareUI::UpdateGoBattleState();
  ClientData& account = ClientData::instance();
  const auto team = account.GetTeam(plan->type, account.GetTeamStatus(plan->type));
  if (!goBattleBtn || !team) return;
  const int most = mapInfo->teamCostMax;
  // The limit itself is still allowed: with 50, a team of 50 may go and one of 51 may not. Only -1
  // means no limit.
  goBattleBtn->SetStateCustom(most == -1 || team->GetTotalCost() <= most);
}
