// Introduces two players before they fight each other. Any of its widgets may be missing.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/session/players/UISocialCard.h"

class MyUnitSprite;
class Sprite;
struct PlayerData;

class UIBattleStart : public Component {
 public:
  using Player = std::shared_ptr<const PlayerData>;
  using AssetIDs = std::vector<std::string>;

  void Setup(Player left, const std::string& leftCard, Player right, const std::string& rightCard);
  // For a match of several battles: each side's crew for each of them, and how those before ended
  // (0 drawn, 1 won, 2 lost).
  void SetupGVG(Player left, const std::vector<AssetIDs>& leftCrews, Player right,
                const std::vector<AssetIDs>& rightCrews, int battleIndex,
                const std::vector<int>& results);
  void Close() { GetObject().Destroy(); }

 private:
  using Figures = std::vector<Ref<MyUnitSprite>>;

  static void SetupSocialCard(const Ref<UISocialCard>& card, Player player,
                              const std::string& assetID);
  void ShowResults(const std::vector<int>& results);
  static void SetupSpine(const Figures& slots, const Ref<Grid>& grid, const PlayerData& player,
                         const AssetIDs& crew);

  Ref<UISocialCard> player_left, player_right;
  Ref<Label> GVGCaption, GVGCaptionInfo;
  // The same results as signs, one for each battle; `resultNames` has those for 0, 1 and 2.
  std::vector<Ref<Sprite>> resultSigns;
  std::vector<std::string> resultNames;
  // The left side is blue.
  Ref<Grid> GVGBlueGrid, GVGRedGrid;
  Figures GVGBlueSpine, GVGRedSpine;
  Ref<Label> GVGBlueGuildNameCaption, GVGRedGuildNameCaption;

  FIELDS(UIBattleStart, Component, player_left, player_right, GVGCaption, GVGCaptionInfo,
         resultSigns, resultNames, GVGBlueGrid, GVGRedGrid, GVGBlueSpine, GVGRedSpine,
         GVGBlueGuildNameCaption, GVGRedGuildNameCaption)
  OPERATIONS(UIBattleStart, Close)
};
