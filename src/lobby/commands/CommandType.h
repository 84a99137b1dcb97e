// The places inside the lobby that a navigation command can lead to. Data names them by number.
#pragma once

#include <string>

#include "engine/values/Fields.h"

enum class CommandType {
  NONE = 0,
  SHOP = 1,
  TASK = 2,
  GACHA = 3,
  QUEST = 4,
  CARD_PROFILE = 5,
  EQUIP_PROFILE = 6,
  // Over the present screen.
  SHOP_ABOVE = 7,
  // The packs in the commerce screen.
  CASHIER = 8,
  // One pack, if it can be bought.
  CASHIER_BUTTON = 9,
  PVP = 10,
  PVE = 11,
  MEMORY_STORY = 12,
  // The preparation of a sweep for an item.
  MOBUP = 13,
  EXPEDITION = 14,
  EXPEDITION_COLLECTION = 15,
  YGGDRASILL = 16,
  GUILD_SKILL = 17,
  TEAM_TRAINING = 18,
  FARMING = 19,
  CRAFTING = 20,
  RUNE = 21,
  CHARACTER_CARD = 51,
  CHARACTER_ITEM = 52,
  BACKPACK_ITEM = 61,
  BACKPACK_EQUIP = 62,
  // Where a thing can be had.
  SPEED_ACCESS = 100,
  // Any screen that the command names.
  CAMPAIGN_UI = 101,
  // One pack, whether it can be bought or not.
  EXPRESS_CASHIER = 102,
  TASK_GROUP = 103,
  MISSION_EXP = 200,
};

// "QUEST": also the key under which a feature is locked. A number for any other value.
std::string NameOf(CommandType type);

// Templates write the word.
template <>
struct ValueTraits<CommandType> {
  static bool Read(CommandType& type, JsonCursor& json);
  static void Write(const CommandType& type, std::string& json);
};
