// The battle that is fought and reported: one record for the whole process. It is filled from
// nothing when the player sets out (BattleHold), the battle adds its outcome, and the report to the
// server is made from it. What is only being prepared is a BattlePlan.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/rules/BattlePlan.h"
#include "battle/rules/MaskedInt.h"

struct BattleLog;
struct BattleReplayLog;
namespace RBattleSystem {
class IBattleSystem;
}

enum class BATTLE_RESULT { NONE = -1, RETREAT = 0, LOSE = 1, WIN = 2 };
class BattleDataCache {
 public:
  // How one point of the map has come out of the battle.
  struct PointData {
    // The card's id.
    int id = 0;
    int team = 0;
    int hp = 0;
    int maxHP = 0;
    std::string assetID;
    int wave = 0;
    int battle = 0;
    FIELDS(PointData, void, id, team, hp, maxHP, assetID, wave, battle)
  };

  // The team type, "normal" where none was set.
  static std::string type();
  static void SetType(std::string type);
  static bool IsPvP() { return type() == "playercpu"; }
  static bool Is3v3() { return type() == "player3v3"; }
  static bool replayMode() { return battleMode == BATTLE_MODE::REPLAY; }
  static bool IsLastBattle(int areaID, int questID) {
    return areaID == lastAreaID && questID == lastQuestID;
  }
  // Forgets the battle; its seed and outcome stay readable.
  static void ClearSetting();
  // Forgets the last battle.
  static void ClearLastCache();

  // An entry request is under way.
  static inline bool isEnteringBattle = false;
  // The server's seed. It also hides the units' stats.
  static inline int& randomSeed = MaskedInt::seed;
  static inline int areaID = -1;
  static inline int questID = -1;
  static inline bool isOverwriteRes = false;
  static inline std::shared_ptr<OverwriteMapResult> overwriteRes;
  static inline int teamID = 0;
  static inline std::string supporterUID;
  static inline std::string enemyUID;
  static inline BATTLE_RESULT result = BATTLE_RESULT::NONE;
  // The star conditions met.
  static inline std::vector<int> starType;
  static inline std::vector<PointData> restPoint;
  static std::shared_ptr<BattleReplayLog> battleReplayLog;
  static inline std::string battleLog;
  // Seconds of real time.
  static inline double battleTime = 0;
  // Turns, or the tick of the last thing that happened on the lane.
  static inline int battleTurn = 0;
  // The lane battle runs inside the lobby.
  static inline bool isLobbyMode = false;
  // The stored battle that a replay plays.
  static inline std::shared_ptr<BattleLog> replayRawData;
  static inline BATTLE_MODE battleMode = BATTLE_MODE::DEFAULT;
  // A simulation that has already run, for the replay to show.
  static inline std::shared_ptr<RBattleSystem::IBattleSystem> replayBattleSystem;
  // The cards of the screen from which a card's story battle was entered, to open it again.
  static inline std::vector<std::string> cardList;
  // The player has ended the automatic repetition.
  static inline bool noMoreAutoNext = false;
  static inline int autoContinuousCounter = 0;
  // The quest map was open; the lobby opens it again.
  static inline bool isMapOpening = false;
  static inline bool alreadyPassedBattleBeforEnter = false;

  static inline std::string lastType;
  static inline int lastAreaID = -1;
  static inline int lastQuestID = -1;
  static inline BATTLE_MODE lastBattleMode = BATTLE_MODE::DEFAULT;
};

// Fills the record for a battle, from nothing. Unless the battle is kept it is emptied with this,
// so that nothing stays behind of one that the server has refused or that the player was called
// away from. A later battle takes the record over.
class BattleHold {
 public:
  explicit BattleHold(const BattlePlan& plan);
  ~BattleHold();
  BattleHold(const BattleHold&) = delete;
  BattleHold& operator=(const BattleHold&) = delete;

  bool IsCurrent() const;
  // From now on the battle's settlement empties the record.
  void Keep();
  // False while the server waits to hear of what the record was filled for. Then nobody else may.
  static bool IsRecordFree();

 private:
  int number_;
};

// Which battle it was, for the reply that arrives when the record is already cleared.
struct BattleDataCacheCopy {
  int areaID = BattleDataCache::areaID;
  int questID = BattleDataCache::questID;
  std::string type = BattleDataCache::type();
  int teamID = BattleDataCache::teamID;
};
