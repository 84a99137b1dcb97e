// What the controllers of the lane battle and of the battle in turns share: the set-up, what
// becomes of a battle that cannot begin, and the music.
#pragma once

#include <memory>

#include "battle/session/BattleSetup.h"
#include "engine/objects/ComponentType.h"

class BattleSettlement;
class StayAwake;

class BattleControllerBase : public Component {
 public:
  BattleControllerBase();
  ~BattleControllerBase() override;

  // The players and the map; both are there from the start of the battle on.
  const BattleSetup& Setup() const { return setup_; }
  virtual void BackToLobby();
  virtual void ExitReplay(bool isCheckSucceed) = 0;

  void started() override;

  // It knows where the result screen goes, the panels that stand in for it, and the black cover.
  Ref<BattleSettlement> settlement;

 protected:
  virtual void StartBattle() = 0;
  void PlayBGM() const;

  BattleSetup setup_;

 private:
  std::unique_ptr<StayAwake> awake_;

  FIELDS(BattleControllerBase, Component, settlement)
  OPERATIONS(BattleControllerBase, BackToLobby)
};
