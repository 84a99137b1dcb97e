/*
 * Registers the character info table for CharInfo.json and tests an item id against a record's
 * favourites by linear search.
 */
#include "masterdata/CharInfoData.h"

#include <algorithm>

REGISTER_TABLE(CharInfoData, "CharInfo.json");

bool CharInfoInformation::IsFavoriteItem(int itemID) const {
  return std::find(favoriteItem.begin(), favoriteItem.end(), itemID) != favoriteItem.end();
}
