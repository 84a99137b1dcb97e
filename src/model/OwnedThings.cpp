// What the player owns and can spend.
#include <algorithm>
#include <limits>
#include <set>

#include "core/settings/ConfigIntData.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/account/FarmingCraftingRecipeData.h"
#include "masterdata/account/VIPCurveData.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/Item.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/social/KnightInfo.h"

namespace {
int Config(std::string_view key) { return ConfigIntData::GetInstance().GetConfig(key); }

// What an item that nobody holds stands for: points and experience.
int AmountOf(ItemUsageType usage, const ClientData& account) {
  // Without a profile, guild points and experience count as 0. Action points come from a static
  // function and don't need it.
  const UserInfo* profile = account.myProfile.get();
  switch (usage) {
    case ItemUsageType::KNIGHT_PT:
      return account.myKnightInfo ? account.myKnightInfo->GetRestKnightPoint() : 0;
    case ItemUsageType::GUILD_PT:
      return profile ? profile->GetRestGuildPoint() : 0;
    case ItemUsageType::AP:
      return UserInfo::GetNowActionPoint();
    case ItemUsageType::PLAYER_EXP:
      return profile ? profile->experience : 0;
    default:
      return 0;
  }
}

// Whether an owned thing is of a kind that is kept like equipment without being worn.
class IsntEquipment {
 public:
  // A piece without equipment data gives false, so the callers count it as ordinary equipment.
  bool operator()(const Asset& asset) const {
    auto info = EquipmentData::GetInstance().Find(asset.id);
    return info && Contains(types_, info->type);
  }

 private:
  // Read once when the object is made, so a caller should build one and use it for its whole loop.
  std::vector<int> types_ = EquipTypeData::GetInstance().GetNotEquipmentID(true);
};
}  // namespace

std::shared_ptr<Item> ClientData::GetItem(int id, const ItemInformation* info) const {
  auto held = FindFirst(myItems, [id](const Item& item) { return item.id == id; });
  if (held) return held;
  auto item = std::make_shared<Item>(id, 0);
  // Keeps the record that was looked up alive while info points to it. A caller who passes the
  // record saves the lookup.
  auto own = info ? nullptr : ItemData::GetInstance().Find(id);
  if (!info) info = own.get();
  if (info) item->amount = AmountOf(info->usage, *this);
  return item;
}

int ClientData::GetItemAmount(int id) const { return GetItem(id)->amount; }

int ClientData::GetGemAmount(ItemData::Currency currency) const {
  // Adds as doubles, because two large ints could overflow before the cast had a chance to limit
  // the sum.
  auto sum = [](double a, double b) { return SaturatingCast<int>(a + b); };
  int free = GetItemAmount(Config("itemIDForFreeGem"));
  int paid = GetItemAmount(Config("itemIDForAndroidGem"));
  // Below 1, the iOS gems are left out of both the paid amount and the total.
  if (Config("gemSeperatePlatform") >= 1)
    paid = sum(paid, GetItemAmount(Config("itemIDForiOSGem")));
  switch (currency) {
    case ItemData::Currency::GEM:
      return sum(free, paid);
    case ItemData::Currency::FREE_GEM:
      return free;
    case ItemData::Currency::PAID_GEM:
      return paid;
    default:
      return 0;
  }
}

bool ClientData::CheckItemIsGem(int id) { return ItemData::IsGem(id); }

// The free gem's ID stands for free and paid gems together, a paid gem's ID for the paid ones
// alone. With 100 free and 50 paid, the first gives 150 and the second 50. Equipment has no stored
// amount, so its pieces are counted.
int ClientData::GetAmount(int id) const {
  if (id == Config("itemIDForFreeGem")) return GetGemAmount(ItemData::Currency::GEM);
  if (ItemData::IsPaidGem(id)) return GetGemAmount(ItemData::Currency::PAID_GEM);
  if (SerialDataInfo::GetDataTypeByID(id) != Type::EQUIPMENT) return GetItemAmount(id);
  return std::count_if(myAssets.begin(), myAssets.end(),
                       [id](const auto& entry) { return entry.second->id == id; });
}

// A price in paid gems has to be met from paid gems; a price in other gems may draw on both sorts.
bool ClientData::IsConsumeEnough(int consume_id, int consume_amount) const {
  if (!ItemData::IsGem(consume_id)) return IsItemEnough(consume_id, consume_amount);
  return IsGemEnough(
      ItemData::IsPaidGem(consume_id) ? ItemData::Currency::PAID_GEM : ItemData::Currency::GEM,
      consume_amount);
}

// Each entry is compared with the full holding, so entries for the same thing have to be joined
// beforehand, as MergeSameContent does. An empty list counts as affordable.
bool ClientData::IsConsumeEnough(const std::vector<Stuff>& consumes) const {
  return std::all_of(consumes.begin(), consumes.end(), [this](const Stuff& consume) {
    return IsConsumeEnough(consume.id, consume.amount);
  });
}

int ClientData::CountCanUseMaxTimes(int id, int unitPrice) const {
  // A price below 1 gives -1 instead of a count, which also keeps the division away from zero.
  // Otherwise the result is rounded down: 250 held at a price of 100 gives 2.
  if (unitPrice < 1) return -1;
  return (ItemData::IsGem(id) ? GetAmount(id) : GetItemAmount(id)) / unitPrice;
}

std::shared_ptr<Asset> ClientData::GetAsset(std::string_view assetID) const {
  // An empty ID gives null quietly, while an unknown one is also logged. Cards are searched before
  // the other assets.
  if (assetID.empty()) return nullptr;
  auto card = FindFirst(myCards, [assetID](const Card& owned) { return owned.assetID == assetID; });
  if (card) return card;
  if (auto asset = myAssets.Find(assetID)) return *asset;
  LogWarning("Cannot find assetID: " + std::string(assetID));
  return nullptr;
}

RecordList<Asset> ClientData::GetAssets(Type type) const {
  if (type == Type::CARD) return {myCards.begin(), myCards.end()};
  if (type == Type::EQUIPMENT) {
    auto [first, end] = SerialDataInfo::GetDataTypeRange(type);
    // The filter says what to leave out, so it is the range turned round: IDs below first, and
    // those from end upwards, are dropped.
    return GetAssetForSpecifyFilter(
        [first, end](const Asset& asset) { return asset.id < first || asset.id >= end; });
  }
  LogWarning("Din't define type " + std::to_string(static_cast<int>(type)));
  return {};
}

ClientData::Texts ClientData::GetAssetIDs(Type type) const {
  Texts ids;
  for (const auto& asset : GetAssets(type)) {
    // The cast holds because GetAssets fills the list from myCards for this type. Cards that
    // aren't units are left out; for equipment all IDs are returned.
    auto card = type == Type::CARD ? static_cast<const Card*>(asset.get()) : nullptr;
    if (!card || card->cardType == static_cast<int>(CardType::Unit)) ids.push_back(asset->assetID);
  }
  return ids;
}

RecordList<Asset> ClientData::GetAssetForSpecifyFilter(
    const std::function<bool(const Asset&)>& needFilter) const {
  RecordList<Asset> left;
  for (const auto& [assetID, asset] : myAssets) {
    // True from the filter drops the asset. An empty function keeps them all.
    if (!needFilter || !needFilter(*asset)) left.push_back(asset);
  }
  return left;
}

ClientData::AssetSize ClientData::GetAssetSize() const {
  IsntEquipment isntEquipment;
  AssetSize size;
  for (const auto& [assetID, asset] : myAssets) {
    // The conditional picks one of the two counters itself, not its value, and the increment goes
    // to that one.
    ++(isntEquipment(*asset) ? size.isntEquip : size.equip);
  }
  return size;
}

RecordList<Asset> ClientData::GetEquipListByType(std::string_view specifyDisplayType) const {
  IsntEquipment isntEquipment;
  bool isWanted = specifyDisplayType == "Equip_isntEquipment";
  auto list = GetAssets(Type::EQUIPMENT);
  // "Equip_isntEquipment" keeps the pieces that aren't worn; any other text, an unknown one
  // included, keeps the rest.
  std::erase_if(list, [&](const auto& asset) { return isntEquipment(*asset) != isWanted; });
  return list;
}

// Exchanges a possibly outdated list for the account's present objects with the same IDs. Pieces
// no longer owned drop out, and the order is that of the account, not of targetList.
RecordList<Asset> ClientData::UpdateEquipListBaseOnTarget(
    const RecordList<Asset>& targetList) const {
  std::set<std::string_view> wanted;
  for (const auto& target : targetList) wanted.insert(target->assetID);
  auto list = GetAssets(Type::EQUIPMENT);
  std::erase_if(list, [&wanted](const auto& asset) { return !wanted.contains(asset->assetID); });
  return list;
}

bool ClientData::HasOtherEquip(int equipmentType) const {
  auto list = GetAssets(Type::EQUIPMENT);
  return std::any_of(list.begin(), list.end(), [equipmentType](const auto& asset) {
    // A piece with a bindingAssetID doesn't count, even if its type fits.
    if (!asset->bindingAssetID.empty()) return false;
    auto info = EquipmentData::GetInstance().Find(asset->id);
    return info && info->type == equipmentType;
  });
}

std::shared_ptr<Card> ClientData::GetMainCard(const RecordList<Card>* refList) const {
  auto info = CardData::GetInstance().GetDataInfoMain();
  if (!info) return nullptr;
  // A list that is passed in replaces the account's cards altogether, even when it is empty.
  return FindFirst(refList ? *refList : myCards,
                   [&info](const Card& card) { return card.id == info->id; });
}

bool ClientData::CanRareUpCard(const Card& card) const {
  if (card.GetKizunaLevel() < cardRareUpCondition_kizunaLv()) return false;
  // The card's ID serves as the area, and the quest's ID is built from it: card 12 with a progress
  // of 5 asks for quest 12005 in area 12. Where there is no such quest, the level alone decides.
  auto quest = BattleMapData::GetInstance().GetDataInfo(
      card.id, card.id * 1000 + cardRareUpCondition_progress());
  return !quest || quest->IsPassedThisQuest();
}

int ClientData::GetCardProvideGuildPoint() const {
  int rareSteps = 0;
  for (const auto& card : myCards) {
    auto info = CardData::GetInstance().Find(card->id);
    // Counts the steps above the rarity a card starts with: one at 5 that started at 3 gives 2.
    // The floor of 0 keeps a lower value from taking away what other cards provide.
    if (info) rareSteps += std::max(card->rare - info->rare, 0);
  }
  return rareSteps * cardPerRareProvideGuildPoint();
}

int ClientData::GetVIPProvideGuildPoint() const {
  return std::max(UserInfo::GetVIPParam(VIPCurveData::TYPE::GuildPointExtraAdd).param1, 0);
}

RecordPtr<FarmingCraftingRecipeInformation> ClientData::GetFarmingCraftingRecipe(int id) const {
  return FindFirst(myFarmingCraftingRecipe, [id](const auto& recipe) { return recipe.id == id; });
}

RecordPtr<FarmingCraftingRecipeInformation> ClientData::GetFarmingCraftingRecipeByRewardID(
    int rewardID) const {
  return FindFirst(myFarmingCraftingRecipe,
                   [rewardID](const auto& recipe) { return recipe.rewardItemID == rewardID; });
}

int ClientData::GetCraftingMaxAmount(int recipeRewardID) const {
  return GetCraftingMaxAmount(GetFarmingCraftingRecipeByRewardID(recipeRewardID).get());
}

// The scarcest material decides. With 10 held at 3 each and 4 held at 2 each, the results are 3
// and 2, so 2 can be made. A material whose needed amount isn't positive brings the result to 0.
int ClientData::GetCraftingMaxAmount(const FarmingCraftingRecipeInformation* recipeData) const {
  if (!recipeData) return 0;
  auto resources = recipeData->ResourceItems();
  // Without this check a recipe that needs nothing would give the largest int.
  if (resources.empty()) return 0;
  int most = std::numeric_limits<int>::max();
  for (const Stuff& need : resources) {
    most = std::min(most, need.amount > 0 ? GetItemAmount(need.id) / need.amount : 0);
  }
  return most;
}

// Lines keep the order of their first appearance, and the list passed in isn't changed.
std::vector<Stuff> ClientData::MergeSameContent(const std::vector<Stuff>& target) {
  std::vector<Stuff> merged;
  for (const Stuff& line : target) {
    auto same = std::find_if(merged.begin(), merged.end(),
                             [&line](const Stuff& known) { return known.IsEqual(line); });
    if (same == merged.end()) {
      merged.push_back(line);
    } else {
      // The factor 1.0 makes this a sum of doubles, which large amounts can't overflow before the
      // cast.
      same->amount = SaturatingCast<int>(1.0 * same->amount + line.amount);
    }
  }
  return merged;
}
