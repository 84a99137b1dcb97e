// What a campaign's page asks of the rankings. It hides whatever has nobody to answer it.
#pragma once

#include <memory>
#include <string>

struct CampaignInfo;
struct Ranking;
struct RankingKnight;

// The block on the page, `rankInfo`.
class RankBlock {
 public:
  virtual ~RankBlock() = default;
  // Shows itself. `ranking` may be null.
  virtual void ShowRank(std::shared_ptr<Ranking> ranking, const std::string& rewardPointType) = 0;
};

// The screen of the key "ui_activityRankReward".
class RankRewardScreen {
 public:
  virtual ~RankRewardScreen() = default;
  // Shows itself.
  virtual void Initialize(std::shared_ptr<Ranking> ranking,
                          std::shared_ptr<CampaignInfo> campaign) = 0;
};

// The screen of the key "ui_campaignRankReward_knight".
class GuildRankRewardScreen {
 public:
  virtual ~GuildRankRewardScreen() = default;
  // Shows itself.
  virtual void InitializeKnight(std::shared_ptr<RankingKnight> ranking,
                                std::shared_ptr<CampaignInfo> campaign) = 0;
};
