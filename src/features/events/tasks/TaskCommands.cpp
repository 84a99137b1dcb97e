/*
 * Turns a task into the command that leads the player to where it can be done. CommandOf looks the
 * task's conditions up in kWays and calls the function found there, which picks the target from
 * the task's parameters and the account's data. An empty result means that there is nowhere to go.
 * For tasks with several areas or quests, HasQuestChoice tells that there is a choice and
 * QuestCommands lists a command for each valid pair.
 */
#include "features/events/tasks/TaskCommands.h"

#include <string_view>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "masterdata/cards/Card.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/TaskData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"

namespace {
using enum CommandType;
using Category = BattleAreaInformation::Category;
using Command = std::optional<CommandData>;
using Task = TaskInformation;

int FirstOr(const std::vector<int>& ids, int fallback) { return ids.empty() ? fallback : ids[0]; }

// A parameter of -1 stands for none.
CommandData To(CommandType type, int param1 = -1, int param2 = -1, std::string strParam1 = {}) {
  CommandData command(type, param1, param2);
  command.strParam1 = std::move(strParam1);
  return command;
}

bool IsArena(Category category) {
  return category == Category::PVP_ARENA || category == Category::PVP_CASTLE;
}

template <CommandType kType>
Command Plainly(const Task&) {
  // The type is a template argument so that kWays can hold a plain function pointer for each
  // target that needs nothing from the task.
  return To(kType);
}

Command ToVoyages(const Task& task) { return To(EXPEDITION, -1, -1, task.condition2); }

Command ToRound(const Task& task) {
  // The first entry of `pArray1` wins over this: with `pArray1` {12} and `param1` 5 the command
  // carries 12. The configured number serves when both are missing.
  const int own = task.param1 >= 0
                      ? task.param1
                      : ConfigIntData::GetInstance().GetConfig("1_forceGoExpeditionID");
  return To(EXPEDITION, FirstOr(task.pArray1, own), -1, task.condition2);
}

// Opens the profile of the card if the player owns it; for a negative `param1` or a card not owned
// it falls back to the list of cards.
Command ToCard(const Task& task) {
  for (const auto& card : ClientData::instance().myCards) {
    if (task.param1 >= 0 && card->id == task.param1) {
      return To(CARD_PROFILE, card->id, -1, card->assetID);
    }
  }
  return To(CHARACTER_CARD);
}

Command ToShop(const Task& task) { return To(SHOP, FirstOr(task.pArray1, task.param1)); }

Command ToItem(const Task& task) {
  constexpr int kCrafted = 106;
  // Comes before the check of `param1`, so a crafting task needs no item.
  if (task.param2 != -1 && task.param3 == kCrafted) return To(CRAFTING);
  if (task.param1 == -1) return {};
  const auto item = ItemData::GetInstance().Find(task.param1);
  if (item && item->paramS1 == "kizuna") return To(CHARACTER_CARD);
  // An item that the table does not know ends up here too.
  return To(SPEED_ACCESS, task.param1, task.amount);
}

std::string KeyOf(const CampaignInfo& campaign) {
  for (const auto& [key, known] : ClientData::instance().campaignInfo) {
    // Both are compared, since an id alone might belong to campaigns of different types. If none
    // matches, the key is put together, as in "normal_12".
    if (known && known->id == campaign.id && known->type == campaign.type) return key;
  }
  return campaign.type + "_" + std::to_string(campaign.id);
}

Command ToCampaign(const CampaignInfo& campaign, const Task& task) {
  constexpr int kMapWithoutQuest = -2;
  CommandData command =
      To(CAMPAIGN_UI, -1, FirstOr(task.pArray2, kMapWithoutQuest), campaign.uiPrefabBundle);
  command.strParam2 = campaign.uiPrefabAsset;
  command.strParam3 = KeyOf(campaign);
  return command;
}

// The order of the checks matters. Category OTHER goes to the cards, arenas need running PVP info,
// and PVE_WB needs a campaign; the latter two give no command without it. What is left opens its
// campaign if that is a "normal" one for this very area, and otherwise the quest map: `pArray1`
// {7} and `pArray2` {3} give QUEST with 7 and 3.
Command ToBattle(const Task& task) {
  const int areaID = FirstOr(task.pArray1, -1);
  const auto area = BattleAreaData::GetInstance().Find(areaID);
  const Category category = area ? area->category : Category::NONE;
  if (category == Category::OTHER || task.param1 == static_cast<int>(Category::OTHER)) {
    return To(CHARACTER_CARD);
  }
  if (IsArena(category)) {
    const auto arena = ClientData::instance().GetPVPInfoByArea(areaID);
    return arena ? Command(To(PVP, -1, -1, arena->type)) : Command();
  }
  const auto campaign = ClientData::instance().GetCampaignInfoByArea(areaID);
  if (category == Category::PVE_WB) return campaign ? ToCampaign(*campaign, task) : Command();
  if (campaign && campaign->type == "normal" && campaign->areaID == areaID) {
    return ToCampaign(*campaign, task);
  }
  return To(QUEST, areaID, FirstOr(task.pArray2, -1));
}

// The first one that fits holds; an empty `condition2` fits any.
struct Way {
  std::string_view condition, condition2;
  Command (*command)(const Task& task);
};
// Rows with a `condition2` have to stand above the open row of the same condition, or they would
// never be reached. "ability" has no open row, so an unlisted `condition2` gives no command.
constexpr Way kWays[] = {
    {"expedition", "isEternal", ToRound},
    {"expedition", "quickBattle", ToRound},
    {"expedition", "changeSelect", ToRound},
    {"expedition", "", ToVoyages},
    {"farming", "", Plainly<FARMING>},
    {"skillrefine", "", Plainly<CHARACTER_CARD>},
    {"cardenhance", "", ToCard},
    {"cardlimitbreak", "", ToCard},
    {"battle", "", ToBattle},
    {"shop", "", ToShop},
    {"ability", "expeditionCollection", Plainly<EXPEDITION_COLLECTION>},
    {"ability", "yggdrasill", Plainly<YGGDRASILL>},
    {"ability", "guildskill", Plainly<GUILD_SKILL>},
    {"ability", "teamTraining", Plainly<TEAM_TRAINING>},
    {"changestuff", "item", ToItem},
    {"changestuff", "card", Plainly<GACHA>},
    {"changestuff", "equip", Plainly<BACKPACK_EQUIP>},
    {"equipenhance", "", Plainly<BACKPACK_EQUIP>},
    {"equipconsume", "", Plainly<BACKPACK_EQUIP>},
    {"gacha", "", Plainly<GACHA>},
};

// PVE and PVP are used just while the account has a campaign or PVP info for the area; otherwise
// it counts as a quest.
CommandType TypeFor(const BattleAreaInformation& area) {
  const ClientData& account = ClientData::instance();
  if (area.category == Category::PVE_WB && account.GetCampaignInfoByArea(area.id)) return PVE;
  return IsArena(area.category) && account.GetPVPInfoByArea(area.id) ? PVP : QUEST;
}
}  // namespace

std::optional<CommandData> CommandOf(const TaskInformation& task) {
  for (const Way& way : kWays) {
    const bool fits = way.condition == task.condition &&
                      (way.condition2.empty() || way.condition2 == task.condition2);
    // The search ends here even if the function returns nothing; later rows are not tried.
    if (fits) return way.command(task);
  }
  return {};
}

// `pArray1` {7} with `pArray2` {3, 4} is a choice, {7} with {3} is not.
bool HasQuestChoice(const TaskInformation& task) {
  return task.condition == "battle" && FirstOr(task.pArray1, -1) != -1 &&
         (task.pArray1.size() > 1 || task.pArray2.size() > 1);
}

// Grouped by area, in the order given. Unknown areas and quests that an area does not have are
// skipped, so areas {7, 8} and quests {3, 4} give at most four commands, and perhaps none.
std::vector<CommandData> QuestCommands(const std::vector<int>& areaIDs,
                                       const std::vector<int>& questIDs) {
  std::vector<CommandData> commands;
  for (const int areaID : areaIDs) {
    const auto area = BattleAreaData::GetInstance().Find(areaID);
    if (!area) continue;
    const auto add = [&](int questID, std::string name) {
      commands.push_back(To(TypeFor(*area), areaID, questID, area->GetName()));
      commands.back().strParam2 = std::move(name);
    };
    // Without quests an area gets a single entry, with quest 0 and a caption in place of a quest's
    // name.
    if (questIDs.empty()) add(0, Caption::Get("2_lobby_task_battle_anybattle"));
    for (const int questID : questIDs) {
      const auto quest = BattleMapData::GetInstance().GetDataInfo(areaID, questID);
      if (quest) add(questID, quest->GetName());
    }
  }
  return commands;
}
