/*
 * Leads from the server's reply to a filled preparation screen with the team editor above it.
 * Prepare reads the reply, finds the quest in the map that was sent, opens the screen hidden, and
 * then fills it. A refusal or a missing quest is told to the player, while a screen that does not
 * fit ends the routine without a word.
 */
#include "features/events/campaigns/EventEntry.h"

#include <memory>
#include <utility>

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "features/events/campaigns/UIPreCheckCampaignEnter.h"
#include "features/quests/entry/QuestEntry.h"
#include "features/quests/team/UITeamForNormal.h"
#include "lobby/LobbyMode.h"
#include "masterdata/quests/BattleMapData.h"
#include "net/BattleReplies.h"
#include "ui/framework/screens/Dialogs.h"

namespace EventEntry {
namespace {
// As it is made by default it stands for failure: no quest, and the caption for an invalid one.
struct Found {
  QuestPrepareUI::Quest quest;
  // What the player is told where there is none.
  const char* caption = "2a_pve_invalidQuest";
};

Found FindQuest(const OverwriteMapResult& sent, Quest which) {
  BattleMapData& maps = BattleMapData::GetInstance();
  if (which == Quest::NamedByReply) {
    return {maps.GetSentQuest(sent.areaID, sent.questID, sent.mapData)};
  }
  const auto quests = maps.GetSentQuests(sent.areaID, sent.mapData);
  // No list at all means an invalid quest; an empty list has a caption of its own.
  if (!quests) return {};
  return quests->empty() ? Found{nullptr, "2a_pve_noQuest"} : Found{quests->front()};
}

// Still hidden; null when there is none that fits.
QuestPrepareUI* OpenPreparation(const Plan& plan) {
  auto& config = ConfigStringData::GetInstance();
  Object* screen = LobbyMode::instance->Screens().OpenUI(
      config.GetConfig(plan.screenKey + "_uiBundle_" + plan.type),
      config.GetConfig(plan.screenKey + "_uiAsset_" + plan.type), false);
  auto* page = screen ? screen->Get<QuestPrepareUI>() : nullptr;
  // The screen's owner may still turn it down here, before anything is filled in; it is then
  // hidden again.
  if (page && (!plan.adjust || plan.adjust(*page))) return page;
  if (screen) screen->SetActive(false);
  return nullptr;
}

void OpenTeamAbove(QuestPrepareUI& page) {
  // The editor has to be open before the callback is made, which catches it as the active one.
  // Closing the page then takes the editor along, unless it is already gone or closed.
  page.EditTeam();
  page.closeCB = [editor = Ref(UITeamForNormal::GetActiveUITeam())] {
    if (editor && editor->IsActive()) editor->Close();
  };
  // The editor makes the first team of a type.
  page.UpdateGoBattleState();
}
}  // namespace

Routine Prepare(Outcome reply, Plan plan) {
  if (!reply) co_return co_await ShowFailure({.refused = plan.failed, .needsWords = true}, reply);
  APIData::OverwriteMapResult sent;
  const Found found = ReadJson(reply.text, sent) ? FindQuest(sent, plan.quest) : Found();
  if (!found.quest) {
    co_return co_await Inform(Caption::Get("uipop_system"), Caption::Get(found.caption));
  }
  QuestPrepareUI* page = OpenPreparation(plan);
  if (!page) co_return;
  BattlePlan battle = PlanFor(*found.quest);
  battle.type = plan.type;
  battle.enemyUID = plan.enemyUID;
  // A shared copy, because the battle outlives this routine and its local reply.
  battle.sentMap = std::make_shared<OverwriteMapResult>(sent);
  if (plan.crew == Crew::SomebodyInEachBattle) {
    plan.opposition.teamRules = UIPreCheckCampaignEnter::GiveRules;
  }
  // A page used before may still hold the callback for its former editor, and it would stay if
  // Setup returned false.
  page->closeCB = nullptr;
  if (page->Setup(found.quest, battle, QuestEntry::SetOut, plan.opposition)) OpenTeamAbove(*page);
}
}  // namespace EventEntry
