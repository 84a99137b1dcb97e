// What the pots and the bench have in common.
#pragma once

#include <memory>
#include <vector>

#include "masterdata/items/ItemData.h"
#include "ui/framework/screens/Ask.h"

class Object;
struct Item;

namespace Garden {
inline constexpr Asking kAsking{.captions = {"2_lobby_shop_getList"}, .followsUp = true};

// Those of which the player has at least one, the highest id first.
std::vector<std::shared_ptr<Item>> HeldItems(ItemUsageType usage);
// The screen that the reply names, shown; null when the game has no such screen.
Object* OpenResultScreen(const Answer& answer);
}  // namespace Garden
