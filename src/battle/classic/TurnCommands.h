// Gives every unit its command for the turn: from the player, by the automatic choice, or from a
// replay. A live battle writes them all into the replay log, a target as its place in
// `ListUnitData`.
#pragma once

#include <optional>
#include <string>

#include "battle/classic/TurnField.h"

struct BattleReplayLogCommand;

class TurnCommands {
 public:
  explicit TurnCommands(TurnField& field) : field_(field) {}
  TurnCommands(const TurnCommands&) = delete;

  Routine ChooseLive();
  // Ends the battle when the commands have run out. `storedLog` is the stored battle's event log.
  Routine ReadReplay(const std::string* storedLog);
  static void ChooseAutomatically(TurnUnit& unit);

 private:
  Routine AskPlayer();
  bool IsChoosing(const TurnUnit& unit) const;
  int TakeStepsBack();
  void Record();
  // What is missing, in the words of the replay check.
  std::optional<std::string> Restore();
  std::string GuildKey() const;
  int PlaceOf(const BattleUnitData* unit) const;
  bool IsUsable(const BattleReplayLogCommand* command) const;
  TurnUnit* TargetOf(const BattleReplayLogCommand& command) const;

  TurnField& field_;
};
