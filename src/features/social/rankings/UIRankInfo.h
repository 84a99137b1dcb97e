// One entry of a ranking, a player's or a guild's: its points, the rank that they reach, the way to
// the next one, and its place. It fills whatever widgets its layout has.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Object.h"
#include "features/events/campaigns/CampaignRankings.h"

class Label;
class ProgressBar;
class Sprite;
struct RewardPointInformation;
struct UserInfo;

class UIRankInfo : public Component, public RankBlock {
 public:
  // Both show it. Without an entry it says that there is none.
  void Setup(std::shared_ptr<const Ranking> entry, std::string pointType,
             std::shared_ptr<const UserInfo> user);
  void Setup(std::shared_ptr<const RankingKnight> entry, std::string pointType);
  void ShowRank(std::shared_ptr<Ranking> entry, const std::string& pointType) override;

  // The caption that says how a place has changed; empty when it has not.
  static std::string ChangeCaption(int rank, int lastRank);
  // Of layouts named "TYPE_BOSSHPTYPE", shows the campaign's alone. Null when none is.
  static Object* ChooseLayout(const std::vector<Ref<Object>>& uiByType,
                              const CampaignInfo& campaign);

  void enabled() override;

 private:
  void Draw();
  void RefreshUI();
  void RefreshUI_knight();
  void ResetUI();
  void ResetUI_knight();
  template <typename Entry>
  void ShowStanding(const Entry& entry);
  void ShowWayOn(const RewardPointInformation* reached);

  Ref<Label> point, highestPoint, totalPoint;
  Ref<Object> isMyHighestPointHint;
  Ref<Label> playerName, playerLV;
  Ref<ProgressBar> pointBar;
  // The points of the next rank, and how many of them are missing.
  Ref<Label> nextPointLabel, nextPointThresoldLabel;
  std::vector<Ref<Object>> hasNextPointHint;
  // The names of the ranks by points; `ranking` is the place.
  Ref<Label> rank, highestRank;
  Ref<Sprite> rankIcon;
  Ref<Label> ranking, lastRankingHint;
  bool showRankingChange = false;
  std::vector<Ref<Object>> widgetList;

  std::shared_ptr<const Ranking> myRanking;
  std::shared_ptr<const UserInfo> myUserInfo;
  std::shared_ptr<const RankingKnight> knightRanking;
  std::string rewardPointType;
  bool isUseMyRank = true;

  FIELDS(UIRankInfo, Component, point, pointBar, highestPoint, isMyHighestPointHint, totalPoint,
         playerName, playerLV, nextPointLabel, nextPointThresoldLabel, hasNextPointHint, rank,
         rankIcon, highestRank, ranking, lastRankingHint, showRankingChange, widgetList)
};
