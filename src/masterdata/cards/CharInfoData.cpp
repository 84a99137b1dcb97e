/*
 * Answers whether an item is among a character's favourites, by its id.
 */
#include "masterdata/cards/CharInfoData.h"

#include "engine/values/Contains.h"

REGISTER_TABLE(CharInfoData, "CharInfo.json");

bool CharInfoInformation::IsFavoriteItem(int itemID) const {
  return Contains(favoriteItem, itemID);
}
