// A card that a player owns. The account keeps them; the rules of the card table read them.
//
// Where an operation takes the card's record and none is given, it looks it up by the card's id.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/items/Asset.h"
#include "masterdata/skills/AbilityStatus.h"

struct CardInformation;
struct EquipmentInformation;

// Worn pieces in the order in which the player came by them, and each of their records once.
struct WornEquipment {
  AssetList equips;
  std::vector<std::shared_ptr<const EquipmentInformation>> infos;
};

// The weapons that a card's figure holds in battle; empty names where it has none.
struct CardWeapon {
  std::string bundleMain, assetMain;
  std::string bundleSub, assetSub;
};

struct Card : Asset {
  // What can be unlocked for a card.
  struct QualifyKey {
    static constexpr const char* awaken = "awaken";
    static constexpr const char* awaken_sp = "awaken_sp";
  };

  Card() = default;
  Card(std::string assetID, int id, int rare, int limit, int experience, int cardType);

  // 1 for a card without a record.
  int GetLevel(const CardInformation* info = nullptr) const;
  // The highest experience that still shows that level.
  void SetLevel(int level, const CardInformation* info = nullptr);
  int GetKizunaLevel(const CardInformation* info = nullptr) const;
  // What the card costs in a team.
  int GetCost(const CardInformation* info = nullptr) const;
  bool HasExtraQualify(std::string_view key) const { return extraQualify.Get(key); }
  // With `isShowIsntEquip` also the pieces whose type is marked as no equipment.
  WornEquipment GetEquipList(bool isShowIsntEquip) const;
  // The first affixes that enough worn pieces share.
  std::vector<int> GetActiveBuilds(bool isShowIsntEquip) const;
  static std::vector<int> GetActiveBuilds(const AssetList& equips);
  // `teamType` is that of the battle's map.
  CardWeapon GetWeapon(std::string_view teamType) const;
  // The record that the card looks like: that of its skin, or its own.
  std::shared_ptr<const CardInformation> GetSkinInfo() const;

  // What the bond ("kizuna") or the potentials ("potential@") add to the stats. A stat that the
  // bond never raises is -1 there.
  AbilityStatus::ForDouble GetAttributeExtraAbility(std::string_view attributeKey) const;
  AbilityStatus::ForDouble GetAllAttributeExtraAbility() const;

  int experience = 0;
  // A CardData::Type.
  int cardType = 0;
  // By QualifyKey.
  OrderedMap<std::string, bool> extraQualify;
  FIELDS(Card, Asset, experience, cardType, extraQualify)
};

using CardList = std::vector<std::shared_ptr<Card>>;
