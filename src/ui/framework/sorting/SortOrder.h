// Which way a list runs. The numbers are kept in the player's settings.
#pragma once

#include "engine/objects/Ref.h"

class Sprite;

enum class SortOrder : int { NONE = 0, ASCENDING = 1, DESCENDING = 2 };

constexpr SortOrder Flipped(SortOrder order) {
  return order == SortOrder::ASCENDING ? SortOrder::DESCENDING : SortOrder::ASCENDING;
}

// Shows the arrow of that order and hides the other; either may be missing.
void ShowOrderArrows(SortOrder order, const Ref<Sprite>& ascending, const Ref<Sprite>& descending);
