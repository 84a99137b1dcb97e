// What all steps of a battle in turns share: its units and who of them is on the field, the turn,
// the log, the screen and the end. Chance and buffs are those of BattleContext::Main().
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "battle/classic/TurnBaseBattleUIBase.h"
#include "battle/classic/TurnBattleHost.h"
#include "battle/classic/TurnLog.h"
#include "battle/classic/TurnUnit.h"

// Game time, which does not pass for a battle that nobody watches.
class GameWait : public Seconds {
 public:
  GameWait(float seconds, bool isWatched) : Seconds(seconds), isWatched_(isWatched) {}
  bool await_ready() const noexcept { return !isWatched_; }

 private:
  bool isWatched_;
};

class TurnField {
 public:
  using Units = std::vector<TurnUnit*>;
  using Map = std::shared_ptr<const BattleMapInformation>;

  // Nobody is on the field yet.
  TurnField(Map map, const std::vector<std::shared_ptr<BattleUnitData>>& units,
            TurnBaseBattleUIBase& ui, TurnBattleHost& host);
  TurnField(const TurnField&) = delete;

  // ---- Who is there.
  // The first waves, or the first sub-battle.
  void Begin();
  // The present wave of that side is beaten, and another waits.
  bool IsNextWaveDue(int team) const;
  void BringInNextWave(int team);
  bool HasNextGVGBattle() const;
  void BringInNextGVGBattle();
  void Leave(TurnUnit& unit);

  // Null unless it is on the field, living or not.
  TurnUnit* FindOnField(UnitKey key) const;
  // The living units of a side that are on the field, in the order of `ListUnitData`.
  Units Fighters(bool allies) const;
  bool HasLivingInGVGBattle(int team, int battle) const;
  // Later waves count, and so does the next sub-battle.
  bool IsAllDead(int team) const;
  // Equal agilities keep their order.
  void SortAGI(Units& units) const;

  // ---- Buffs.
  struct Laying {
    // What the log calls it; without one it is not told.
    std::optional<BtLogType> event;
    // The buff that leaves this one behind. Its limit and turns hold, and the log names it.
    const BuffInformation* departing = nullptr;
    // Lays so many stacks at once. The buff's icon then waits for the next refresh.
    std::optional<int> stacks;
    bool isForEver = false;
  };
  // Nothing happens for a buff that no table knows. One that is resisted is told all the same.
  void LayBuff(TurnUnit& owner, int buffID, const TurnUnit& giver, const Laying& how);

  // ---- The show.
  TurnUnitView& View(const TurnUnit& unit) const { return ui.GetUnit(unit); }
  GameWait WaitForSecondsGame(float seconds) const { return {seconds, ui.IsWatched()}; }
  void PlaySound(const char* name) const;

  // ---- The end. Neither returns.
  Routine Finish(BATTLE_RESULT result);
  Routine FinishReplay(bool isCheckSucceed);
  bool IsDecided() const { return isDecided_; }

  const Map map;
  TurnBaseBattleUIBase& ui;
  TurnBattleHost& host;
  BattleRandom& random;
  BuffManager& buffs;
  TurnLog log;

  // All waves and sub-battles: as they were built, and as they were sorted last.
  std::vector<std::shared_ptr<TurnUnit>> OriginListUnitData;
  Units ListUnitData;
  // From 1, anew in each sub-battle.
  MaskedInt TurnCount;
  // What the guild master does in this turn; nothing without a skill.
  struct GuildCommand {
    std::shared_ptr<const SkillInformation> skill;
    BattleUnitData* target = nullptr;
  };
  GuildCommand guildCommand;
  bool isActionReverse = false;

  int CurrentEnemyWave = 0, CurrentAllyWave = 0;
  int MaxEnemyWave = 0, MaxAllyWave = 0;

  // A map with sub-battles has no waves.
  const bool IsGVG;
  int CurrentGVGIndex = -1;
  // For each sub-battle: 0 not decided, 1 won, 2 lost.
  std::vector<int> GVGResultState;

 private:
  void NameCommands();
  void LinkHosts();
  void Enter(const std::shared_ptr<TurnUnit>& unit);
  void EnterGVGBattle();

  bool isDecided_ = false;
};
