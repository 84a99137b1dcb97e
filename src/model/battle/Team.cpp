/*
 * Keeps a team's type as first set and sums its cost from the cards that the player owns.
 */
#include "model/battle/Team.h"

#include "engine/Log.h"
#include "masterdata/cards/Card.h"
#include "model/ClientData.h"

void Team::SetType(std::string type) {
  if (type_.empty()) {
    type_ = std::move(type);
  } else if (type_ != type) {
    LogError("Why change Team.type !? Need record stack or log.");
  }
}

int Team::GetTotalCost() const {
  int cost = 0;
  for (const std::string& assetID : member) {
    if (assetID.empty()) continue;
    auto card = FindFirst(ClientData::instance().myCards,
                          [&assetID](const Card& owned) { return owned.assetID == assetID; });
    // A card that is not among the player's own adds nothing, which is what keeps a borrowed
    // supporter free.
    if (card) cost += card->GetCost();
  }
  return cost;
}
