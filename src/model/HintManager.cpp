/*
 * Recounts badges from the present state of the account and writes the results into its hint map.
 * UpdateHint walks a table of strategies and runs those whose kind was asked for and whose feature
 * isn't closed. Most of them work out a number and set it in one go, under keys read from the
 * configuration. The shop and the cashier add up step by step instead, so they have to zero their
 * keys first. RemoveNotifyHint works the other way round: it reports a raised badge to the server
 * through ModelPorts and then zeroes it.
 */
#include "model/HintManager.h"

#include <algorithm>
#include <optional>
#include <set>
#include <unordered_map>

#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "masterdata/account/FarmingCraftingRecipeData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/items/Item.h"
#include "masterdata/lobby/NextData.h"
#include "masterdata/quests/DefPointData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/Ports.h"
#include "model/account/AccountGrowth.h"
#include "model/account/Notify.h"
#include "model/account/UserInfo.h"
#include "model/features/Expedition.h"
#include "model/features/FarmingInfo.h"
#include "model/shop/CashierData.h"
#include "model/shop/GoodsInfo.h"
#include "model/shop/ShopInfo.h"

namespace {
ClientData& Account() { return ClientData::instance(); }

int Config(std::string_view key) { return ConfigIntData::GetInstance().GetConfig(key); }

// A badge's key is configured, in part as a format for the shop, category or slot that it is for.
// Badges without a key are not counted.
std::string Key(std::string_view configuration) {
  return ConfigStringData::GetInstance().GetConfig(configuration);
}
std::string Key(std::string_view configuration, int number) {
  return Format(Key(configuration), number);
}

void Set(std::string_view key, int value) { HintManager::ModifyHint(key, value); }
// Adds to the count that is already there, whereas Set replaces it. Whoever counts with this has
// to zero the key beforehand, or the badge grows with each recount.
void Raise(std::string_view key, int by = 1) { Account().AddHintKey(key, by); }

// Puts out every badge whose key holds that text.
void ResetAllWith(const std::string& text) {
  // An empty text is found in every key, so without this check a missing configuration would put
  // out all badges, the server's included.
  if (text.empty()) return;
  for (auto& [key, count] : Account().myHints) {
    if (key.find(text) != std::string::npos) count = 0;
  }
}

enum class Lock { NoRule, Open, Closed };
// Tells a missing rule from a closed one, because the callers differ: UpdateHint goes ahead
// without a rule, CountExpedition insists on an open one, and CountCharacter leaves the badge
// alone. The text that IsUnLock fills in is dropped.
Lock GetLock(std::string_view systemKey) {
  auto rule = NextData::GetInstance().GetDataInfo(systemKey);
  if (!rule) return Lock::NoRule;
  std::string hint;
  return rule->IsUnLock(hint) ? Lock::Open : Lock::Closed;
}

// ---- One badge that is on or off.

void ShowWhen(std::string_view configuration, bool (UserInfo::*check)() const) {
  // Without a profile the badge keeps its earlier value instead of going out.
  const auto& profile = Account().myProfile;
  if (profile) Set(Key(configuration), ((*profile).*check)());
}
void CountGuildSkill() { ShowWhen("2_lobby_GuildSkill_HintKey", &UserInfo::HasGuildSkillCanLearn); }
void CountTeamTraining() {
  ShowWhen("2_lobby_TeamTraining_HintKey", &UserInfo::CanEnhanceTeamTraining);
}
void CountYggdrasill() { ShowWhen("2_lobby_Yggdrasill_HintKey", &UserInfo::HasYggdrasillCanLearn); }
void CountExpeditionCollection() {
  ShowWhen("2_lobby_expedition_collection_HintKey", &UserInfo::CanEnhanceExpeditionCollection);
}

void CountQuickGame() {
  auto point = DefPointData::GetInstance().GetDataInfo(DefPointData::Type::sp_quickidlegame);
  // The configured expedition supplies the group that goes into the play log key, under which the
  // quick games are counted.
  auto expedition = ExpeditionData::GetInstance().GetDataInfo(Config("1_forceGoExpeditionID"));
  if (!point || !expedition) return;
  int played = Account().GetPlayLogCount(point->GetPlayLogKey({expedition->group}));
  // The price depends on how many games have been played, and the badge is on while the next one
  // costs nothing.
  bool isFree = QuickIdleGame::GetConsumeValue(*point, played) == 0;
  Set(Key("2_lobby_expedition_quickgame_HintKey"), isFree);
}

// The edition binds no guest accounts, so nothing ever waits there.
void CountPlatformSDK() { Set(Key("z_hintKey_platformSDK_SetBinding"), 0); }

// ---- Shops and packs.

// Whether the player has opened it since its last refresh; the screen notes the day under the key.
bool IsSeen(const std::string& key, const PlayLogLimit& limit) {
  return ClientConfig::AlreadyWatched(key, limit.playLogType);
}

// Shops can share a category, so their keys are zeroed in a pass of their own. Zeroing inside the
// counting loop would wipe out what an earlier shop had added to the same category.
void ResetShop(const std::string& updated, const std::string& free) {
  for (const auto& shop : Account().shopList) {
    Set(Key("2_lobby_shop_freeHint_tab_format", shop->shopID), 0);
    Set(Key("2_lobby_shop_category_format", shop->category), 0);
  }
  Set(updated, 0);
  Set(free, 0);
  // Also reaches shops that have left the list, as long as their key contains the text of the
  // updated key.
  ResetAllWith(updated);
}

void CountShop() {
  const std::string updated = Key("2_lobby_shop_UpdatedHint");
  const std::string free = Key("2_lobby_shop_freeHint");
  ResetShop(updated, free);
  bool hasNews = false;
  for (const auto& shop : Account().shopList) {
    if (!shop->HasDailyLimit(false)) continue;
    std::string key = Key("2_lobby_shop_UpdatedHint_format", shop->shopID);
    // Kept as an int because it is added to the counts: 1 for a shop not yet looked at, 0 for one
    // that was.
    int unseen = !IsSeen(key, *shop);
    Raise(Key("2_lobby_shop_category_format", shop->category));
    Raise(key, unseen);
    Raise(updated, unseen);
    hasNews |= unseen;
  }
  for (const auto& shop : Account().shopList) {
    // Goods are filed under the shop's ID written as text.
    for (const auto& goods : Account().goodsList.Get(std::to_string(shop->shopID))) {
      if (!goods->IsFreeGood()) continue;
      // One free good adds one to the overall count, to its shop's tab and to its shop's category.
      // Two free goods in one shop thus add two to each.
      Raise(free);
      Raise(Key("2_lobby_shop_freeHint_tab_format", shop->shopID));
      Raise(Key("2_lobby_shop_category_format", shop->category));
      hasNews = true;
    }
  }
  // This tab is merely on or off: it lights up for an unseen shop or a free good, however many
  // there are.
  Set(Key("2_lobby_shop_cashier_tab_format"), hasNews);
}

// A pack names the badges that it raises: free ones until they are taken, and that for new packs
// until the player has looked at their category.
void CountCashier() {
  const std::string updated = Key("2_lobby_cashier_UpdatedHint");
  const auto& products = CashierData::GetInstance().productList();
  for (const auto& product : products) {
    // Packs may name the same keys, so all are zeroed before the second loop starts to add.
    for (const std::string& key : product->hintKey) Set(key, 0);
    Set(Key("2_lobby_cashier_UpdatedHint_category_format", product->category), 0);
  }
  ResetAllWith(updated);
  for (const auto& product : products) {
    if (!product->CanBuy()) continue;
    bool isFree = product->IsFreeProduct();
    for (const std::string& key : product->hintKey) {
      // Any key other than the updated one counts free packs; a pack that costs something adds 0
      // to it.
      if (key != updated) {
        Raise(key, isFree);
        continue;
      }
      std::string category = Key("2_lobby_cashier_UpdatedHint_category_format", product->category);
      // What was seen is noted by category, not by pack. Two buyable packs that name the updated
      // key add 2 to an unseen category, and looking at that category takes both away if they
      // share a playLogType.
      int unseen = !IsSeen(category, *product);
      Raise(category, unseen);
      Raise(updated, unseen);
    }
  }
}

// ---- Expeditions.

// Who could still be sent out.
class Idlers {
 public:
  // Expeditions name their members by asset ID, while requirements name card IDs, so the first
  // loop builds the translation that the second one needs. Members that aren't among the cards are
  // ignored. The map's keys point into the cards' own strings and are gone when the constructor
  // ends.
  Idlers() {
    std::unordered_map<std::string_view, int> cardIDs;
    for (const auto& card : Account().myCards) {
      cardIDs.emplace(card->assetID, card->id);
      owned_.insert(card->id);
    }
    for (const auto& expedition : Account().myExpedition) {
      for (const std::string& assetID : expedition->assetIDs) {
        auto card = cardIDs.find(assetID);
        if (card != cardIDs.end()) away_.insert(card->second);
      }
    }
  }

  // Nothing is reserved here, so one idle card can make several expeditions count as possible.
  // That is enough for a badge that asks only whether there is at least one.
  bool CanGoOn(const ExpeditionInformation& info) const {
    const auto& accepted = info.onlyRequireCard ? info.requireCards : info.availableCards;
    // Without a list of accepted cards anyone may go, so it suffices that fewer are away than are
    // owned: with 5 cards, 4 away passes and 5 away doesn't.
    if (accepted.empty()) return away_.size() < Account().myCards.size();
    return std::any_of(accepted.begin(), accepted.end(),
                       [this](int id) { return owned_.contains(id) && !away_.contains(id); });
  }

 private:
  std::set<int> owned_, away_;
};

// The first two numbers cover ordinary expeditions only; eternal ones are counted for their
// rewards alone.
struct ExpeditionCounts {
  int processing = 0, idle = 0;
  int rewards = 0, eternalRewards = 0;
};

ExpeditionCounts CountExpeditions() {
  ExpeditionCounts counts;
  Idlers idlers;
  auto table = ExpeditionData::GetInstance().GetTable();
  for (const ExpeditionInformation& info : *table) {
    if (info.rare == 0 || !info.CanOpenExpedition()) continue;
    auto held = FindFirst(Account().myExpedition,
                          [&info](const Expedition& own) { return own.id == info.id; });
    bool hasReward = held && held->accumulateCount > 0;
    if (info.isEternal) {
      counts.eternalRewards += hasReward;
      // Leaving here keeps eternal expeditions out of the processing count, so they use up none of
      // the places that CountExpedition compares with the maximum.
      continue;
    }
    counts.rewards += hasReward;
    if (held && held->isStarted) {
      ++counts.processing;
    } else {
      counts.idle += idlers.CanGoOn(info);
    }
  }
  return counts;
}

void CountExpedition() {
  Lock ordinary = GetLock("EXPEDITION_isntEternal");
  Lock eternal = GetLock("EXPEDITION_isEternal");
  // The two kinds have separate rules, which is why the table names none for this function. A kind
  // whose rule is missing or closed keeps its badges as they are.
  if (ordinary != Lock::Open && eternal != Lock::Open) return;
  ExpeditionCounts counts = CountExpeditions();
  if (eternal == Lock::Open) {
    Set(Key("2_lobby_expedition_isEternal_Reward_HintKey"), counts.eternalRewards);
  }
  if (ordinary == Lock::Open) {
    Set(Key("2_lobby_expedition_isntEternal_Reward_HintKey"), counts.rewards);
    // With a maximum of 3, three running expeditions turn the idle badge off, no matter how many
    // others could start.
    bool hasRoom = counts.processing < Config("2_lobby_expedition_processing_Max");
    Set(Key("2_lobby_expedition_idleSlot_HintKey"), hasRoom && counts.idle > 0);
  }
}

// ---- The farm and its workshop.

bool HasSeeds() {
  const auto& items = Account().myItems;
  return std::any_of(items.begin(), items.end(), [](const auto& item) {
    // Used-up items are passed over before their data is looked up, and an item without data
    // doesn't count as a seed.
    auto info = item->amount > 0 ? ItemData::GetInstance().Find(item->id) : nullptr;
    return info && info->HasUsage(ItemData::UsageType::FarmingSeed);
  });
}

void CountFarming() {
  int slots = std::max(Config("2_lobby_farming_seedSlot_Limit"), 0);
  // The items are searched once for all slots, and not at all when there are no slots.
  bool hasSeeds = slots > 0 && HasSeeds();
  int free = 0;
  for (int slot = 0; slot < slots; ++slot) {
    // A slot is free when it has no plot on record or when its plot has the seedID -1. With seeds
    // in hand, 4 slots and plants in 0 and 2, slots 1 and 3 light up and the total is 2.
    bool isPlanted = FindFirst(Account().myFarming, [slot](const FarmingInfo& plot) {
                       return plot.slotID == slot && plot.seedID != -1;
                     }) != nullptr;
    bool canPlant = hasSeeds && !isPlanted;
    Set(Key("2_lobby_Farming_EmptySlot_Hint_format", slot), canPlant);
    free += canPlant;
  }
  Set(Key("2_lobby_Farming_EmptySlot_HintKey"), free);
}

void CountCrafting() {
  std::string key = Key("2_lobby_crafting_HintKey");
  // The recipes' keys are built from this one. Without it they would shrink to an underscore and a
  // number, and be set under those names.
  if (key.empty()) return;
  int craftable = 0;
  for (const auto& recipe : Account().myFarmingCraftingRecipe) {
    bool canCraft = recipe->IsLearned() && Account().GetCraftingMaxAmount(recipe->rewardItemID) > 0;
    Set(key + "_" + std::to_string(recipe->id), canCraft);
    // Counts recipes, not pieces: one that could be made five times still adds 1.
    craftable += canCraft;
  }
  Set(key, craftable);
}

// ---- The server raises these; they show only once the character can be won.
void CountCharacter() {
  for (int id : CharBaseData::GetInstance().baseCharIDList()) {
    Lock lock = GetLock(Key("z_next_get_base_character_key", id));
    if (lock == Lock::NoRule) continue;
    std::string key = Key("z_notify_get_base_character_key", id);
    // A closed rule zeroes the badge. An open one writes back the count that is there, so the
    // server's number survives.
    Set(key, lock == Lock::Closed ? 0 : Account().myHints.Get(key));
  }
}

struct Strategy {
  HintType type;
  // Names the rule that opens the feature. While that is closed, its badges stay as they are.
  std::string_view systemKey;
  void (*count)();
};
// Expedition has two rows because the quick game has a rule of its own; asking for that kind runs
// both. An empty key runs the function unconditionally and leaves it to check rules itself.
constexpr Strategy kStrategies[] = {
    {HintType::Cashier, "CASHIER", CountCashier},
    {HintType::Shop, "SHOP", CountShop},
    {HintType::GuildSkill, "RUNE", CountGuildSkill},
    {HintType::TeamTraining, "TEAM_TRAINING", CountTeamTraining},
    {HintType::Yggdrasill, "YGGDRASILL", CountYggdrasill},
    {HintType::ExpeditionCollection, "EXPEDITION_COLLECTION", CountExpeditionCollection},
    {HintType::Expedition, {}, CountExpedition},
    {HintType::Expedition, "EXPEDITION_quickBattle", CountQuickGame},
    {HintType::Farming, "FARMING", CountFarming},
    {HintType::Crafting, "CRAFTING", CountCrafting},
    {HintType::Character, {}, CountCharacter},
    {HintType::Sdk, {}, CountPlatformSDK},
};
}  // namespace

HintManager& HintManager::GetInstance() { return Singleton<HintManager>(); }

void HintManager::UpdateHint(const std::vector<HintType>& updateList) {
  // Walks the table and not the list, so a kind that is named twice is still counted once.
  for (const Strategy& strategy : kStrategies) {
    if (!Contains(updateList, strategy.type)) continue;
    // Only a closed rule holds a strategy back; a key without a rule counts as open.
    if (strategy.systemKey.empty() || GetLock(strategy.systemKey) != Lock::Closed) {
      strategy.count();
    }
  }
}

void HintManager::ModifyHint(std::string_view key, int value) {
  Account().UpdateHintKey(key, value);
}

void HintManager::RemoveNotifyHint(std::string_view key) {
  // A badge that is already out sends no request.
  if (Account().myHints.Get(key) <= 0) return;
  Notify seen;
  seen.type = "hint";
  seen.title = key;
  ModelPorts::Current().setNotifyFinish(seen);
  ModifyHint(key, 0);
}
