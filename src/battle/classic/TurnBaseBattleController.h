// The battle in turns on the scene "4_battle". It sets the battle up, lets the rules (TurnBattle)
// run on its screen, keeps the speed and the auto mode, and hands the outcome to the settlement.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/classic/TurnBattleHost.h"
#include "battle/rules/BattleDataCache.h"
#include "battle/session/BattleControllerBase.h"

class TurnBaseBattleUIBase;
class TurnBattle;
class TurnUnit;
class UIBattleStart;
class UIViewFlow;

class TurnBaseBattleController : public BattleControllerBase, private TurnBattleHost {
 public:
  static constexpr float kNormalSpeed = 1.5f;
  // That of the battle which was started last.
  static inline Ref<TurnBaseBattleController> Instance;

  TurnBaseBattleController();
  ~TurnBaseBattleController() override;

  static bool CanUseGuildSkill(int areaID);

  // Null when the battle could not be set up.
  TurnBattle* battle() const { return battle_.get(); }
  int TurnCount() const;
  // There is an outcome, or the battle could not be set up.
  bool IsDecided() const;

  void ChangeSpeed();
  // Gives the time scale the speed that the player has chosen.
  void AdjustSpeed();
  float GetMaxSpeed() const;
  // All units choose their commands themselves from now on, or no longer.
  void ToggleAuto();
  // This unit chooses its command itself, in this turn only.
  void ChooseAutomatically(TurnUnit& unit);
  void ShowCommand();
  // The battle stands still while the settings are open. Nothing happens without that screen.
  void OpenSetting();
  // Asks the player whether to leave the battle.
  void RetreatBattle();
  // Only the first outcome counts.
  void ExitBattle(BATTLE_RESULT result) override;
  void ExitReplay(bool isCheckSucceed) override;
  void BackToLobby() override;

  void created() override;
  void started() override;
  void frame() override;

  bool isAuto = false, isSpeedUp = false;
  float PlaySpeed = 1;

  Ref<TurnBaseBattleUIBase> turnBaseBattleUI;
  // May be missing.
  Ref<UIViewFlow> systemSetting;

 private:
  void StartBattle() override;
  Routine Logic();
  UIBattleStart* OpenBattleStartUI(const std::string& asset);
  Routine ShowVersusIntro();
  Routine AskToRetreat();
  Routine _TriggerEvent(std::string name, std::string outline);
  Routine BeforeLobby();
  bool End();

  bool IsAuto() const override { return isAuto; }
  void OnUnitEntered(const TurnUnit& unit) override;
  Routine ShowGVGIntro() override;
  Routine TeachGuildSkill() override;
  void PlayResultMusic(BATTLE_RESULT result) override;

  std::unique_ptr<TurnBattle> battle_;
  double startTime_ = 0;
  bool hasExited_ = false, isAskingToRetreat_ = false;
  // The units that have come onto the field, in the order of the points in the report.
  std::vector<const TurnUnit*> entered_;
  // The light on models, and its change in a second.
  float amb = 1, ambSpeed = 0.1f;

  FIELDS(TurnBaseBattleController, BattleControllerBase, turnBaseBattleUI, systemSetting, amb,
         ambSpeed)
  OPERATIONS(TurnBaseBattleController, ChangeSpeed, ToggleAuto, ShowCommand, OpenSetting,
             RetreatBattle)
};
