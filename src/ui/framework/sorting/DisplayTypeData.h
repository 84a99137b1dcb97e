// The kinds of list that have a sort bar, and what the bar offers for each.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "ui/framework/sorting/SortOrder.h"

struct DisplayTypeData {
  static constexpr char CARD[] = "CardPanel";
  static constexpr char CARD_SELECTOR[] = "CardSelector";
  static constexpr char CARD_LIBRARY[] = "LibraryPanel";
  static constexpr char MONSTER_LIBRARY[] = "MonsterLibraryPanel";
  static constexpr char EQUIP_LIBRARY[] = "EquipLibraryPanel";
  static constexpr char ITEM[] = "ItemPanel";
  static constexpr char ITEM_FRAGMENT[] = "ItemFragment";
  static constexpr char ITEM_TITLE[] = "ItemTitle";
  static constexpr char ITEM_KIZUNA[] = "ItemKizuna";
  static constexpr char ITEM_LIBRARY[] = "ItemLibrary";
  static constexpr char EQUIP_ISNT_EQUIP[] = "Equip_isntEquipment";
  static constexpr char EQUIP_ISNT_EQUIP_SELL[] = "Equip_isntEquipment_sells";
  static constexpr char EQUIP_ISNT_EQUIP_LOCK[] = "Equip_isntEquipment_locks";
  static constexpr char EQUIP_ISNT_EQUIP_LIMIT_BREAK[] = "Equip_isntEquipment_limitbreak";
  static constexpr char EQUIP_ISNT_EQUIP_RARE_UP[] = "Equip_isntEquipment_rareup";
  static constexpr char EQUIP_ISEQUIPMENT[] = "Equip_isEquipment";
  static constexpr char EQUIP_ISEQUIPMENT_SELL[] = "Equip_isEquipment_sells";
  static constexpr char EQUIP_ISEQUIPMENT_LOCK[] = "Equip_isEquipment_locks";
  static constexpr char EQUIP_ISEQUIPMENT_LIMIT_BREAK[] = "Equip_isEquipment_limitbreak";
  static constexpr char EQUIP_ISEQUIPMENT_RARE_UP[] = "Equip_isEquipment_rareup";
  static constexpr char EQUIP_SELECTOR[] = "EquipSelect";
  static constexpr char EQUIP_SELECTOR_ISNT[] = "EquipSelect_isnt";
  static constexpr char KNIGHT_MEMBER[] = "KnightMember";
  static constexpr char KNIGHT_SOCIAL[] = "KnightSocial";
  static constexpr char SOCIAL[] = "SocialPanel";
  static constexpr char MEMORY_CARD[] = "MemoryCardPanel";
  static constexpr char MEMORY_CARD_SELECTOR[] = "MemoryCardSelector";
  static constexpr char MEMORY_CARD_LIBRARY[] = "MemoryCardLibraryPanel";
  static constexpr char MOPUP_CARD[] = "BattlePrepare_Mopup";
};

struct SortOffer {
  // None for a list that is neither sorted nor filtered by the player.
  static std::optional<SortOffer> Of(std::string_view displayType);
  // Where the player's choice is kept. Lists of the same things share one.
  static std::string SettingsKey(std::string_view displayType);

  // The first one holds until the player chooses another.
  std::vector<std::string> sortKeys;
  std::vector<std::string> filters;
  SortOrder order = SortOrder::ASCENDING;
};
