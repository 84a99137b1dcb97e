// Everything that is owned by the number: currencies, consumables, gifts, souls, seeds, titles,
// boxes, points.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/time/TimePeriod.h"
#include "masterdata/SerialDataInfo.h"
#include "masterdata/ValueRange.h"
#include "masterdata/skills/AbilityStatus.h"

struct CardInformation;
struct Item;

// What `param1` of a consumable says that it does.
namespace ItemParam_Consumable {
inline constexpr int ADD_AP = 1;
inline constexpr int ADD_CARD_EXP = 2;
inline constexpr int ATTRIBUTE = 100;
inline constexpr int IDLE_GAME = 101;
}  // namespace ItemParam_Consumable

enum class ItemUsageType {
  None = -1,
  Currency = 0,
  Consumables = 1,
  Lottery = 2,
  CastleCard = 3,
  CastleMap = 4,
  Merge = 5,
  MemoryCardExp = 6,
  Skin = 7,
  FarmingSeed = 8,
  FarmingSpeedUp = 9,
  FarmingCraftingResource = 10,
  FavoriteGift = 11,
  CardKizunaGift = 12,
  CharacterKizunaGift = 13,
  Other = 99,
  CardSoul = 100,
  Title = 101,
  AbilityItem = 102,
  UnlockQuest = 103,
  MemoryCardSoul = 104,
  ItemLibrary = 105,
  FarmingCraftingRecipe = 106,
  GachaBox = 600,
  Benefit = 601,
  ChoiceBox = 602,
  TASK_PT = 993,
  ACCOUNT_ATTRIBUTE = 994,
  KNIGHT_PT = 995,
  VIP_EXP = 996,
  GUILD_PT = 997,
  AP = 998,
  PLAYER_EXP = 999,
};

struct ItemInformation : SerialDataInfo, AbilityStatus::ForInt {
  using UsageType = ItemUsageType;

  // `usage_extra`, and `usage` where that lacks it.
  std::vector<UsageType> TypeExtra() const;
  bool HasUsage(UsageType usage) const;
  // When it exists.
  TimePeriod Time() const;

  // Whether a list filtered by texts as "RARE_3" shows it.
  bool CanDisplay(const std::vector<std::string>& filterList, bool isIntersection) const;
  // The text by which it takes its place in a sorted list. `item` is what the player has of it,
  // null for nothing.
  using SerialDataInfo::GetSortUID;
  std::string GetSortUID(std::string_view sortType, int index, const Item* item,
                         double& abilityValue) const;
  // Shows the small icon, or the normal one where there is none.
  bool GetSmallSprite(Sprite* sprite) const;
  // Whether this gift strengthens the bond with that card.
  bool Kizuna_IsMatchRule(int cardID) const;
  bool Kizuna_IsMatchRule(const CardInformation* card) const;

  // Shown in the inventory.
  bool isVisible = false;
  bool needAsk = false;
  // The item finder offers to sweep quests for it.
  bool showQuestAtSpeedAccess = false;
  UsageType usage = UsageType::Currency;
  std::vector<UsageType> usage_extra;
  // The most that a player can hold.
  int maximum = 0;
  // What these mean depends on the usage: an ItemParam_Consumable, the card that has the skin.
  int param1 = 0, param2 = 0, param3 = 0;
  std::string paramS1;
  // Whom a gift suits: ids of cards, or a rarity (1 to 19) and an element (0, 20 to 29).
  std::vector<int> paramA1;
  std::string dateBegin, dateEnd;
  int durationSec = 0;
  FIELDS(ItemInformation, SerialDataInfo, isVisible, needAsk, showQuestAtSpeedAccess, usage,
         usage_extra, maximum, param1, param2, param3, paramS1, paramA1, ABILITY_STATS, dateBegin,
         dateEnd, durationSec)
};

class ItemData : public Table<ItemInformation> {
 public:
  using UsageType = ItemUsageType;
  enum class Currency { NO, GEM, FREE_GEM, PAID_GEM, GOLD };
  using Infos = std::vector<RecordPtr<ItemInformation>>;

  static ItemData& GetInstance() { return Singleton<ItemData>(); }
  ItemData() : Table("Item") {}

  // Those that have not expired.
  Infos GetAllDataInfo() const;
  using FilterCondition = std::function<bool(const ItemInformation&)>;
  Infos GetInfosByCondition(const FilterCondition& condition) const;
  Infos GetInfoListByUsage(UsageType usage) const;
  // The first of that usage; a usage without any is logged and gives -1.
  int GetIDByUsage(UsageType usage) const;
  // Only those that players get to see.
  int GetTotalCountByUsage(UsageType usage) const;
  // The rarities of what players get to see, currencies and titles aside.
  ValueRange GetRareRange() const;

  // What owning such items adds to every card, however many there are of each.
  static AbilityStatus::ForInt GetAbilityFromItemType(
      const std::vector<std::shared_ptr<Item>>& items, UsageType usage);

  static bool IsGem(int id);
  static bool IsPaidGem(int id);
  static bool IsGem(Currency currency);

  // The sort texts of the list being shown, by the items' ids.
  void SnapShotTableByUID(std::string_view sortType,
                          const std::vector<std::shared_ptr<Item>>& items);
  void ClearSnapShot() { snapShotTable.clear(); }
  std::unordered_map<int, std::string> snapShotTable;
};

constexpr std::string_view kCurrencyNames[] = {"NO", "GEM", "FREE_GEM", "PAID_GEM", "GOLD"};
constexpr auto& NamesOf(ItemData::Currency) { return kCurrencyNames; }
