// What the playback of a lane battle asks of the head-up display. Places are those of the
// battlefield, as the battle's camera sees it.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/session/EffectResultType.h"
#include "battle/session/ObservableBattleState.h"

class Camera;
class Object;
namespace RBattleSystem::Data {
struct BattleData;
}

namespace RBattleSystem::Client {

class IBattleUISystem {
 public:
  using IndexCallback = std::function<void(int index)>;
  virtual ~IBattleUISystem() = default;

  // ---- Setting up, in this order.
  virtual void SetBattleDataRef(std::shared_ptr<const Data::BattleData> battleData) = 0;
  // `useUltimate` takes the unit's index.
  virtual void SetupUIForUnit(const ShownUnit& unit, IndexCallback useUltimate) = 0;
  virtual void SetupPlayerSkillListUI(const std::vector<int>& skillIDs, IndexCallback select) = 0;
  // `head` moves with the unit, right above its figure.
  virtual void SetupWorldSpaceHPBar(const ShownUnit& unit, Object& head) = 0;
  virtual void SetupUIForBoss(const ShownUnit& unit) = 0;
  virtual Camera* GetUICamera() = 0;

  // Never below 0.
  virtual void CountdownUpdateCallback(float secondsLeft) = 0;
  virtual void SetHideWorldSpaceHPBar(bool hide) = 0;
  virtual void PopEffectResultText(Vec3 position, int number, EffectResultType type,
                                   float size) = 0;
  virtual void PopSkillText(Vec3 position, const std::string& text) = 0;

  // ---- An ultimate skill, in this order.
  // Plays the effect that announces it, at the caster's feet.
  virtual void PlayUltPreloadVFX(Vec3 position) = 0;
  virtual void ShowUltText(const std::string& text) = 0;
  virtual void HideUIWhenUlt() = 0;
  virtual void ShowUIWhenUltOver() = 0;
  virtual void HideUltText() = 0;

  // ---- What may change the buffs that reach a unit. The unit may be null. A walking unit ends a
  // move in every tick.
  virtual void RefreshUnitBuff(const ShownUnit& unit) = 0;
  virtual void HandleBuffStart(const ShownUnit& unit, int buffID) = 0;
  virtual void HandleBuffEnd(const ShownUnit& unit, int buffID) = 0;
  virtual void HandleAOEStart(const ShownUnit& unit, int skillID, int pos, int dir) = 0;
  virtual void HandleAOEEnd(const ShownUnit& unit, int skillID) = 0;
  virtual void HandleEndMoving(const ShownUnit& unit) = 0;
  virtual void HandleUnitTeleport(const ShownUnit& unit) = 0;
  virtual void HandleUnitStartSkillMove(const ShownUnit& unit) = 0;
  virtual void HandleUnitSkillMoving(const ShownUnit& unit) = 0;
  virtual void HandleUnitEndSkillMove(const ShownUnit& unit) = 0;

  // The battle stands still until `fadedIn` is called.
  virtual void WaveTransitionFadeIn(std::function<void()> fadedIn) = 0;
  virtual void WaveTransitionFadeOut() = 0;
  virtual void Shutdown() = 0;
};

}  // namespace RBattleSystem::Client
