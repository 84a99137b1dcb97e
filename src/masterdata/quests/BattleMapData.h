// The quests. Each quest area names a map file that holds those of one or more areas; it is read
// when somebody first asks for them.
//
// `areaInfo` is the area's record, which is looked up where none is given.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "masterdata/Table.h"
#include "masterdata/quests/BattleMapInformation.h"

struct BattleAreaInformation;

class BattleMapData {
 public:
  using Information = BattleMapInformation;
  using MapSpeedBattleType = Information::MapSpeedBattleType;
  using Records = std::vector<Information>;
  using Infos = std::vector<RecordPtr<Information>>;

  static BattleMapData& GetInstance() { return Singleton<BattleMapData>(); }

  // ---- Quests of an area, without those of the edition for adults.
  RecordPtr<Information> GetDataInfo(int areaID, int questID,
                                     const BattleAreaInformation* areaInfo = nullptr);
  // In file order. None when the server has sent quests for a battle there that cannot be read.
  std::optional<Infos> GetDataInfos(int areaID, const BattleAreaInformation* areaInfo = nullptr);
  // The same for a battle that is only being prepared: with the quests that the server has sent for
  // it, a JSON list, in place of the table's.
  std::optional<Infos> GetSentQuests(int areaID, std::string_view mapData);
  RecordPtr<Information> GetSentQuest(int areaID, int questID, std::string_view mapData);
  // The one with the lowest id.
  RecordPtr<Information> GetDataInfo_FirstQuest(int areaID,
                                                const BattleAreaInformation* areaInfo = nullptr);
  // Empty when there is no such quest.
  std::string GetQuestName(int areaID, int questID);
  bool IsQuestAdault(int areaID, int questID, const BattleAreaInformation* areaInfo = nullptr);
  // Whether it is open now. So is every quest of a map without any.
  bool IsAvailableQuest(int areaID, int questID);

  // ---- Lists of quests.
  static RecordPtr<Information> GetFirstMatchFilterQuest(int filter, const Infos& list);
  // The tabs that list them, each once.
  static std::vector<int> GetMapFilterList(const Infos& list);
  // The first so many to jump to: the latest open ones, then the next ones to open.
  static Infos GetSortedQuestForSpeedAccess(const Infos& allQuests, int displayLimit);

  // ---- What has to be won before something opens, by the player's progress where none is given.
  static bool IsPreBattleeAllPassed(const PreBattle& preBattle,
                                    const QuestProgress* progress = nullptr);
  // The first quest that is missing, -1 and -1 for none.
  static void GetOneNoPassedID(const QuestProgress* progress, const PreBattle& preBattle,
                               int& noPassedArea, int& noPassedQuest);

  // ---- Loading.
  // Takes a map file's text. False when it cannot be read: the table is then as before.
  bool SetDataInfo(std::string json);
  // The map that was asked for last.
  std::shared_ptr<const Records> GetTable() const { return table_; }
  // The name of that map.
  std::string markMapName;
  // All maps are read from their files again.
  void ForgetMaps() { markMapName.clear(); }

 private:
  std::shared_ptr<const Records> GetMap(int areaID, const BattleAreaInformation* areaInfo);
  void LoadMapOf(int areaID, const BattleAreaInformation* areaInfo);
  void LoadMap(const std::string& mapName);
  // The table under the quests that the server has sent for one battle. Null when they cannot be
  // read.
  std::shared_ptr<const Records> Under(std::string_view mapData);
  bool SetOneDataInfo(std::string_view mapData);

  std::shared_ptr<const Records> table_ = std::make_shared<Records>();
  std::unordered_map<std::string, std::shared_ptr<const Records>> maps_;
  struct Overwritten {
    std::string mapData;
    std::shared_ptr<const Records> original, table;
  } overwritten_;
};
