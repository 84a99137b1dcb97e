// The way of both replay tools through the server's stored battles, and what they find there. It
// outlives scenes.
//
//   while (co_await batch.CronJob_AutoBattleReplay()) {
//     while (batch.TakeNext()) { ... batch.SaveFailedReplay(); ... }
//   }
//   co_await batch.Report();
#pragma once

#include <string>
#include <vector>

#include "devtools/replay/ReplayAPI.h"
#include "engine/loop/Routine.h"
#include "engine/values/DateTime.h"

class BattleSetup;

class ReplayBatch {
 public:
  ReplayBatch() = default;
  ReplayBatch(const ReplayBatch&) = delete;
  ReplayBatch& operator=(ReplayBatch&&) = default;
  static ReplayBatch& Current();

  // Battles tell their failures to the batch from now on, and end in that scene.
  void Begin(std::string toolScene);

  // Asks for the next page until it comes. False when there is none.
  RoutineOf<bool> CronJob_AutoBattleReplay();
  void WriteProgress() const;
  // Makes the page's next battle the one to replay. False at the page's end.
  bool TakeNext();
  void Take(BattleLog stored);
  // Sets that battle up. False for a story, and for a record that cannot be rebuilt, which fails.
  bool Rebuild(BattleSetup& setup);

  // Notes that battle, with `checkProblem`.
  void SaveFailedReplay();
  // Writes the summary, sends the report until it is taken, and ends the program.
  Routine Report();
  std::string GetSpendTime() const;

  std::string checkProblem;
  std::vector<ReplayCheckFailed> CheckFailedList;

 private:
  std::vector<BattleLog> battleLogs;
  int battleLogsIndex = 0, TotalBattleLogsCount = 0;
  int hasCompletedQueryCount = 0, conditionKey = 0;
  DateTime StartTime;
};
