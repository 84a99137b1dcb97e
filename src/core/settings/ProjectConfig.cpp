/*
 * Supplies the edition's values that need code: key completion, small lists, skin names, the
 * supporter's level limit and the language of a first start. The lists are built on first use and
 * shared by reference from then on. Skin names and the visibility of a language come from the
 * configuration tables, so those must be loaded before the answers reflect them.
 */
#include "core/settings/ProjectConfig.h"

#include "core/Ports.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/LangMaintainData.h"
#include "engine/device/Device.h"

namespace {
// An unloaded table, a missing key and an empty text all arrive here as empty, and give "00".
std::string SkinName(const char* key) {
  std::string name = ConfigStringData::GetInstance().GetConfig(key);
  return name.empty() ? "00" : name;
}
}  // namespace

std::string ProjectConfig::ForEdition(std::string_view key) {
  std::string completed(key);
  // The "@" stays in the key: "title@" becomes "title@Corvina", while "title" is unchanged.
  if (key.ends_with('@')) completed += SYMBOL;
  return completed;
}

const DateTime& ProjectConfig::BASE_TIME() {
  // The offset fixes the moment whatever the device's time zone: it is 16:00 UTC on 30 November
  // 2021. The result is dereferenced at once, so the text must stay one that Parse accepts.
  static const DateTime time = *DateTime::Parse("2021/12/1 0:00+08:00");
  return time;
}

const CharGenderDiff& ProjectConfig::CHAR_FACE() {
  // The first list is FEMALE and the second MALE, after the order of the struct's fields.
  static const CharGenderDiff faces{{1, 2, 3, 4, 5}, {1, 2, 3, 4, 5}};
  return faces;
}

const CharGenderDiff& ProjectConfig::CHAR_HAIR() {
  static const CharGenderDiff hair{{1, 2, 3, 4, 5}, {1, 2, 3, 4, 5}};
  return hair;
}

const std::vector<std::string>& ProjectConfig::teamTypeList() {
  static const std::vector<std::string> types = {BATTLE_TYPE::NORMAL,      BATTLE_TYPE::PVP,
                                                 BATTLE_TYPE::PVP_DEFENCE, BATTLE_TYPE::PVE_WB,
                                                 BATTLE_TYPE::PVP_3v3,     BATTLE_TYPE::MOP_UP};
  return types;
}

const std::vector<std::string>& ProjectConfig::IS_BOSS_UI() {
  static const std::vector<std::string> types = {BATTLE_TYPE::PVE_WB};
  return types;
}

const std::vector<std::string>& ProjectConfig::ABILITY_INDEX() {
  // Positions carry meaning, so an entry inserted in the middle would shift the stats behind it;
  // "cri", for one, is at 8.
  static const std::vector<std::string> stats = {"hp",
                                                 "mp",
                                                 "atk",
                                                 "def",
                                                 "mag",
                                                 "mdef",
                                                 "agi",
                                                 "def",
                                                 "cri",
                                                 "criRate",
                                                 "skillPowerRate",
                                                 "damageReduceRate"};
  return stats;
}

const std::vector<std::string>& ProjectConfig::ABILITY_INDEX_FOR_DISPLAY() {
  static const std::vector<std::string> stats = {
      "hp",
      "atk",
      "def",
      "mag",
      "mdef",
      "agi",
      "def",
      "cri",
      "skillPowerRate",
      "skillPowerRateReduce",
      "criRate",
      "criRateReduce",
      "criDamageRate",
      "criDamageRateReduce",
      "damageReduceRate",
      "damageReduceRateReduce",
      "penetrationReduce",
      "mp",
  };
  return stats;
}

const std::vector<int>& ProjectConfig::idList_hasTime() {
  static const std::vector<int> ids = {10001, 10002};
  return ids;
}

const std::vector<std::string>& ProjectConfig::URL_SKIP_QUERYKEY() {
  static const std::vector<std::string> keys = {"openbrowser"};
  return keys;
}

int ProjectConfig::GetSupportAllowLvMax(std::optional<int> mapLevel) {
  // With the type at 0 this line is skipped, and the player's level is the limit whatever the map
  // says. With 1 the map's level would count, and -2 would stand for a quest without one.
  if (SUPPORT_BATTLE_LEVEL_MAX_TYPE == 1) return mapLevel.value_or(-2);
  return CorePorts::Current().playerLevel();
}

std::string ProjectConfig::CHAR_SKIN_NAME() { return SkinName("x_char_skin_name"); }
std::string ProjectConfig::CG_SKIN_NAME() { return SkinName("x_cg_skin_name"); }

int ProjectConfig::GetDefaultLanguageID() {
  const auto& languages = LangMaintainData::GetInstance().GetTable();
  if (languages.empty()) return 0;
  // The first entry that matches the device decides. If its visibility setting is 0, the table's
  // first language is taken instead; a missing setting reads as -1 and counts as visible.
  for (const LangMaintainInformation& language : languages) {
    if (!language.IsMatch(static_cast<int>(Device::Current().language))) continue;
    int isVisible =
        ConfigIntData::GetInstance().GetConfig("x_language_visible_controller_" + language.tag, -1);
    return isVisible == 0 ? languages.front().id : language.id;
  }
  constexpr size_t kForOthers = 3;
  // Without a match the fourth entry is used, or the first in a shorter table: five languages give
  // index 3, three give index 0.
  return languages[languages.size() > kForOthers ? kForOthers : 0].id;
}

std::vector<std::string> ProjectConfig::GetSymbolListForServer() { return {SYMBOL, "NORMAL"}; }
// Gives "Corvina;NORMAL", the same names in the same order as the list above; change both
// together.
std::string ProjectConfig::GetSymbolForServer() { return std::string(SYMBOL) + ";NORMAL"; }
