#include "features/events/campaigns/EventEntry.h"

#include <memory>
#include <utility>

#include "battle/rules/BattleDataCache.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "features/events/campaigns/UIPreCheckCampaignEnter.h"
#include "features/quests/team/UITeamForNormal.h"
#include "lobby/LobbyMode.h"
#include "masterdata/quests/BattleMapData.h"
#include "net/BattleReplies.h"
#include "ui/framework/screens/Dialogs.h"

namespace EventEntry {
namespace {
using Cache = BattleDataCache;

struct Found {
  QuestPrepareUI::Quest quest;
  // What the player is told where there is none.
  const char* caption = "2a_pve_invalidQuest";
};

Found TakeMap(const std::string& text, Quest which) {
  APIData::OverwriteMapResult sent;
  if (!ReadJson(text, sent)) return {};
  Cache::isOverwriteRes = true;
  Cache::overwriteRes = std::make_shared<OverwriteMapResult>(sent);
  BattleMapData& maps = BattleMapData::GetInstance();
  if (which == Quest::NamedByReply) return {maps.GetDataInfo(sent.areaID, sent.questID)};
  const auto quests = maps.GetDataInfos(sent.areaID);
  if (!quests) return {};
  return quests->empty() ? Found{nullptr, "2a_pve_noQuest"} : Found{quests->front()};
}

void ForgetMap() {
  Cache::isOverwriteRes = false;
  Cache::overwriteRes.reset();
}

// Still hidden; null when there is none that fits.
QuestPrepareUI* OpenPreparation(const Plan& plan) {
  auto& config = ConfigStringData::GetInstance();
  Object* screen = LobbyMode::instance->OpenUI(
      config.GetConfig(plan.screenKey + "_uiBundle_" + plan.type),
      config.GetConfig(plan.screenKey + "_uiAsset_" + plan.type), false);
  auto* page = screen ? screen->Get<QuestPrepareUI>() : nullptr;
  if (page && (!plan.adjust || plan.adjust(*page))) return page;
  if (screen) screen->SetActive(false);
  return nullptr;
}

void OpenTeamAbove(QuestPrepareUI& page, const QuestPrepareUI::Quest& quest, const Plan& plan) {
  auto* editor = dynamic_cast<UITeamForNormal*>(UITeam::OpenTeamUI(false));
  if (!editor) return;
  editor->SetupByQuest(quest);
  editor->SetupBonusForMember(quest->areaID, quest->questID);
  editor->Setup({plan.type});
  editor->SetupAbountMapInfo(quest, [page = Ref(&page)] {
    if (page && page->IsActive()) page->UpdateGoBattleState();
  });
  if (plan.crew == Crew::SomebodyInEachBattle) UIPreCheckCampaignEnter::GiveRules(*editor);
  page.closeCB = [editor = Ref(editor)] {
    if (!editor) return;
    UIPreCheckCampaignEnter::TakeRules(*editor.Get());
    if (editor->IsActive()) editor->Close();
  };
  editor->ReOpen();
  // The editor makes the first team of a type.
  page.UpdateGoBattleState();
}
}  // namespace

Routine ShowRefusal(std::string_view caption, Outcome outcome) {
  const FailureCaptions captions{.refused = outcome.errorRes.empty() ? "" : caption};
  return ShowFailure(captions, std::move(outcome));
}

RoutineOf<bool> Prepare(Outcome reply, Plan plan) {
  if (!reply) {
    co_await ShowRefusal(plan.failed, reply);
    co_return false;
  }
  const Found found = TakeMap(reply.text, plan.quest);
  QuestPrepareUI* page = found.quest ? OpenPreparation(plan) : nullptr;
  if (!page) {
    ForgetMap();
    if (!found.quest) co_await Inform(Caption::Get("uipop_system"), Caption::Get(found.caption));
    co_return false;
  }
  Cache::areaID = found.quest->areaID;
  Cache::questID = found.quest->questID;
  page->closeCB = nullptr;
  if (page->Setup(found.quest, plan.go, plan.opposition)) OpenTeamAbove(*page, found.quest, plan);
  co_return true;
}
}  // namespace EventEntry
