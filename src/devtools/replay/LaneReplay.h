// Computes the stored lane battle of BattleDataCache again, with the ultimate skills that the
// player used, and compares those of both runs.
//
//   LaneReplay replay;
//   if (replay.InitializeSettings()) replay.BattleSimulationByLog();
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "battle/rules/RBattleReplayLog.h"
#include "battle/session/BattleSetup.h"

namespace RBattleSystem {
class BattleSystemVer2;
}

class LaneReplay {
 public:
  // Rebuilds the input. False when there is nothing to run; ReplayBatch has heard of any failure.
  bool InitializeSettings();
  // Runs it to its end, at once.
  void Run();
  // The same as a check: each ultimate skill that differs is a failure.
  void BattleSimulationByLog();

  // One for all records.
  std::shared_ptr<RBattleSystem::BattleSystemVer2> battleSystem;
  std::shared_ptr<const RBattleSystem::Data::BattleData> battleData;
  std::shared_ptr<const BattleMapInformation> map;

 private:
  using Ultimate = RBattleReplayLogCommand;
  // The ultimate skills of one tick, of both sides.
  using TickGroup = std::span<const Ultimate>;

  bool ReadUltimates();
  void Simulate(int lastLimit);
  void PlayTick(TickGroup group);
  bool TryTickOfThisWave(TickGroup group);
  void GiveCommands(TickGroup group);
  void Arm(int actor, bool isArmed);
  bool IsPlayers(const Ultimate& ultimate) const;
  void AdvanceTo(int wave, int tick);
  int Wave() const;

  void CompareUltimates() const;
  bool HasStoredLog() const;
};
