// A history: of draws (Log_Gacha), of a currency (Log_Stuff) or of crafting (FarmingCraftingLog).
#pragma once

#include <vector>

#include "net/APIData.h"

namespace APIData {

template <typename Row>
struct LogResult : Response {
  std::vector<Row> list;
  FIELDS(LogResult, Response, list)
};

struct GachaResult : Response {
  // The ids of the cards drawn.
  std::vector<int> cardList;
  FIELDS(GachaResult, Response, cardList)
};

}  // namespace APIData
