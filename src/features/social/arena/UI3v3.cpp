/*
 * Puts a check of the teams before the arena page. With valid teams CheckFirstTime updates the
 * campaign at once; otherwise it opens the entrance check and AfterCheck decides once that reports
 * back.
 */
#include "features/social/arena/UI3v3.h"

#include "battle/rules/BattleFormula.h"
#include "engine/widgets/Optional.h"
#include "features/events/campaigns/UIPreCheckCampaignEnter.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"

REGISTER_COMPONENT(UI3v3);

using TeamCheck = UIPreCheckCampaignEnter;

ArenaPage::Rules UI3v3::GetRules() const {
  return {.refreshKey = "20_pvp_3v3_refreshEnemyCD",
          .damageRate = BattleFormula::pvp_damageRate_3v3(),
          .healRate = BattleFormula::pvp_healRate_3v3(),
          .crew = EventEntry::Crew::SomebodyInEachBattle,
          .mergesEntry = true};
}

void UI3v3::enabled() {
  // Calls UIViewFlow directly and not the parent class, so that CheckFirstTime decides when the
  // campaign is updated.
  UIViewFlow::enabled();
  SetShown(rankInfo, false);
  CheckFirstTime();
}

void UI3v3::CheckFirstTime() {
  const auto campaign = ClientData::instance().campaignInfo.Get(displayType);
  if (TeamCheck::IsValidTeamData(campaign.get())) return UpdateCampaign();
  auto* check =
      LobbyMode::instance->Screens().OpenUIByConfig<TeamCheck>("20_precheck_entrance", false);
  if (!check) return Close();
  check->Setup(campaign, [self = Ref(this), campaign] {
    // The check is still on the stack when it says so.
    if (self && self->IsActive()) self->StartRoutine(self->AfterCheck(campaign));
  });
}

Routine UI3v3::AfterCheck(std::shared_ptr<const CampaignInfo> campaign) {
  co_await NextFrame();
  // The teams are tested again, because the check may have ended without filling them. In that
  // case the page closes.
  TeamCheck::IsValidTeamData(campaign.get()) ? UpdateCampaign() : Close();
}
