// Plays the log of a lane battle in step with the frames: hands each entry whose time has passed to
// the battlefield and the display, and keeps the observable state up to date. In a live battle it
// also paces the simulation and gives it the player's commands.
//
//   player.SetBattleSystem(simulation);
//   player.SetMapData(map);
//   player.SetInitBattleData(input);
//   player.StartPlayback();
//
// It plays without a battlefield or a display too.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "battle/session/IBattleSceneSystem.h"
#include "battle/session/IBattleUISystem.h"
#include "battle/session/ObservableBattleState.h"
#include "engine/objects/ComponentType.h"

struct BattleMapInformation;
struct SkillInformation;
namespace EventNote {
struct IEventData;
}
namespace RBattleSystem {
class IBattleSystem;
namespace Data {
struct EffectResult;
}
}  // namespace RBattleSystem

namespace RBattleSystem::Client {

class BattlePlayer : public Component {
 public:
  using Entry = Data::BattleLogEntry;

  static constexpr int kTicksPerSecond = 60;
  static int ConvertToTimeStamp(float seconds);
  static float ConvertToSec(int ticks) { return static_cast<float>(ticks) / kTicksPerSecond; }

  // ---- Setting up.
  void SetBattleSystem(std::shared_ptr<IBattleSystem> system) { battleSystem = std::move(system); }
  void SetMapData(std::shared_ptr<const BattleMapInformation> map);
  void SetInitBattleData(std::shared_ptr<const Data::BattleData> data);
  // For a battle whose whole log is there already.
  void SetReplay(bool replay) { isReplay = replay; }
  // Hears once whether the player has won.
  void RegisterEndCallBack(std::function<void(bool isWin)> end) { endCB = std::move(end); }

  void StartPlayback();
  void SetPause(bool pause) { paused.Set(pause); }
  // Ends the battle with that outcome. Later calls change nothing.
  void EndBattle(bool isWin);
  bool HasEnded() const { return hasEnded_; }

  // ---- The player's commands, which go into the replay log.
  // When the unit cannot use her ultimate skill now, this arms her, or disarms her again.
  void UnitUseUltSkillEvent(int index);
  // She lacks nothing but nerve for it.
  bool IsReadyForUltimateSkill(int index) const;
  // By its place among the profile's `guildSkills`.
  void SetHeroineSkillIndex(int index);
  // Where in the simulation's present wave a command takes effect now.
  int CommandTick() const;

  // Null before the battlefield is set up.
  const ObservableBattleState* CurrentBattleStatus() const { return battleStatus.get(); }
  // Counted from 0. This and the number of waves are -1 before the battlefield is set up.
  int CurrentWave() const { return battleStatus ? battleStatus->wave : -1; }
  int TotalWave() const;
  // One of the list; an index outside it is an error.
  ShownUnit GetUnit(int index) const;

  // True when it stopped before the end of the log.
  bool PlayTillTime(int start, int tick);
  void HandleAction(const Entry& entry);

  // Both count within the present wave.
  Observable<float> playbackTime, countdownTime;
  Observable<int> currentTimeStamp;
  // By a lesson or an ultimate skill; the pause menu stops the time itself.
  Observable<bool> paused;

  // Either may be missing.
  Ref<IBattleSceneSystem> battleSceneSystem;
  Ref<IBattleUISystem> battleUISystem;
  float playbackTimeScale = 1;
  // Ultimate skills show a short pause in place of their cut-ins.
  bool skipUlt = false;

  void created() override;
  void enabled() override;
  void frame() override;
  void disabled() override;

 private:
  using Result = Data::EffectResult;
  using Skill = std::shared_ptr<const SkillInformation>;

  // Calls the battlefield or the display, where there is one.
  template <typename System, typename... Parameters, typename... Arguments>
  static void Tell(const Ref<System>& system, void (System::*call)(Parameters...),
                   Arguments&&... arguments) {
    if (system) (*system.*call)(std::forward<Arguments>(arguments)...);
  }

  // ---- Units and waves.
  ShownUnit EnlistNewUnit(std::shared_ptr<const Data::BattleUnit> unit, int index, int wave);
  void EnlistAllies();
  void EnlistEnemies();
  void SetupWave(int wave);
  void WaveTransitionFadeInEnd();
  void Record(int type, int param, int tick);
  void ModifyUnitMP(const EventNote::IEventData* data);

  // ---- Entries (BattlePlayerActions.cpp).
  void HandleMove(const Entry& entry, void (IBattleSceneSystem::*show)(const Entry&),
                  void (IBattleUISystem::*refresh)(const ShownUnit&));
  void HandleStartAttacking(const Entry& entry);
  void HandleResults(const Entry& entry);
  void ShowResult(const Entry& entry, const Result& result, const ObservableBattleUnitData& target);
  void ApplyResult(const Entry& entry, const Result& result, ObservableBattleUnitData& target);
  void ApplyDamage(const Entry& entry, const Result& result, ObservableBattleUnitData& target);
  void Pop(const Result& result, float size);
  void HandleAddBuff(const Entry& entry);
  void HandleBuffEnd(const Entry& entry);
  void HandleAOEStart(const Entry& entry);
  void EndFields(const std::function<bool(int caster, uint32_t start)>& isOver);
  void HandleFall(int index);
  static void AddUnitMP(const ShownUnit& unit, int amount);
  void AddHeroineMP(const ObservableBattleUnitData& forUnit, int amount);
  Routine HandleUltimateSkill(const Entry* entry);
  Routine PlayImmediateSkill(const Entry* entry, Skill skill);

  std::shared_ptr<IBattleSystem> battleSystem;
  std::shared_ptr<const Data::BattleData> initBattleData;
  std::shared_ptr<const BattleMapInformation> mapInfo;
  std::unique_ptr<ObservableBattleState> battleStatus;
  std::function<void(bool)> endCB;
  int currentLogIdx = 0;
  bool isPlaying = false, isReplay = false, hasEnded_ = false;
  // Whose ultimate skill is being shown; -1 for nobody's.
  int shownCaster_ = -1;
  // How far the simulation was last allowed to go.
  int allowedWave_ = 0, allowedTick_ = 0;

  // The fields that lie on the lane, and the skills of the ultimates shown, by their entries.
  struct LaidField {
    uint32_t start;
    int caster, skillID;
  };
  std::vector<LaidField> fields_;
  std::unordered_map<uint32_t, int> ultimateSkills_;

  FIELDS(BattlePlayer, Component, battleSceneSystem, battleUISystem, playbackTimeScale, skipUlt)
};

}  // namespace RBattleSystem::Client
