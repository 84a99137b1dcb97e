// A campaign's ranking and what it gives, a tab for each, beside the player's own entry. The same
// for the player's guild.
#pragma once

#include <memory>
#include <vector>

#include "features/events/campaigns/CampaignRankings.h"
#include "ui/framework/screens/UIViewFlow.h"

class ToggleType;
class UIItem;
class UIRankList;
class UIRewardPointList;
class UIRewardRankList;

class UICampaignRankReward : public UIViewFlow, public RankRewardScreen {
 public:
  static void Open(std::shared_ptr<Ranking> ranking, std::shared_ptr<CampaignInfo> campaign);
  void Initialize(std::shared_ptr<Ranking> ranking,
                  std::shared_ptr<CampaignInfo> campaign) override;
  // For the toggles of the tabs.
  void ClickToggleCB();

  void Close() override;
  void enabled() override;

 protected:
  // Shows it; on the first tab for another campaign than before.
  void Show(std::shared_ptr<CampaignInfo> campaign);
  virtual void RefreshUI();
  virtual void OpenRankList();

  // Named "TYPE_BOSSHPTYPE" after the campaigns; each may carry a UIRankInfo.
  std::vector<Ref<Object>> uiByType;
  Ref<UIRewardRankList> list_rankReward;
  std::shared_ptr<CampaignInfo> campaignInfo;

 private:
  void Draw();
  Routine DrawAgain();
  void ShowPointRewards();
  void ShowFeaturedItem(const Object* layout);
  void ChooseFirstTab();
  void ShowPage(int index);

  Ref<UIRewardPointList> list_pointReward;
  Ref<UIRankList> list_rank;
  // The pages and their tabs, which have the same `index`.
  std::vector<Ref<ToggleType>> toggleOrder, toggleBtn;
  // One for each of `uiByType`.
  std::vector<Ref<UIItem>> spItem;

  std::shared_ptr<Ranking> ranking;
  // While Show opens it.
  bool isOpen = false;
  int page_ = 0;

  FIELDS(UICampaignRankReward, UIViewFlow, uiByType, list_pointReward, list_rankReward, list_rank,
         toggleOrder, toggleBtn, spItem)
  OPERATIONS(UICampaignRankReward, ClickToggleCB)
};

class UICampaignRankReward_knight : public UICampaignRankReward, public GuildRankRewardScreen {
 public:
  static void OpenKnight(std::shared_ptr<RankingKnight> ranking,
                         std::shared_ptr<CampaignInfo> campaign);
  void InitializeKnight(std::shared_ptr<RankingKnight> ranking,
                        std::shared_ptr<CampaignInfo> campaign) override;

 private:
  void RefreshUI() override;

  std::shared_ptr<RankingKnight> knightRanking;

  FIELDS(UICampaignRankReward_knight, UICampaignRankReward)
};
