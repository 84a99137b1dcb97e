// What characters like to be given.
#pragma once

#include <vector>

#include "masterdata/Table.h"

struct CharInfoInformation {
  bool IsFavoriteItem(int itemID) const;

  // The `libraryInfo` of the character's cards.
  int id = 0;
  std::vector<int> favoriteItem;
  FIELDS(CharInfoInformation, void, id, favoriteItem)
};

class CharInfoData : public Table<CharInfoInformation> {
 public:
  static CharInfoData& GetInstance() { return Singleton<CharInfoData>(); }
  CharInfoData() : Table("CharInfoData") {}
};
