/*
 * Converts command types between number, name and JSON, and builds the id of a command.
 */
#include "lobby/commands/CommandData.h"

#include "engine/values/TextFormat.h"
#include "masterdata/EnumName.h"
#include "masterdata/quests/ExpeditionData.h"

namespace {
// Value and text come from the same word, so they cannot drift apart. A type left out of the list
// cannot be read by name.
#define NAMED(unused, name) {CommandType::name, #name},
constexpr std::pair<CommandType, std::string_view> kNames[] = {FOR_EACH(
    NAMED, , NONE, SHOP, TASK, GACHA, QUEST, CARD_PROFILE, EQUIP_PROFILE, SHOP_ABOVE, PVP, PVE,
    MEMORY_STORY, MOBUP, EXPEDITION, EXPEDITION_COLLECTION, YGGDRASILL, GUILD_SKILL, TEAM_TRAINING,
    FARMING, CRAFTING, RUNE, CHARACTER_CARD, CHARACTER_ITEM, BACKPACK_ITEM, BACKPACK_EQUIP,
    SPEED_ACCESS, CAMPAIGN_UI, TASK_GROUP, MISSION_EXP, CASHIER, CASHIER_BUTTON, EXPRESS_CASHIER)};
#undef NAMED
}  // namespace

std::string NameOf(CommandType type) { return NameOf(kNames, type); }

bool ValueTraits<CommandType>::Read(CommandType& type, JsonCursor& json) {
  // A number is taken as it is, without a look at kNames; a word has to match a name exactly.
  // Write puts out the number in both cases.
  if (int number; json.Read(number)) return type = static_cast<CommandType>(number), true;
  std::string word;
  if (!json.Read(word)) return false;
  for (const auto& [value, name] : kNames) {
    if (name == word) return type = value, true;
  }
  return false;
}

void ValueTraits<CommandType>::Write(const CommandType& type, std::string& json) {
  AppendJson(json, static_cast<int64_t>(type));
}

std::string CommandData::GetUID() const {
  if (!overwriteUID.empty()) return overwriteUID;
  int first = param1, second = param2;
  // A known expedition is told apart by its kind and id; param2 plays no part.
  if (type == CommandType::EXPEDITION && param1 != -1) {
    if (auto expedition = ExpeditionData::GetInstance().GetDataInfo(param1)) {
      first = expedition->isEternal ? 0 : 1;
      second = expedition->id;
    }
  }
  // Type 4 with 3 and 12 gives "004_000003_012".
  return Format("{0:000}_{1:000000}_{2:000}", static_cast<int>(type), first, second);
}
