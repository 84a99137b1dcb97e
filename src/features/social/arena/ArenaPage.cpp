/*
 * Shows the opponents of an arena and leads the chosen one into a battle. Fetch gets the list,
 * FindRecord finds the arena's record and RefreshUI draws both. A click on a row starts EnterPVP,
 * which asks the server and hands the reply to EventEntry::Prepare. GetRules supplies what differs
 * between arenas. RefreshUI needs campaignInfo, and a page without displayType closes as soon as
 * it is created.
 */
#include "features/social/arena/ArenaPage.h"

#include <utility>

#include "battle/session/EventAPI.h"
#include "core/texts/Caption.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/gacha_shop/points/UIPlayLogConsumeButton.h"
#include "features/quests/team/UITeamForNormal.h"
#include "features/social/arena/QuestPrepareUIForPvP.h"
#include "features/social/arena/UIPvPEnemyObject.h"
#include "features/social/profile/ProfilePersonal.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/battle/BattleEnemyData.h"
#include "model/features/CampaignInfo.h"
#include "model/social/PlayerData.h"
#include "net/BattleReplies.h"
#include "ui/framework/animated/RefreshButton.h"
#include "ui/framework/lists/BaseScrollView.h"

namespace {
// A rate of 0.125 is shown as "12.5" and one of 0.25 as "25". At 0 or below the hint is hidden.
void ShowRate(const Ref<Label>& hint, const char* caption, double rate) {
  SetShown(hint, rate > 0);
  SetText(hint, Caption::Get(caption, Format("{0:0.##}", rate * 100)));
}
}  // namespace

void ArenaPage::created() {
  UICampaignInfo::created();
  if (displayType.empty()) Close();
}

// ---- The opponents

RoutineOf<Answer> ArenaPage::Fetch() {
  constexpr Asking kQuietly{.followsUp = true, .showsFailure = false};
  // The wish for new opponents is used up here, before the request, so one press brings one new
  // list and later fetches are plain ones again.
  if (!std::exchange(isRefreshingByPlayer, false)) {
    co_return co_await Ask(kQuietly, ServerAPI::GetPVPInfo, displayType);
  }
  const Answer answer = co_await Ask(kQuietly, ServerAPI::RefreshPVPInfo, displayType);
  // The pause starts anew only after an answer; a failed request does not cost the player the
  // wait.
  if (answer && refreshThings) refreshThings->UpdateRefreshTime();
  co_return answer;
}

std::shared_ptr<CampaignInfo> ArenaPage::FindRecord() const {
  return ClientData::instance().GetPVPInfo(displayType);
}

void ArenaPage::RefreshUI() {
  SetShown(defenceBtn,
           !campaignInfo->isTeamDefenceEquipAttack && !campaignInfo->defenceTeamType.empty());
  UICampaignInfo::RefreshUI();
  const Rules rules = GetRules();
  ShowRate(hint_damageRate, "20_pvp_btHint_damageRate", rules.damageRate);
  ShowRate(hint_healRate, "20_pvp_btHint_healRate", rules.healRate);
  ShowOpponents();
  ShowRefresh();
}

void ArenaPage::ShowOpponents() {
  if (!enemiesScrollView) return;
  const ClientData& account = ClientData::instance();
  RecordList<PlayerData> opponents;
  for (const BattleEnemyData& listed : account.GetBattleList(displayType)) {
    const auto player = account.GetPlayerInfo(listed.UID);
    // Players whose profile is not known get no row. They are not counted either, so the empty
    // hint goes by what is really listed.
    if (player && player->profile) opponents.push_back(player);
  }
  // Counted before the list is moved away in the next call.
  const int count = static_cast<int>(opponents.size());
  enemiesScrollView->Show<UIPvPEnemyObject>(
      std::move(opponents), [this](UIPvPEnemyObject& row, const auto& opponent) {
        row.Setup(
            campaignInfo, opponent, [this](const std::string& UID) { ClickEnterPVPCB(UID); },
            ProfilePersonal::Show);
      });
  enemiesScrollView->SetEmptyHint(count, Caption::Get("20_pvp_info_empty"));
}

// New opponents come after a pause or, where the arena counts them, so often a day for nothing.
void ArenaPage::ShowRefresh() {
  const bool isCounted = campaignInfo->HasDailyLimit(false);
  if (refreshThings) {
    refreshThings->Setup([this] { return IsInTime(); }, [this] { return !IsRefreshing(); },
                         [this] { RefreshEnemyCB(); }, IsInTime(), GetRules().refreshKey);
  }
  SetShown(refreshThings, !isCounted);
  if (uiRefreshBtn && isCounted) {
    uiRefreshBtn->Setup({campaignInfo->id}, [this] {
      // The record is looked up again, as the one held so far may have been replaced. The page is
      // redrawn only if there still is one and the page is shown.
      campaignInfo = FindRecord();
      if (campaignInfo && IsActive()) RefreshUI();
    });
  }
  SetShown(uiRefreshBtn, isCounted);
  SetShown(refreshFreeHint, campaignInfo->RestDailyTimes() >= 1);
}

bool ArenaPage::IsInTime() const { return campaignInfo && campaignInfo->IsInTime(); }

void ArenaPage::RefreshEnemyCB() {
  // Has to be set before the update, since Fetch chooses its request by it.
  isRefreshingByPlayer = true;
  UpdateCampaign();
}

// ---- Into a fight

void ArenaPage::ClickEnterPVPCB(const std::string& UID) {
  // Further clicks are ignored while a challenge is under way, so two quick ones cannot enter two
  // fights.
  if (!challenge_.IsRunning()) challenge_ = StartRoutine(EnterPVP(UID));
}

// UID is taken by value because the routine goes on after the click's string may be gone.
Routine ArenaPage::EnterPVP(std::string UID) {
  constexpr Asking kQuietly{.showsFailure = false};
  const Rules rules = GetRules();
  const auto enter = [type = displayType, UID](ServerAPI::callback_sro cb) {
    return ServerAPI::EnterPVP(type, UID, std::move(cb));
  };
  Outcome reply;
  if (rules.mergesEntry) {
    reply = co_await Ask(kQuietly, enter);
  } else {
    reply = co_await AskFor<APIData::OverwriteMapResult>(kQuietly, enter);
  }
  // Turns down a preparation page of any other class, which would lack the arena's cost limit.
  const auto isForArenas = [](QuestPrepareUI& page) {
    return dynamic_cast<QuestPrepareUIForPvP*>(&page) != nullptr;
  };
  co_await EventEntry::Prepare(
      reply, {.type = displayType,
              .screenKey = "20_pvp_prepareBattle",
              .failed = "20_pvp_EnterPVP_failed",
              .quest = EventEntry::Quest::FirstOfArea,
              .crew = rules.crew,
              .opposition = {.targetData = ClientData::instance().GetPlayerInfo(UID)},
              .enemyUID = UID,
              .adjust = isForArenas});
}

void ArenaPage::SetDefenceTeam() {
  if (!campaignInfo) return;
  Object* screen = LobbyMode::instance->Screens().OpenByConfig("2_lobby_teamForFullView", false);
  auto* editor = screen ? screen->Get<UITeamForNormal>() : nullptr;
  if (!editor) return SetShown(Ref(screen), false);
  // Only the defence type is offered. This comes before ReOpen, as the editor would otherwise set
  // itself up for all types.
  editor->SetupForNoQuest({campaignInfo->defenceTeamType}, campaignInfo->defenceTeamCostMax);
  editor->ReOpen();
}
