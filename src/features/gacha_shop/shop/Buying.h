// The steps that all purchases share, whichever screen offers them.
#pragma once

#include <memory>
#include <string>

#include "engine/loop/Routine.h"
#include "features/gacha_shop/shop/GoodsRules.h"
#include "ui/framework/screens/Ask.h"

class UIStuff;

namespace Buying {

inline constexpr Asking kList{.captions = {"2_lobby_shop_getList", "2_lobby_shop_getListFailed"},
                              .followsUp = true};
inline constexpr Asking kBuy{.captions = {"2_lobby_shop_buyGoods", "2_lobby_shop_buyGoodsFailed"},
                             .followsUp = true};
inline constexpr char kResultTitle[] = "2_lobby_resultTitle_buyGoods";

// On a cell of "market/price".
void ShowPrice(UIStuff& cell, const Stuff& price, int quantity = 1);

// Asks how many; 0 when the player thinks better of it. The context may be null.
RoutineOf<int> AskQuantity(GoodsPtr goods, std::shared_ptr<const ShopOpenContext> context);
// A question whose yes spends something.
RoutineOf<bool> ConfirmPrice(std::string titleKey, std::string message);

}  // namespace Buying
