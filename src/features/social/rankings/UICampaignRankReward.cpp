/*
 * Runs a screen of tabs for a campaign's ranking and rewards, for a player or, in the subclass,
 * for a guild. Open brings up the screen, Initialize stores the entry and Show the campaign; then
 * Draw fills the content through the virtual RefreshUI and turns to the page in page_. The entry
 * has to be stored before Show is called, as Show draws at once. Pages and tabs are matched by
 * their index.
 */
#include "features/social/rankings/UICampaignRankReward.h"

#include <utility>

#include "engine/widgets/Optional.h"
#include "engine/widgets/Toggle.h"
#include "features/social/rankings/RewardLists.h"
#include "features/social/rankings/UIRankInfo.h"
#include "features/social/rankings/UIRankList.h"
#include "lobby/LobbyMode.h"
#include "masterdata/account/RewardPointData.h"
#include "masterdata/account/RewardRankData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "model/social/Ranking.h"
#include "ui/framework/cells/UIItem.h"
#include "ui/framework/widgets/ToggleType.h"

REGISTER_COMPONENT(UICampaignRankReward);
REGISTER_COMPONENT(UICampaignRankReward_knight);

void UICampaignRankReward::Open(std::shared_ptr<Ranking> ranking,
                                std::shared_ptr<CampaignInfo> campaign) {
  auto* screen = LobbyMode::instance->Screens().OpenUIByConfig<UICampaignRankReward>(
      "ui_activityRankReward", false);
  if (screen) screen->Initialize(std::move(ranking), std::move(campaign));
}

void UICampaignRankReward::Initialize(std::shared_ptr<Ranking> entry,
                                      std::shared_ptr<CampaignInfo> campaign) {
  ranking = std::move(entry);
  Show(std::move(campaign));
}

// A null campaign leaves the screen as it is. The drawing methods dereference campaignInfo without
// a test, so they must not run before a first successful Show.
void UICampaignRankReward::Show(std::shared_ptr<CampaignInfo> campaign) {
  if (!campaign) return;
  // Compared by id, so the same campaign passed in again keeps its tab. This has to come before
  // campaignInfo is overwritten.
  if (campaignInfo && campaignInfo->id != campaign->id) ChooseFirstTab();
  campaignInfo = std::move(campaign);
  // Tells enabled() that Draw follows below. Without it the content would be drawn now and once
  // more a frame later.
  isOpen = true;
  SetActive(true);
  isOpen = false;
  Draw();
}

// Covers the screen being turned on by other means than Show: the stored campaign is drawn again.
// Before the first Show there is no campaign and nothing to draw.
void UICampaignRankReward::enabled() {
  UIViewFlow::enabled();
  if (campaignInfo && !isOpen) StartRoutine(DrawAgain());
}

// What lies inside is not shown yet when the screen itself is.
Routine UICampaignRankReward::DrawAgain() {
  co_await NextFrame();
  Draw();
}

// Resets the choice, so that the next drawing begins with the first tab even for the same
// campaign.
void UICampaignRankReward::Close() {
  ChooseFirstTab();
  UIViewFlow::Close();
}

// ---- Drawing

void UICampaignRankReward::Draw() {
  // Has to come first: ShowPointRewards can set page_ back to 0 when its tab goes away, and
  // ShowPage then opens the page that is chosen now.
  RefreshUI();
  ShowPage(page_);
}

void UICampaignRankReward::RefreshUI() {
  ShowPointRewards();
  if (list_rankReward) {
    list_rankReward->Initialize(
        RewardRankData::GetInstance().GetDataInfos(campaignInfo->rewardRankType));
  }
  Object* layout = UIRankInfo::ChooseLayout(uiByType, *campaignInfo);
  if (auto* block = layout ? layout->Get<UIRankInfo>() : nullptr) {
    block->Setup(ranking, campaignInfo->rewardPointType, nullptr);
  }
  ShowFeaturedItem(layout);
}

void UICampaignRankReward::ShowPointRewards() {
  if (!list_pointReward) return;
  const std::string& type = campaignInfo->rewardPointType;
  if (!type.empty()) {
    // Without an entry no level counts as received.
    list_pointReward->Initialize(RewardPointData::GetInstance().GetDataInfos(type),
                                 ranking ? ranking->levelLog : std::vector<int>());
  }
  // The list's own object carries the ToggleType of its page, whose index leads to the tab to show
  // or hide. A campaign without a point type has no such tab, and if that page was open, the
  // choice moves to the first one.
  const auto* page = list_pointReward->GetComponent<ToggleType>();
  if (!page) return;
  if (type.empty() && page_ == page->index) ChooseFirstTab();
  for (const Ref<ToggleType>& tab : toggleBtn) {
    if (tab && tab->index == page->index) tab->SetActive(!type.empty());
  }
}

// spItem runs parallel to uiByType: the item at position 2 goes with the layout at position 2.
// Just the first of the campaign's items is used, and without a layout or items every slot is
// hidden.
void UICampaignRankReward::ShowFeaturedItem(const Object* layout) {
  const std::vector<int>& items = campaignInfo->items;
  for (size_t i = 0; i < spItem.size(); ++i) {
    const bool isShown =
        layout && i < uiByType.size() && uiByType[i].Get() == layout && !items.empty();
    if (spItem[i] && isShown) spItem[i]->PreSetup(ClientData::instance().GetItem(items[0]), 0);
    SetShown(spItem[i], isShown);
  }
}

// ---- The tabs

void UICampaignRankReward::ChooseFirstTab() {
  // Changes the choice and the tabs, not the pages. ShowPage has to follow before the pages agree
  // with it.
  page_ = 0;
  for (const Ref<ToggleType>& tab : toggleBtn) {
    if (tab) ToggleType::GetUI<Toggle>(*tab)->SetValueQuietly(tab->index == 0);
  }
}

// A toggle that has been turned off is ignored, so a change of tabs acts for the new one alone.
// The tab already open is ignored too, or its ranking would be fetched again.
void UICampaignRankReward::ClickToggleCB() {
  const Toggle* toggle = Toggle::Current();
  const auto* tab = toggle && toggle->Value() ? toggle->GetComponent<ToggleType>() : nullptr;
  if (tab && tab->index != page_) ShowPage(tab->index);
}

void UICampaignRankReward::ShowPage(int index) {
  page_ = index;
  for (const Ref<ToggleType>& page : toggleOrder) {
    if (!page) continue;
    page->SetActive(page->index == index);
    // The ranking's page is known by its UIRankList, not by a fixed index. Its list is loaded when
    // that page is turned to, so the server is not asked while the player stays on the others.
    if (page->index == index && ToggleType::GetUI<UIRankList>(*page)) OpenRankList();
  }
}

void UICampaignRankReward::OpenRankList() {
  if (list_rank) list_rank->Initialize(campaignInfo);
}

// ---- For a guild

void UICampaignRankReward_knight::OpenKnight(std::shared_ptr<RankingKnight> ranking,
                                             std::shared_ptr<CampaignInfo> campaign) {
  auto* screen = LobbyMode::instance->Screens().OpenUIByConfig<UICampaignRankReward_knight>(
      "ui_campaignRankReward_knight", false);
  if (screen) screen->InitializeKnight(std::move(ranking), std::move(campaign));
}

void UICampaignRankReward_knight::InitializeKnight(std::shared_ptr<RankingKnight> ranking,
                                                   std::shared_ptr<CampaignInfo> campaign) {
  // The entry of the base class is not set on this path; RefreshUI below reads knightRanking
  // instead.
  knightRanking = std::move(ranking);
  Show(std::move(campaign));
}

// Replaces the base drawing as a whole: it takes the guild's own reward type and leaves out the
// point rewards and the featured item.
void UICampaignRankReward_knight::RefreshUI() {
  if (list_rankReward) {
    list_rankReward->Initialize(
        RewardRankData::GetInstance().GetDataInfos(campaignInfo->knight_rewardRankType));
  }
  Object* layout = UIRankInfo::ChooseLayout(uiByType, *campaignInfo);
  if (auto* block = layout ? layout->Get<UIRankInfo>() : nullptr) block->Setup(knightRanking, "");
}
