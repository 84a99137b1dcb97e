// The rows of a ranking: a player with the team that made the points, and a guild.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "ui/framework/cells/RankingRow.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Label;
class ScrollView;
class UICard;
class UIKnightFlagIcon;
class UIPlayerTitle;
struct CampaignInfo;
struct KnightInfo;
struct PlayerData;
struct Team;

class UIRankPlayerObject : public BaseScrollViewObject, public RankingRow {
 public:
  // Shows the first wave.
  void Setup(const CampaignInfo& campaign, std::shared_ptr<const PlayerData> player);
  // From 1.
  void ShowWave(int wave);
  // The first wave's members, who may lie over their memories.
  void ShowUnits(bool isShown);

  std::vector<std::shared_ptr<Card>> CardsList() const override;
  std::vector<std::shared_ptr<Asset>> AssetsList() const override;
  std::vector<UITemplateCard*> represents() const override;

 private:
  void ShowTeam();

  Ref<UIPlayerTitle> Title;
  Ref<Label> Name, Level, rankingTag;
  std::vector<Ref<Object>> uiByType;
  Ref<Object> unitGrid_Wave1, unitGrid_Wave2, unitGrid_Wave3;
  Ref<Object> memoryCardGrid_Wave1, memoryCardGrid_Wave2, memoryCardGrid_Wave3;
  Ref<ScrollView> representsView;
  // The cells of all waves, by the team's slots.
  std::vector<Ref<UICard>> represents_, represents_MemoryCard;
  Ref<Object> emptyHint_MemoryCard;
  // Marks the player's own row.
  Ref<Object> ownHint;
  // By the campaign's type; the team is shown for any other.
  std::map<std::string, bool> displayTeamByType;

  std::shared_ptr<const PlayerData> playerData;
  // Null where none is shown.
  std::shared_ptr<const Team> team_;

  FIELDS(UIRankPlayerObject, BaseScrollViewObject, Title, Name, Level, uiByType, unitGrid_Wave1,
         unitGrid_Wave2, unitGrid_Wave3, memoryCardGrid_Wave1, memoryCardGrid_Wave2,
         memoryCardGrid_Wave3, representsView, represents_, represents_MemoryCard, rankingTag,
         displayTeamByType, emptyHint_MemoryCard, ownHint)
};

class UIRankKnightObject : public BaseScrollViewObject {
 public:
  void Setup(const CampaignInfo& campaign, const KnightInfo& knightInfo);

 private:
  // May be missing.
  Ref<UIKnightFlagIcon> flagIcon;
  Ref<Label> Name, Level, rankingTag;
  std::vector<Ref<Object>> uiByType;
  // Marks the player's own guild.
  Ref<Object> ownHint;

  FIELDS(UIRankKnightObject, BaseScrollViewObject, flagIcon, Name, Level, uiByType, rankingTag,
         ownHint)
};
