// The tool for stored lane battles. Its scene says what it does: check one, show one, or check all
// that the server has and report those that fail. What it finds goes to the log.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/rules/BattleReplayLog.h"
#include "devtools/replay/LaneReplay.h"
#include "engine/objects/ComponentType.h"

namespace RBattleSystem::Client {
class BattlePlayer;
}

using DisplayAbilityStatusForInt = AbilityStatus::ForInt;

struct DisplayExpeditionCollectionLevel {
  std::string key;
  DisplayAbilityStatusForInt data;
  FIELDS(DisplayExpeditionCollectionLevel, void, key, data)
};

// What a packed input record holds, to be read by people.
struct ReadableReplayLog {
  int BattleReplayLogRandomSeed = 0;
  std::vector<int> BattleReplayLogGuildSkills;
  DisplayAbilityStatusForInt BattleReplayLogTeamTrainingAbilityLevel;
  std::vector<int> BattleReplayLogYggdrasillLearnedIDs;
  std::vector<DisplayExpeditionCollectionLevel> BattleReplayLogExpeditionCollectionLevel;
  std::vector<std::string> BattleReplayLogUltLogStrings;
  std::vector<RBattleReplayLogCommand> BattleReplayLogUltLogs;
  FIELDS(ReadableReplayLog, void, BattleReplayLogRandomSeed, BattleReplayLogGuildSkills,
         BattleReplayLogTeamTrainingAbilityLevel, BattleReplayLogYggdrasillLearnedIDs,
         BattleReplayLogExpeditionCollectionLevel, BattleReplayLogUltLogStrings,
         BattleReplayLogUltLogs)
};

class RBattleCheckMode : public Component {
 public:
  enum class Mode { Check = 0, Replay = 1, CheckAll = 2 };
  static constexpr std::string_view kModeNames[] = {"check", "replay", "checkAll"};
  friend constexpr auto& NamesOf(Mode) { return kModeNames; }

  static inline Ref<RBattleCheckMode> instance;

  // Unpacks `BattleReplayLogInDB` into `readable`, and writes that to the log.
  void ShowBattleReplayLogData();

  void created() override;
  void enabled() override;

  Mode mode = Mode::Check;
  // The battle to check, as JSON in two halves.
  std::string BattleReplayRawData, BattleReplayRawData2;
  // The battle to show: a text asset, as "package/name".
  std::string battleLogJsonFile;
  // Where the scene gives no battle, the server's latest is taken.
  bool takesLatest = false;
  // Shows the battle. Without one it is shown in a scene of its own.
  Ref<RBattleSystem::Client::BattlePlayer> battlePlayer;
  std::string replayBattleSceneName = "995_RBattleReplayBattle";

  std::string BattleReplayLogInDB;
  ReadableReplayLog readable;

 private:
  Routine EnterTitle();
  Routine Test();
  Routine ReplayBattleByLog();
  Routine Button_GoVerifyReplayData();
  // False when there is nothing to run.
  RoutineOf<bool> RebuildOne(std::string json);
  RoutineOf<bool> RebuildLatest();

  LaneReplay replay_;

  FIELDS(RBattleCheckMode, Component, mode, BattleReplayRawData, BattleReplayRawData2,
         battleLogJsonFile, takesLatest, battlePlayer, replayBattleSceneName, BattleReplayLogInDB)
  OPERATIONS(RBattleCheckMode, ShowBattleReplayLogData)
};
