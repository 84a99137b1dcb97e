#include "masterdata/MasterDataManager.h"

#include <vector>

#include "core/ConfigDoubleData.h"
#include "core/ConfigIntData.h"
#include "core/ConfigStringData.h"
#include "core/LanguageLoader.h"
#include "core/LocalDatabase.h"
#include "core/Port.h"
#include "core/Ports.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "masterdata/Table.h"

REGISTER_TABLE(ConfigStringData, "ConfigString.json");
REGISTER_TABLE(ConfigIntData, "ConfigInt.json");
REGISTER_TABLE(ConfigDoubleData, "ConfigDouble.json");

namespace {
const FillPort<CorePorts> filled([](CorePorts& ports) {
  ports.isMasterDataSetup = [] { return MasterDataManager::instance().IsSetup(); };
});

// The tables of each frame, in the order in which they are read: later ones look into earlier ones.
const std::vector<std::string_view> kSteps[] = {{"DeviceInformation", "ConfigString", "ConfigInt",
                                                 "ConfigDouble", "ExpCurve", "Banner", "Card"},
                                                {"Item", "Qualification", "EquipType", "Equipment"},
                                                {"Build", "Refine", "Skill", "SkillEffect"},
                                                {"Buff"},
                                                {"Yggdrasill",      "Map/BattleArea",
                                                 "DefPoint",        "Curve",
                                                 "CurveAbility",    "VIPCurve",
                                                 "TaskGroup",       "Task",
                                                 "Expedition",      "ExpeditionArea",
                                                 "KnightFlag",      "KnightJob",
                                                 "ColorSetting",    "CharBase",
                                                 "CharEvent",       "CharGossip",
                                                 "CharInfo",        "CharLines",
                                                 "PvPLine",         "Tips",
                                                 "RewardPoint",     "RewardRank",
                                                 "InvisibleButton", "Helper",
                                                 "Notification",    "Tag",
                                                 "CampaignList",    "Next",
                                                 "Radio",           "CardPotential"}};

// These keep what they had when their file cannot be read, and the game goes on.
bool IsDispensable(std::string_view table) {
  return table == "Map/BattleArea" || table == "ExpeditionArea" || table == "Radio";
}

bool Fill(std::string_view table) {
  std::string file = std::string(table) + ".json";
  return TableFile::Fill(file, LocalDatabase::GetTable(file)) || IsDispensable(table);
}

bool ReadWithoutThrowing(bool (*read)(std::string_view), std::string_view what) {
  try {
    return read(what);
  } catch (const std::exception& failure) {
    LogError("The master data is damaged at " + std::string(what) + ": " + failure.what());
    return false;
  }
}

bool ReadCaptions(std::string_view) {
  LanguageLoader::GetInstance().InitLanguageFile(true);
  return true;
}
}  // namespace

MasterDataManager& MasterDataManager::instance() { return Singleton<MasterDataManager>(); }

Routine MasterDataManager::Setup() {
  hasFailed_ = !ReadWithoutThrowing(ReadCaptions, "the captions");
  for (const auto& tables : kSteps) {
    if (hasFailed_) co_return;
    co_await NextFrame();
    for (std::string_view table : tables) {
      hasFailed_ = hasFailed_ || !ReadWithoutThrowing(Fill, table);
    }
  }
  if (!hasFailed_) isSetupFinished = true;
}
