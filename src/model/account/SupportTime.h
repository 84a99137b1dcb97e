// For what a player's representative card stands.
#pragma once

#include <string_view>

enum class SupportTime {
  none = -1,
  represents_profile = 0,
  represents_battle_normal = 1,
  represents_memoryCard = 2,
};

// The name, under which profiles refer to the card.
std::string_view NameOf(SupportTime timing);
