// Shows an ultimate skill while the battle stands still.
#pragma once

#include "battle/session/IBattleSceneSystem.h"
#include "engine/objects/ComponentType.h"

namespace RBattleSystem::Client {

class BattleSceneSystem;

class UltimateStage : public Component {
 public:
  // Ends when the show is over.
  Routine Play(UltimateCast cast);

  Ref<BattleSceneSystem> battleSceneSystem;

 private:
  FIELDS(UltimateStage, Component, battleSceneSystem)
};

}  // namespace RBattleSystem::Client
