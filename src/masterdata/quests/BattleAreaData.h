// The quest areas: chapters of the story, events, arenas. Their quests stand in BattleMapData.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/PlayLogLimit.h"
#include "masterdata/quests/AreaInformation.h"

struct BattleAreaInformation : AreaInformation {
  enum class Category {
    NONE = 0,
    MAIN = 101,
    OTHER = 102,
    EVENT = 103,
    PVE_WB = 970,
    PVP_ARENA = 980,
    PVP_CASTLE = 990,
  };

  bool CanOpenArea(const QuestProgress* progress = nullptr) const override;

  // ---- How often its quests can be played in a day. A `logCount` below 0 stands for the server's
  // count.
  bool HasDailyLimit() const { return playLogLimit && playLogLimit->HasDailyLimit(); }
  // How many plays a day has, with the player's benefits.
  int GetPlayLogLimit() const;
  // -1 without a limit.
  int RestDailyTimes(int logCount = -1) const;
  bool CanUse(int logCount = -1) const;

  // The tab of the quest screen that lists the category, "tab_0"; empty for the others.
  static std::string GetCategory(Category category);
  static Category GetCategory(std::string_view tab);

  Category category = Category::NONE;
  // Packs of the shop that are offered with the area.
  std::vector<int> cashierIDs;
  // What introduces the area and what lies behind its quests: a video, or something to open.
  std::string introPrefabBundle, introPrefabAsset;
  bool isVideo_intro = false;
  std::string mapPrefabBundle, mapPrefabAsset;
  bool isVideo_map = false;
  // The quest screen goes on showing the area's text.
  bool keepInfo = false;
  // The file of its quests, "Map/" + mapName + ".json".
  std::string mapName;
  // Where the memory screens list it; 0: nowhere.
  int memoryCategory = 0;
  std::optional<PlayLogLimit> playLogLimit;
  // Plays can be bought back.
  bool canRecoverPlayLogLimit = false;
  FIELDS(BattleAreaInformation, AreaInformation, category, cashierIDs, introPrefabBundle,
         introPrefabAsset, isVideo_intro, mapPrefabBundle, mapPrefabAsset, isVideo_map, keepInfo,
         mapName, memoryCategory, playLogLimit, canRecoverPlayLogLimit)
};

class BattleAreaData : public AreaTable<BattleAreaInformation> {
 public:
  using Category = Information::Category;

  static BattleAreaData& GetInstance() { return Singleton<BattleAreaData>(); }
  BattleAreaData() : AreaTable("BattleArea") {}

  using AreaTable::GetDataInfo;
  std::vector<RecordPtr<Information>> GetDataInfo(Category category) const;
  // The id of the first one in the table, -1 for none.
  int GetLatestAreaByCategory(Category category) const;
};
