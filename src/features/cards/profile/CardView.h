// A card as a screen looks at it: the player's own, another player's, or one that was made up to
// show a record. Whatever depends on whose it is, is answered here.
#pragma once

#include <memory>
#include <string>

#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/GetStatusInput.h"

struct CardView {
  // With its record. Empty without a card.
  static CardView Of(std::shared_ptr<Card> card);
  // The player's own, by its instance or by its record.
  static CardView Mine(const std::string& assetID);
  static CardView Mine(int cardID);
  // Among `ClientData::targetTempPlayerCards`.
  static CardView Others(const std::string& assetID);

  explicit operator bool() const { return card && cardInfo; }
  // Only such a card can be changed.
  bool IsOwn() const { return card && !isOtherPlayerData && !card->assetID.empty(); }

  // What her owner has in that slot; null for nothing.
  std::shared_ptr<Asset> Worn(int slot) const;
  // Another player's card gets nothing from what this player has. It points at `card`.
  GetStatusInput StatusInput() const;
  AbilityStatus::ForInt Status() const;

  std::shared_ptr<Card> card;
  std::shared_ptr<const CardInformation> cardInfo;
  bool isOtherPlayerData = false;
};
