// Who fights a battle, and where: the players, the map, the team and the units, from the record
// that the lobby has filled or from a stored battle. The lane battle, the battle in turns and the
// replay tools all begin here, because they must draw the same numbers in the same order.
//
//   BattleSetup setup;
//   if (setup.Prepare() == BattleSetup::Outcome::Ready)
//   simulation.Initialize(setup.MakeLaneInput());
#pragma once

#include <memory>
#include <string>
#include <vector>

struct BattleAreaInformation;
struct BattleMapInformation;
struct PlayerData;
struct Team;
struct UserInfo;
class BattleUnitData;
namespace RBattleSystem::Data {
struct BattleData;
}

class BattleSetup {
 public:
  enum class Outcome {
    Ready,
    // A warning says why.
    CannotStart,
    // Of a replay only: the stored battle is a story, or cannot be read.
    StoryOnly,
    Damaged,
  };

  // The seed for the next Prepare. It also hides the stats of the units that are there now, so a
  // battle cannot write that of its successor into the record.
  static void KeepSeedForNextBattle(int seed);

  // She who casts that player's guild skills; null when the tables lack her card.
  static std::shared_ptr<BattleUnitData> MakeGuildMaster(const BattleMapInformation& map,
                                                         const UserInfo& profile);

  // Seeds the battle's chance, empties the buff store and builds the units. A live battle writes
  // all that stats come from into the replay log.
  Outcome Prepare();
  // The units by side and wave, with the heroine and the configured settings.
  std::shared_ptr<RBattleSystem::Data::BattleData> MakeLaneInput() const;
  // For each unit its number in the lane simulation.
  std::vector<int> LaneActorIndices() const;

  bool isReplay = false;
  // The last two may be null.
  std::shared_ptr<PlayerData> myPlayerData, enemyData, supporterData;
  std::shared_ptr<const BattleAreaInformation> area;
  std::shared_ptr<const BattleMapInformation> map;
  // In the order of the map's points.
  std::vector<std::shared_ptr<BattleUnitData>> unitDataList;
  // Of a replay: the stored battle's log.
  std::string DecompressBattleLog;
  // Why it cannot start, or what is damaged.
  std::string problem;

 private:
  bool ReadStoredBattle();
  void ReadAccount();
  Outcome FindMap();
  Outcome CannotStart(std::string reason);
  std::shared_ptr<Team> FindTeam() const;
};
