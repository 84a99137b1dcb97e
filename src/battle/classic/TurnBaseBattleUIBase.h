// All that the battle in turns shows, and all that it learns of the player's choices. The rules
// touch no widget: with these defaults a whole battle runs without a screen, and without a pause.
// Positions are in the world, offsets in the screen's units.
#pragma once

#include <memory>
#include <string>

#include "battle/classic/TurnUnitView.h"
#include "engine/objects/ComponentType.h"
#include "engine/values/Color.h"

class TurnUnit;

// A number that rises from a unit.
struct DamageNumber {
  int value = 0;
  Color color;
  Vec3 position;
  float scale = 1;
  Vec3 offset;
  bool isCritical = false;
  std::string elementalText;
  Color elementalColor;
};

class TurnBaseBattleUIBase : public Component {
 public:
  // Somebody looks on: the battle takes its time, sounds, and writes its lines.
  virtual bool IsWatched() const { return false; }

  // ---- The units. The rules decide who is on the field, also for waves and sub-battles.
  virtual void AddUnit(std::shared_ptr<TurnUnit> unit) {}
  virtual void RemoveUnit(const TurnUnit& unit) {}
  // For a unit without a widget, one that shows nothing. Not to be kept across a wait.
  virtual TurnUnitView& GetUnit(const TurnUnit& unit);
  virtual void SetEnemyCellWidth(float width) {}
  // Both grids put their widgets in place, which also undoes a lunge.
  virtual void Reposition() {}
  // The view turns towards an enemy who acts; null turns it back.
  virtual void EnemyFocus(const TurnUnit* focused) {}

  // ---- What stands around them.
  virtual void SetAutoLabel(const std::string& text) {}
  virtual void AdjustSpeed(float playSpeed) {}
  virtual void PrintLog(const std::string& msg, Color color) {}
  virtual void SetActiveFadeOut(bool active) {}
  virtual void SetEnableFadeOut(bool enable) {}
  virtual void SetActiveSystemButton(bool active) {}
  virtual void SetActiveLogs(bool active) {}
  virtual void SetActiveBlacker(bool active) {}
  virtual void SetActiveUIPanel(bool active) {}
  virtual void SetStageLabel(const std::string& text) {}
  virtual void SetTurnPanelLabel(const std::string& text) {}
  virtual void SetWaveLabel(const std::string& text) {}
  virtual void SetBGTexture(const std::string& mapBG) {}
  virtual void ShowSkillNameLabel(const std::string& text) {}
  virtual void CloseSkillNameLabel() {}
  virtual Routine ShowHintObject(std::string text, float time) { return OneFrame(); }
  // The counter of a quest that repeats itself.
  virtual Routine QuickMsg() { return OneFrame(); }
  virtual void PopUpNoReplyQuickMsg(const std::string& msg) {}

  // ---- The commentator, who speaks in the arena only.
  virtual void SetCommentary(bool isPVP) {}
  virtual void Talk(const std::string& type) {}

  // ---- Turns, waves and sub-battles.
  virtual void StartTurn(int turnCount) {}
  virtual Routine TurnBegin() { return OneFrame(); }
  virtual Routine EnemyNextWaveTransition() { return OneFrame(); }
  virtual Routine AllyNextWaveTransition() { return OneFrame(); }
  virtual Routine GVGNextBattleTransition() { return OneFrame(); }

  // ---- Numbers and effects. Whoever wants to wait for a number does so himself.
  virtual void ShowDamageObject(const DamageNumber& number) {}
  virtual void ShowDamageObjectMiss(Vec3 position, Vec3 offset) {}
  // `unit` is null for the guild master. `overrideUnitID` is a memory card's id, or -1.
  virtual Routine CustomCameraCutInFX(std::string fxFileName, const TurnUnit* unit,
                                      int overrideUnitID) {
    return OneFrame();
  }
  // Null when there is no such effect.
  virtual Object* CreateFX(const std::string& fxFileName, Vec3 position, Vec3 scale) {
    return nullptr;
  }
  virtual void DeleteFX(const std::string& fxName) {}
  virtual Object* OpenUI(const std::string& bundleName, const std::string& uiName, bool active) {
    return nullptr;
  }

  // ---- Commands. The panels write `NextSkillID` and `NextTarget` of the unit they are open for.
  virtual void ShowCommand() {}
  virtual void ShowBattleCommand(std::shared_ptr<TurnUnit> unit) {}
  virtual bool BattleCommandIsShow() const { return false; }
  virtual bool BattleCommandIsBack() const { return false; }
  virtual void SetBattleCommandIsBack(bool value) {}
  virtual void CloseBattleCommand() {}
  virtual std::shared_ptr<TurnUnit> GetBattleCommandCurrent() const { return nullptr; }
  virtual void SetBattleCommandCurrentNextTarget(TurnUnit* target) {}

  virtual void ShowTargetSelectPanel(bool isToEnemy, std::shared_ptr<TurnUnit> unit, int skillID,
                                     bool isGuildSkill) {}
  virtual bool TargetSelectPanelIsShow() const { return false; }
  virtual bool TargetSelectPanelIsBack() const { return false; }
  virtual void SetTargetSelectPanelIsBack(bool value) {}
  virtual void CloseTargetSelectPanel() {}
  virtual int GetTargetSelectPanelTeam() const { return 0; }
  virtual bool GetTargetSelectPanelIsGuildSkill() const { return false; }

 private:
  static Routine OneFrame();

  FIELDS(TurnBaseBattleUIBase, Component)
};
