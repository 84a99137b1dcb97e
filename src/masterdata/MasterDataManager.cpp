/*
 * Loads the master data at the start and swaps the quests when the map changes. Setup walks
 * kTables in order, hands each name to Fill and gives the loop a frame at the markers between
 * them, so that reading doesn't block the game in one piece. The first failure of a table the game
 * needs stops the walk. SetupMap works apart from this and loads a single file into BattleMapData.
 */
#include "masterdata/MasterDataManager.h"

#include "core/Port.h"
#include "core/Ports.h"
#include "core/files/LocalDatabase.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/LanguageLoader.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "masterdata/Table.h"
#include "masterdata/quests/BattleMapData.h"

// The names registered here have to equal what Fill makes of the entries in kTables,
// "ConfigString" plus ".json".
REGISTER_TABLE(ConfigStringData, "ConfigString.json");
REGISTER_TABLE(ConfigIntData, "ConfigInt.json");
REGISTER_TABLE(ConfigDoubleData, "ConfigDouble.json");

namespace {
// Lets core code ask about the master data through a port, without including this header. The
// question goes to the manager at each call, so the answer follows its state.
const FillPort<CorePorts> filled([](CorePorts& ports) {
  ports.isMasterDataSetup = [] { return MasterDataManager::instance().IsSetup(); };
});

// In the order in which they are read: later ones look into earlier ones.
constexpr std::string_view kNextFrame;
constexpr std::string_view kCaptions = "LanguageClient";
constexpr std::string_view kTables[] = {
    kCaptions,       kNextFrame,       "DeviceInformation",
    "ConfigString",  "ConfigInt",      "ConfigDouble",
    "ExpCurve",      "Banner",         "Card",
    kNextFrame,      "Item",           "Qualification",
    "EquipType",     "Equipment",      kNextFrame,
    "Build",         "Refine",         "Skill",
    "SkillEffect",   kNextFrame,       "Buff",
    kNextFrame,      "Yggdrasill",     "Map/BattleArea",
    "DefPoint",      "Curve",          "CurveAbility",
    "VIPCurve",      "TaskGroup",      "Task",
    "Expedition",    "ExpeditionArea", "KnightFlag",
    "KnightJob",     "ColorSetting",   "CharBase",
    "CharEvent",     "CharGossip",     "CharInfo",
    "CharLines",     "PvPLine",        "Tips",
    "RewardPoint",   "RewardRank",     "InvisibleButton",
    "Helper",        "Notification",   "Tag",
    "CampaignList",  "Next",           "Radio",
    "CardPotential",
};

// These keep what they had when their file cannot be read, and the game goes on.
bool IsDispensable(std::string_view table) {
  return table == "Map/BattleArea" || table == "ExpeditionArea" || table == "Radio";
}

bool Fill(std::string_view table) {
  std::string file = std::string(table) + ".json";
  try {
    // The captions belong to LanguageLoader, not to a registered table, so they take their own
    // way. Only an exception makes them fail.
    if (table == kCaptions) {
      LanguageLoader::GetInstance().InitLanguageFile(true);
      return true;
    }
    // An answer of false and an exception end alike: a dispensable table counts as filled, another
    // one stops Setup.
    return TableFile::Fill(file, LocalDatabase::GetTable(file)) || IsDispensable(table);
  } catch (const std::exception& failure) {
    LogError(file + " is damaged: " + failure.what());
    return IsDispensable(table);
  }
}
}  // namespace

MasterDataManager& MasterDataManager::instance() { return Singleton<MasterDataManager>(); }

Routine MasterDataManager::Setup() {
  // Cleared first so that a new attempt doesn't show the failure of the last one. It starts again
  // from the first table.
  hasFailed_ = false;
  for (std::string_view table : kTables) {
    if (table == kNextFrame) {
      co_await NextFrame();
    } else if (!Fill(table)) {
      hasFailed_ = true;
      co_return;
    }
  }
  // Reached only when the whole list went through. A later run that fails leaves it true.
  isSetupFinished = true;
}

void MasterDataManager::SetupMap(std::string_view mapName) {
  BattleMapData& quests = BattleMapData::GetInstance();
  quests.markMapName = mapName;
  std::string file = "Map/" + quests.markMapName + ".json";
  try {
    // Quests are kept per map, which is why they aren't in kTables. A damaged file is logged here
    // and the exception goes no further.
    quests.SetDataInfo(LocalDatabase::GetTable(file));
  } catch (const std::exception& failure) {
    LogError(file + " is damaged: " + failure.what());
  }
}
