// One lane battle from its start to its report. It makes the simulation's input from the battle
// record (BattleSetup), lets BattlePlayer show the battle, and hands the outcome to
// BattleSettlement. A stored battle takes the same way and ends in ReplayCheck.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "battle/rules/BattleDataCache.h"
#include "battle/session/BattleControllerBase.h"

class Camera;
class FadeController;
namespace EventNote {
struct IEventData;
}
namespace RBattleSystem::Data {
struct BattleState;
}

namespace RBattleSystem::Client {

class BattlePlayer;

class BattleController : public BattleControllerBase {
 public:
  // ---- For the display and its panels.
  // The simulation's own, which is a little ahead of the picture; null before there is one.
  const Data::BattleState* GetCurrentBattleState() const;
  IBattleSystem* GetBattleSystem() const { return battleSystem.get(); }
  std::string areaName() const;
  Camera* GetCamera() const;
  void OpenControllUI();
  void CloseControllUI();
  void SetBattlePause(bool pause);
  struct StartAnimation {
    float seconds = 0;
    // May be missing.
    Ref<Object> panel;
  };
  StartAnimation GetBattleStartAnimation() const;

  // ---- Ending it.
  void TriggerBattleEnd(bool isWin);
  void TriggerBattleEndWin();
  void TriggerBattleEndLose();
  void TriggerBattleEndRetreat();
  void ExitBattle(BATTLE_RESULT result);
  void ExitReplay(bool isCheckSucceed) override;
  void Lose_ClickCloseCB() { BackToLobby(); }

  // Called in place of the exit when the battle runs inside the lobby.
  std::function<void()> lobbyModeCallback;

  Ref<BattlePlayer> battlePlayer;
  // Both may be missing. The controls come when the overlay of the start has had its time.
  Ref<Object> battleStartPanelObject, controllUI;
  float battleStartAnimationTime = 0;
  // Over everything until the place can be seen. May be missing.
  Ref<FadeController> curtain;
  // Seconds from the last blow to the report.
  float battleEndDelayTime = 1.5f;

  void created() override;
  void enabled() override;
  void disabled() override;

 private:
  void StartBattle() override;
  Routine PlayStartOverlay();
  void ModifyUnitMP(const EventNote::IEventData* data);
  void OnBattleEnd(bool isWin);
  Routine DelayExitBattleCoroutine(BATTLE_RESULT result, float delay);
  void RecordLog();
  void TrackLog() const;

  std::shared_ptr<IBattleSystem> battleSystem;
  bool isRetreat = false;

  FIELDS(BattleController, BattleControllerBase, battlePlayer, battleStartPanelObject, controllUI,
         battleStartAnimationTime, curtain, battleEndDelayTime)
  OPERATIONS(BattleController, OpenControllUI, CloseControllUI, TriggerBattleEndWin,
             TriggerBattleEndLose, TriggerBattleEndRetreat, Lose_ClickCloseCB)
};

}  // namespace RBattleSystem::Client
