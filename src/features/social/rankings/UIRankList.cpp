/*
 * Fetches and shows the ranking of a campaign. Initialize resets the view and starts Fetch, which
 * asks the server and, on success, fills the rows from ClientData, not from the answer itself. The
 * component on the row prefab decides between players and guilds, both for the request and for the
 * drawing. The toggles then change the rows in place, and wave_ keeps the chosen wave for rows
 * that are filled later.
 */
#include "features/social/rankings/UIRankList.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/values/StableSort.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Toggle.h"
#include "features/social/SocialAPI.h"
#include "features/social/rankings/RankRows.h"
#include "lobby/LobbyMode.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "model/social/PlayerData.h"
#include "model/social/RankingKnight.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(UIRankList);

namespace {
constexpr Asking kInTheList{.followsUp = true, .covers = false, .showsFailure = false};

// Whoever has no place stands last.
void SortByPlace(auto& list, const auto& entryOf) {
  // A missing entry and a place of 0 both count as the largest int. Places 0, 2, 1 thus come out
  // as 1, 2, 0, and those that tie keep their order.
  const auto order = [&entryOf](const auto& whose) {
    const auto entry = entryOf(whose);
    return entry && entry->rank > 0 ? entry->rank : std::numeric_limits<int>::max();
  };
  StableSort(list, [&order](const auto& a, const auto& b) { return order(a) < order(b); });
}

// Null when it has been turned off.
Toggle* TurnedOn() {
  Toggle* toggle = Toggle::Current();
  return toggle && toggle->Value() ? toggle : nullptr;
}
}  // namespace

void UIRankList::Open(std::shared_ptr<const CampaignInfo> campaign) {
  Object* screen = LobbyMode::instance->Screens().OpenByConfig("2_lobby_rank", false);
  auto* list = screen ? screen->GetInChildren<UIRankList>(true) : nullptr;
  if (!list) return;
  screen->SetActive(true);
  list->Initialize(std::move(campaign));
}

bool UIRankList::isPlayerRank() const {
  return scrollView->ObjectPrefab->GetComponent<UIRankPlayerObject>();
}

void UIRankList::Initialize(std::shared_ptr<const CampaignInfo> campaign) {
  // Leaving here while a request runs also keeps campaignInfo from changing under Fetch, which
  // reads it again after its wait.
  if (fetch_.IsRunning() || !campaign) return;
  campaignInfo = std::move(campaign);
  SetActive(true);
  SetShown(subLoading, true);
  SetShown(scrollView->HintEmptyLabel, false);
  SetShown(switchButton_Wave, HasWaves());
  // Each start goes back to wave 1, and the toggles are set to match. The first toggle of the list
  // stands for wave 1, the second for wave 2, so their order in the layout matters.
  wave_ = 1;
  for (int wave = 1; const Ref<Toggle>& toggle : waveTogglesList) {
    toggle->SetValueQuietly(wave++ == wave_);
  }
  fetch_ = StartRoutine(Fetch());
}

bool UIRankList::HasWaves() const {
  // Without the switch there is nothing to show, and the lookup is skipped. Just the campaign's
  // first quest is looked at, or 0 when it has none; a single point with a wave or battle above 0
  // is enough.
  if (!switchButton_Wave) return false;
  const std::vector<int>& quests = campaignInfo->questIDs;
  const auto map = BattleMapData::GetInstance().GetDataInfo(campaignInfo->areaID,
                                                            quests.empty() ? 0 : quests.front());
  return map && std::ranges::any_of(map->pointObject, [](const BattleMapPoint& point) {
           return point.wave > 0 || point.battle > 0;
         });
}

Routine UIRankList::Fetch() {
  const Answer answer = co_await Ask(kInTheList, ServerAPI::GetRankingList, campaignInfo->type,
                                     campaignInfo->id, isPlayerRank());
  // Hidden before the answer is looked at, so that it goes away after a failure too.
  SetShown(subLoading, false);
  if (!answer) {
    // The message is waited for, and the list closes after it.
    co_await ShowFailure({.refused = "20_pvp_GetPVPInfo_failed", .needsWords = true}, answer);
    co_return Close();
  }
  isPlayerRank() ? RefreshUI_player() : RefreshUI_knight();
}

void UIRankList::RefreshUI_player() {
  const ClientData& account = ClientData::instance();
  auto players = account.GetPlayerInfoByType(campaignInfo->type);
  // Players without a profile are dropped before the sorting, so they get no row even if they have
  // a place.
  std::erase_if(players, [](const auto& player) { return !player->profile; });
  SortByPlace(players, [&](const auto& player) {
    return account.GetRanking(campaignInfo->type, campaignInfo->id, &player->ranking);
  });
  scrollView->Show<UIRankPlayerObject>(std::move(players),
                                       [this](UIRankPlayerObject& row, const auto& player) {
                                         row.Setup(*campaignInfo, player);
                                         // Has to follow Setup, which shows the first wave. wave_
                                         // is read when a row is filled, not when the list is
                                         // made, so a row filled after a switch shows the wave
                                         // chosen by then.
                                         row.ShowWave(wave_);
                                       });
}

void UIRankList::RefreshUI_knight() {
  const ClientData& account = ClientData::instance();
  auto guilds = account.GetKnightInfoByType(campaignInfo->type);
  SortByPlace(guilds, [&](const auto& guild) {
    // A guild is looked up by its knightUID. One without an entry still gets a row, at the end.
    return account.GetKnightRanking(campaignInfo->type, campaignInfo->id, guild->knightUID);
  });
  scrollView->Show<UIRankKnightObject>(
      std::move(guilds),
      [this](UIRankKnightObject& row, const auto& guild) { row.Setup(*campaignInfo, *guild); });
}

void UIRankList::SwitchUnitOrMemoryCard() {
  const Toggle* toggle = TurnedOn();
  // The toggle that goes off is ignored, so it cannot undo what the one going on has chosen. A
  // toggle with another name than "unit" brings up the memories.
  if (!toggle) return;
  for (auto* row : scrollView->Rows<UIRankPlayerObject>()) {
    row->ShowUnits(toggle->GetObject().Name() == "unit");
  }
}

void UIRankList::SwitchTeamWaveDisplay(int wave) {
  if (!TurnedOn()) return;
  // Stored before the rows are changed, because RefreshUI_player reads it for each row that it
  // fills.
  wave_ = wave;
  for (auto* row : scrollView->Rows<UIRankPlayerObject>()) row->ShowWave(wave);
}

void UIRankList::disabled() {
  // The rows are hidden along with the list, so old ones do not stand there when it is turned on
  // for another fetch.
  if (!scrollView) return;
  for (const Ref<BaseScrollViewObject>& row : scrollView->GetObjects()) SetShown(row, false);
}
