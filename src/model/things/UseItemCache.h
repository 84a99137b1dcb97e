// The use of an item that the player is about to confirm. Item dialogs fill it in, the request
// sends it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "masterdata/items/Stuff.h"

struct ItemInformation;

// What a request does with the items.
struct UseItemType {
  static constexpr char USE[] = "use";
  static constexpr char ASK[] = "ask";
};

struct UseItemCache {
  static UseItemCache& instance();
  void Clear() { *this = {}; }

  std::shared_ptr<const ItemInformation> startedItemInfo;
  // What is spent.
  std::vector<Stuff> stuffs;
  // The card or piece that it is used on; empty: none.
  std::string assetID;
};
