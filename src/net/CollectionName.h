// The parts of the account that ServerAPI::GetUserData can ask for.
#pragma once

#include <string>
#include <vector>

namespace APIData {

// Names the parts of the account as plain strings and offers two ready groups of them for
// refreshing. A caller picks single constants or takes a group, which comes as a vector of its own
// that it may extend. The constants are char pointers, so compare them as std::string or
// std::string_view; == between two of them would compare addresses.
struct CollectionName {
  static constexpr const char* USER_DATA = "UserData";
  static constexpr const char* USER_DATA_rivate = "UserDataPrivate";
  static constexpr const char* ITEM = "Item";
  static constexpr const char* QUALIFY = "Qualify";
  static constexpr const char* CARD = "Card";
  static constexpr const char* MEMORY_CARD = "MemoryCard";
  static constexpr const char* ASSET = "Asset";
  static constexpr const char* TEAM = "Team";
  static constexpr const char* SUPPORT = "Support";
  static constexpr const char* LOGIN_BONUS = "LoginBonus";
  static constexpr const char* GIFT = "Gift";
  static constexpr const char* TASK = "Task";
  static constexpr const char* EXPEDITION = "Expedition";
  static constexpr const char* BATTLE_PROGRESS = "BattleProgress";
  static constexpr const char* FLAG = "Flag";
  static constexpr const char* FLAGTIME = "FlagTime";
  static constexpr const char* PLAY_LOG = "PlayLog";
  static constexpr const char* BENEFIT = "Benefit";
  static constexpr const char* PRESET = "Preset";
  static constexpr const char* SHOP = "Shop";
  static constexpr const char* CASHIER = "Cashier";
  static constexpr const char* Farming = "Farming";
  // Begins with a small letter, unlike the other values here, so use the constant instead of
  // typing the name.
  static constexpr const char* CAMPAIGN = "campaign";
  static constexpr const char* KNIGHT_DATA = "KnightData";

  // What a new day may have changed.
  static std::vector<std::string> GetDailyUpdateCollection();
  // What the player's deeds may have changed.
  static std::vector<std::string> GetChangeableCollection();
};

}  // namespace APIData
