/*
 * Collects the places that yield an item and turns them into the finder's lines. One function for
 * each kind of source scans master data or the player's account and gives commands that carry
 * their own display texts. SourcesOf drops those that lead to no screen and puts a heading before
 * the groups that have one. Nothing is cached, so the lines show the state at the time of the
 * call.
 */
#include "features/quests/finder/ItemSources.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "features/quests/selection/ShownQuests.h"
#include "features/quests/sweep/SweepLists.h"
#include "lobby/commands/CommandManager.h"
#include "masterdata/account/FarmingCraftingRecipeData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/GiftLines.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/ExpeditionAreaData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "masterdata/quests/TaskData.h"
#include "model/ClientData.h"
#include "model/shop/GoodsInfo.h"
#include "model/shop/ShopInfo.h"

namespace {
using Commands = std::vector<CommandData>;
using enum CommandType;

ClientData& Account() { return ClientData::instance(); }
// -1 lifts the limit. It applies to quests and cards only.
int Limit() { return ConfigIntData::GetInstance().GetConfig("speedAccess_contentLimit"); }

CommandData To(CommandType type, int param1, int param2, std::string title, std::string subTitle,
               std::string strParam1 = {}) {
  CommandData command(type, param1, param2);
  command.displaySpeedAccessTitle = std::move(title);
  command.displaySpeedAccessSubTitle = std::move(subTitle);
  command.strParam1 = std::move(strParam1);
  return command;
}

bool Holds(const std::vector<Stuff>& things, int id) {
  return std::ranges::any_of(things, [id](const Stuff& thing) { return thing.id == id; });
}

bool Gives(const TaskInformation& task, int id) {
  return Holds(GetGifts(task, task.gift_size, "gift_", "_{0}"), id) && task.IsInTime(true);
}

Commands ByPlace(Commands commands) {
  // Stable, so commands with the same UID keep the order in which they were found.
  StableSort(commands, [](const auto& a, const auto& b) { return a.GetUID() < b.GetUID(); });
  return commands;
}

Commands Quests(int id) {
  BattleMapData::Infos quests;
  for (const auto& area : AreasInTime()) {
    for (const auto& quest : QuestsOf(*area)) {
      if (quest->IsInTime() && quest->IsContainedLoot(id)) quests.push_back(quest);
    }
  }
  // With a limit of 10, ten quests stay in the order of their areas, while an eleventh sends the
  // whole list through GetSortedQuestForSpeedAccess. No ByPlace follows, as it would undo that
  // order.
  if (Limit() != -1 && std::ssize(quests) > Limit()) {
    quests = BattleMapData::GetSortedQuestForSpeedAccess(quests, Limit());
  }
  Commands found;
  for (const auto& quest : quests) {
    found.push_back(To(QUEST, quest->areaID, quest->questID,
                       BattleAreaData::GetInstance().GetAreaName(quest->areaID), quest->GetName()));
  }
  return found;
}

Commands Shops(int id) {
  Commands found;
  for (const auto& [key, list] : Account().goodsList) {
    // Hidden goods are passed over within the search, so one cannot mask a visible entry further
    // down. Each list gives at most one line, for its first match.
    const auto goods = FindFirst(list, [id](const GoodsInfo& entry) {
      return !entry.doNotDisplayAtSpeedAccess && entry.id_goods == id;
    });
    if (!goods) continue;
    // A shop that is not in shopList costs the line its subtitle, not its place.
    const auto shop = FindFirst(
        Account().shopList, [&](const ShopInfo& entry) { return entry.shopID == goods->shopID; });
    found.push_back(To(SHOP, goods->shopID, goods->id, Caption::Get("2_lobby_shop_activity"),
                       shop ? shop->GetName() : ""));
  }
  return ByPlace(found);
}

Commands Recipes(int id) {
  const auto recipe = FindFirst(Account().myFarmingCraftingRecipe, [id](const auto& entry) {
    return entry.rewardItemID == id && entry.IsLearned();
  });
  if (!recipe) return {};
  return {To(CRAFTING, recipe->id, -1, Caption::Get("2_lobby_farming_crafting_title"),
             Caption::Get("2_lobby_farming_crafting_subTitle"))};
}

Commands Rounds(int id) {
  Commands found;
  for (const auto& round : *ExpeditionData::GetInstance().GetTable()) {
    // The area is looked up for eternal rounds only, so the null test below drops the others along
    // with rounds whose area is unknown.
    const auto area =
        round.isEternal ? ExpeditionAreaData::GetInstance().Find(round.areaID) : nullptr;
    if (!area || !area->CanOpenArea() || !Contains(Account().GetExpeditionReward(round.id), id))
      continue;
    // Voyages uses the same command type and IDs from the same table; the last parameter tells the
    // two apart.
    found.push_back(To(EXPEDITION, round.id, -1, Caption::Get("2_lobby_idleGame_title"),
                       round.GetName(), "isEternal"));
  }
  return ByPlace(found);
}

Commands Voyages(int id) {
  Commands found;
  std::vector<int> listed;
  for (const auto& voyage : *ExpeditionData::GetInstance().GetTable()) {
    const int who = voyage.referenceBaseCardID;
    if (voyage.isEternal || who < 1 || Contains(listed, who)) continue;
    const auto card = CardData::GetInstance().Find(who);
    if (!card || !(Holds(voyage.GetGifts(), id) || Holds(voyage.GetLoots(), id))) continue;
    // Noted only once a voyage of the card yields the item, so an earlier one without it does not
    // block the card. If voyages 1, 2 and 3 belong to card 7 and the last two yield the item, only
    // 2 is listed.
    listed.push_back(who);
    found.push_back(To(EXPEDITION, voyage.id, -1, Caption::Get("2_lobby_expedition_titleCH"),
                       card->GetName(), "isntEternal"));
  }
  return ByPlace(found);
}

Commands Tasks(int id) {
  Commands found;
  // ByPlace sorts both types together at the end, so this order matters only between equal UIDs.
  for (const TaskType type : {TaskType::Daily, TaskType::Weekly}) {
    const char* title = type == TaskType::Weekly ? "2_lobby_task_weekly" : "2_lobby_task_daily";
    for (const auto& task : TaskData::GetInstance().GetTaskDataInfos(type)) {
      if (task->invisible || !Gives(*task, id)) continue;
      found.push_back(To(TASK, int(type), task->id, Caption::Get(title), task->GetName()));
    }
  }
  return ByPlace(found);
}

Commands CardTasks(int id) {
  const auto owned = [](int cardID) {
    return FindFirst(Account().myCards, [cardID](const Card& card) { return card.id == cardID; });
  };
  CardData::Infos cards;
  for (const auto& task : TaskData::GetInstance().GetTaskDataInfos(TaskType::Card)) {
    // param1 is the ID of the card that the task belongs to. Cards that the player lacks are left
    // out.
    if (!Gives(*task, id) || !owned(task->param1)) continue;
    const auto card = CardData::GetInstance().Find(task->param1);
    // Several tasks of one card lead to the same profile, so the card counts once, also towards
    // the limit.
    if (card && !Contains(cards, card)) cards.push_back(card);
  }
  if (Limit() != -1 && std::ssize(cards) > Limit()) {
    cards = CardData::GetSortedQuestForSpeedAccess(cards, Limit());
  }
  Commands found;
  for (const auto& card : cards) {
    // `owned` finds its card again here, because the loop above let in only cards that the player
    // has.
    found.push_back(To(CARD_PROFILE, card->id, -1, card->GetName(), card->GetTitle(),
                       owned(card->id)->assetID));
  }
  return ByPlace(found);
}

Commands Sweep(const ItemInformation& item) {
  // One line stands for all quests together, so the item's flag decides and no quest is looked up.
  if (!item.showQuestAtSpeedAccess) return {};
  return {To(MOBUP, item.id, -1, Caption::Get("2_lobby_speedAccess_fromQuest"),
             Caption::Get("2_lobby_speedAccess_Mopup"))};
}
}  // namespace

std::vector<SpeedAccessData> SourcesOf(const ItemInformation& item) {
  std::vector<SpeedAccessData> lines;
  // Without a heading the lines wear the icon themselves.
  const auto add = [&lines](Commands commands, const std::string& heading,
                            const std::string& sign) {
    // Runs before the test for emptiness, so that a heading is not left without lines. MOBUP is
    // exempt from the screen test.
    std::erase_if(commands, [](const CommandData& command) {
      return command.type != MOBUP && !CommandManager::HasScreen(command);
    });
    if (commands.empty()) return;
    const std::string icon =
        ConfigStringData::GetInstance().GetConfig("2_lobby_" + sign + "_iconName");
    if (!heading.empty()) lines.push_back({.title = Caption::Get(heading), .iconName = icon});
    for (CommandData& command : commands) {
      // Under a heading the icon name stays empty, and SpeedAccessCard then hides the row's icon.
      lines.push_back({.iconName = heading.empty() ? icon : "", .command = std::move(command)});
    }
  };
  const int id = item.id;
  // The order of these calls is the order of the lines.
  add(Shops(id), "2_lobby_speedAccess_fromShop", "Shop");
  add(Tasks(id), "2_lobby_speedAccess_fromTask", "Task");
  add(Quests(id), "2_lobby_speedAccess_fromQuest", "Quest");
  add(CardTasks(id), "2_lobby_speedAccess_fromCard", "Card");
  add(Sweep(item), "", "Quest");
  add(Rounds(id), "2_lobby_speedAccess_fromExpedtion_IsEternal", "IdleGame");
  add(Voyages(id), "2_lobby_speedAccess_fromExpedtion_IsntEternal", "Expedition");
  add(Recipes(id), "", "Crafting");
  return lines;
}
