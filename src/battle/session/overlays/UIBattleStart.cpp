/*
 * Fills and opens the introduction of two players before a fight. Setup gives each side its social
 * card and activates the whole afterwards. SetupGVG does the same for one battle of a series: it
 * writes the caption, the results so far, the crews' figures and the guild names, then ends in
 * Setup with the first member of each crew. It reads through both players, so neither may be null
 * there.
 */
#include "battle/session/overlays/UIBattleStart.h"

#include <utility>

#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/Card.h"
#include "model/social/PlayerData.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/widgets/TypedByPlayer.h"

REGISTER_COMPONENT(UIBattleStart);

namespace {
// An empty ID finds nothing, even if a card has an empty one too. Of several cards with the same
// ID the first is taken.
std::shared_ptr<Card> CardOf(const PlayerData& player, const std::string& assetID) {
  for (const auto& card : player.cards) {
    if (!assetID.empty() && card->assetID == assetID) return card;
  }
  return nullptr;
}

// Results 1, 2, 0 become "O X -". A number outside 0 to 2 is left out along with its space, so the
// marks after it move up.
std::string ResultsText(const std::vector<int>& results) {
  constexpr std::string_view kMarks = "-OX";
  std::string text;
  for (int result : results) {
    if (result < 0 || result >= std::ssize(kMarks)) continue;
    if (!text.empty()) text += ' ';
    text += kMarks[result];
  }
  return text;
}
}  // namespace

void UIBattleStart::Setup(Player left, const std::string& leftCard, Player right,
                          const std::string& rightCard) {
  SetupSocialCard(player_left, std::move(left), leftCard);
  SetupSocialCard(player_right, std::move(right), rightCard);
  SetActive(true);
}

void UIBattleStart::SetupSocialCard(const Ref<UISocialCard>& card, Player player,
                                    const std::string& assetID) {
  if (!card) return;
  card->SetActive(false);
  card->Setup(std::move(player), assetID);
  card->SetActive(true);
}

void UIBattleStart::SetupGVG(Player left, const std::vector<AssetIDs>& leftCrews, Player right,
                             const std::vector<AssetIDs>& rightCrews, int battleIndex,
                             const std::vector<int>& results) {
  // The index counts from 0. Outside the list the crew is empty, which hides that side's figures
  // and hands its social card an empty ID.
  const auto crewOf = [battleIndex](const std::vector<AssetIDs>& crews) {
    return battleIndex >= 0 && battleIndex < std::ssize(crews) ? crews[battleIndex] : AssetIDs();
  };
  const AssetIDs blue = crewOf(leftCrews), red = crewOf(rightCrews);
  SetText(GVGCaption, "BATTLE " + std::to_string(battleIndex + 1));
  SetText(GVGCaptionInfo, ResultsText(results));
  ShowResults(results);
  SetupSpine(GVGBlueSpine, GVGBlueGrid, *left, blue);
  SetupSpine(GVGRedSpine, GVGRedGrid, *right, red);
  ShowTyped(GVGBlueGuildNameCaption, left->profile->knightName);
  ShowTyped(GVGRedGuildNameCaption, right->profile->knightName);
  Setup(left, blue.empty() ? "" : blue.front(), right, red.empty() ? "" : red.front());
}

void UIBattleStart::ShowResults(const std::vector<int>& results) {
  for (size_t i = 0; i < resultSigns.size(); ++i) {
    // Unlike in the text, a result without a name keeps its place here: its sign is hidden and the
    // later ones stay with their battles.
    const bool isKnown =
        i < results.size() && results[i] >= 0 && results[i] < std::ssize(resultNames);
    SetShown(resultSigns[i], isKnown);
    if (isKnown) resultSigns[i]->SetSpriteName(resultNames[static_cast<size_t>(results[i])]);
  }
}

void UIBattleStart::SetupSpine(const Figures& slots, const Ref<Grid>& grid,
                               const PlayerData& player, const AssetIDs& crew) {
  for (size_t i = 0; i < slots.size(); ++i) {
    const auto card = i < crew.size() ? CardOf(player, crew[i]) : nullptr;
    const auto look = card ? card->GetSkinInfo() : nullptr;
    SetShown(slots[i], look != nullptr);
    if (slots[i] && look) slots[i]->Setup_btChar_spine(look, player.profile);
  }
  if (grid) grid->RepositionLater();
}
