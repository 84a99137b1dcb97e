// What the full stats of a player's card are made of. Only the card itself has to be there.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/settings/ProjectConfig.h"
#include "masterdata/items/Asset.h"

struct Card;
struct EquipmentInformation;
struct Item;
struct UserInfo;

struct GetStatusInput {
  explicit GetStatusInput(const Card& card) : card(&card) {}
  // With the titles that the signed-in player owns, where wanted, and what that account adds.
  GetStatusInput(const Card& card, bool withOwnTitles, const UserInfo* profile);

  const Card* card;
  // Pieces to count in place of those that the card wears, and their records in the same order.
  std::optional<AssetList> equips;
  std::vector<std::shared_ptr<const EquipmentInformation>> equips_info;
  // Counts also the pieces whose type is marked as no equipment.
  bool isShowIsntEquip = ProjectConfig::DEFAULT_PROFILE_SHOW_ISNTEQUIP_ABILITY;
  // Whose titles and ability items count.
  const std::vector<std::shared_ptr<Item>>* items = nullptr;
  // Whose library, training, ability tree and expeditions count.
  const UserInfo* profile = nullptr;
};
