// What the playback of a lane battle asks of the battlefield. The battlefield decides nothing:
// every place, time and result comes from the log. Units are named by their actor index.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "battle/session/EffectResultType.h"
#include "battle/session/ObservableBattleState.h"
#include "engine/loop/Routine.h"

class Camera;
class Object;
namespace RBattleSystem::Data {
struct BattleData;
struct BattleLogEntry;
}  // namespace RBattleSystem::Data

namespace RBattleSystem::Client {

// One damage result, as its target takes it.
struct Blow {
  bool isMiss = false, isCritical = false;
  bool toDie = false;
  // The tick of a buff.
  bool fromDoT = false;
  int skillEffectID = 0;
};

// An ultimate skill that is about to be shown.
struct UltimateCast {
  // Lives as long as the simulation.
  const Data::BattleLogEntry* act = nullptr;
  int skillID = 0;
  // The caster's card and side.
  int unitID = 0, faction = 0;
  // An enemy casts the other way round.
  bool isReverse = false;
};

class IBattleSceneSystem {
 public:
  using Entry = Data::BattleLogEntry;
  virtual ~IBattleSceneSystem() = default;

  // ---- Setting up.
  virtual void SetupBackground(const std::string& package, const std::string& asset) = 0;
  virtual void SetBattleDataRef(std::shared_ptr<const Data::BattleData> battleData) = 0;
  virtual void SetUICamera(Camera* camera) = 0;
  virtual void SetPopEffectResultEvent(PopEffectResult pop) = 0;
  // Answers what a bar over the unit's head can follow.
  virtual Object& CreateNewUnit(const ShownUnit& unit) = 0;
  // The next wave fills the lanes from the first one on.
  virtual void ResetCount() = 0;
  virtual void SetPause(bool toPause) = 0;
  virtual void Shutdown() = 0;
  virtual Camera* GetCamera() const = 0;

  // Where it stands, and the top of its figure; 0 for nobody.
  virtual Vec3 GetCharacterPosition(int index) const = 0;
  virtual Vec3 GetCharacterTop(int index) const = 0;

  // ---- Moving.
  virtual void HandleStartMoving(const Entry& entry) = 0;
  virtual void HandleEndMoving(const Entry& entry) = 0;
  virtual void HandleEndWait(const Entry& entry) = 0;
  virtual void HandleStartKnockback(const Entry& entry) = 0;
  virtual void HandleKnockbacking(const Entry& entry) = 0;
  virtual void HandleUnitTeleport(const Entry& entry) = 0;
  virtual void HandleUnitStartSkillMove(const Entry& entry) = 0;
  virtual void HandleUnitSkillMoving(const Entry& entry) = 0;
  virtual void HandleUnitEndSkillMove(const Entry& entry) = 0;

  // ---- Striking, and what arrives.
  virtual void HandleStartAttack(const Entry& entry) = 0;
  virtual void HandleLaunchEffect(const Entry& entry) = 0;
  virtual void HandleEndAttack(const Entry& entry) = 0;
  virtual void HandleDealDamage(int index, const Blow& blow) = 0;
  virtual void HandleHeal(int index, int skillEffectID, bool fromHoT) = 0;
  virtual void HandleAddShield(int index, int skillEffectID) = 0;
  virtual void HandleCharacterDeath(int index) = 0;
  virtual void HandleBuffStart(int index, int skillEffectID, int buffID) = 0;
  virtual void HandleBuffEnd(int index, int buffID) = 0;
  virtual void HandleAOEStart(int index, int skillID, int pos, int dir) = 0;
  virtual void HandleAOEEnd(int index, int skillID) = 0;

  // ---- Ultimate skills. The first ends when the cut-in and the sequence are over.
  virtual Routine HandleUltimateSkill(UltimateCast cast) = 0;
  // One hit of a skill that takes effect at once; the battle stands still meanwhile.
  virtual void HandleUltimateHit(int index, const std::string& hitPrefabName) = 0;
  virtual void PlayHitVFX(int index, const std::string& hitPrefabName) = 0;
  // The place of the battle, or the backdrop of sequences.
  virtual Object* SetBGRoot(bool active) = 0;
};

}  // namespace RBattleSystem::Client
