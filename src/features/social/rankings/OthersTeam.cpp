/*
 * Finds a team and its cards within one player's own record and draws a card into a cell, with
 * null standing for whatever is not found.
 */
#include "features/social/rankings/OthersTeam.h"

#include <algorithm>
#include <utility>

#include "engine/widgets/Optional.h"
#include "masterdata/cards/CardData.h"
#include "model/social/PlayerData.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/widgets/TypedByPlayer.h"

namespace OthersTeam {
std::shared_ptr<const Team> Find(const PlayerData& player, const std::string& type, int id) {
  const auto found = std::ranges::find_if(player.teams, [&](const auto& team) {
    return team && team->type() == type && team->id == id;
  });
  return found == player.teams.end() ? nullptr : *found;
}

std::shared_ptr<Card> CardAt(const PlayerData& player, const std::vector<std::string>& slots,
                             int slot) {
  // Slots past the end count as empty: a list of three has slots 0 to 2, and slot 3 gives null.
  // The slot must not be negative.
  if (slot >= std::ssize(slots)) return nullptr;
  const std::string& assetID = slots[static_cast<size_t>(slot)];
  const auto found = std::ranges::find_if(
      player.cards, [&](const auto& card) { return card && card->assetID == assetID; });
  // An empty ID means an empty slot, even if some card in the record had an empty ID too.
  return assetID.empty() || found == player.cards.end() ? nullptr : *found;
}

void Show(UICard& cell, int index, std::shared_ptr<Card> card, const PlayerData& owner) {
  cell.Setup(index, std::move(card), {}, owner.profile);
  // A card may bear its owner's name.
  if (cell.info_card) ShowTyped(cell.stuffName, cell.info_card->GetName(owner.profile.get()));
}
}  // namespace OthersTeam
