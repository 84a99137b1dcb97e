// The screen of a battle in turns (the template "battle/TurnBattle"). It shows what the rules tell
// it and decides nothing.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "battle/classic/TurnBaseBattleUIBase.h"
#include "engine/values/VectorFields.h"

// Gives the rules one interface to everything a turn battle shows: unit widgets, labels, effects,
// the command wheel and the target panel. The wheel, the panel and the unit widgets in turn reach
// this screen through its base class, held by TurnBaseBattleController, and so need not know one
// another. An order runs from ShowBattleCommand to the wheel, on to ShowTargetSelectPanel if the
// skill needs one target, and then to the touched widget, which stores the target and closes the
// panel. Methods that return a Routine run over several frames.
class Camera;
class CutinControllor;
class Cutin;
class DamageBoard;
class Grid;
class Label;
class LogObject;
class Panel;
class Picture;
class Ranks;
class Tweener;
class UIBattleCommand;
class UIBattleUnit;
class UIPopUpNoReply;
class UITargetSelectPanel;

class TurnBaseBattleUI : public TurnBaseBattleUIBase {
 public:
  bool IsWatched() const override { return true; }

  void AddUnit(std::shared_ptr<TurnUnit> unit) override;
  void RemoveUnit(const TurnUnit& unit) override;
  // A reference leaves no way to answer "not found", so ask only for a unit that was added and not
  // yet removed.
  TurnUnitView& GetUnit(const TurnUnit& unit) override;
  void SetEnemyCellWidth(float width) override;
  void Reposition() override;
  void EnemyFocus(const TurnUnit* focused) override;

  void SetAutoLabel(const std::string& text) override;
  void AdjustSpeed(float playSpeed) override;
  void PrintLog(const std::string& msg, Color color) override;
  void SetActiveFadeOut(bool active) override;
  void SetEnableFadeOut(bool enable) override;
  void SetActiveSystemButton(bool active) override;
  void SetActiveLogs(bool active) override;
  void SetActiveBlacker(bool active) override;
  void SetActiveUIPanel(bool active) override;
  void SetStageLabel(const std::string& text) override;
  void SetTurnPanelLabel(const std::string& text) override;
  void SetWaveLabel(const std::string& text) override;
  // A place's template, one of the package "bg3d", or a picture.
  void SetBGTexture(const std::string& mapBG) override;
  void ShowSkillNameLabel(const std::string& text) override;
  void CloseSkillNameLabel() override;
  // The text is taken by value because a coroutine keeps its own copy of such parameters; a
  // reference to a caller's temporary would dangle after the first wait.
  Routine ShowHintObject(std::string text, float time) override;
  Routine QuickMsg() override;
  void PopUpNoReplyQuickMsg(const std::string& msg) override;

  void SetCommentary(bool isPVP) override;
  void Talk(const std::string& type) override;

  void StartTurn(int turnCount) override;
  Routine TurnBegin() override;
  Routine EnemyNextWaveTransition() override;
  Routine AllyNextWaveTransition() override;
  Routine GVGNextBattleTransition() override;

  void ShowDamageObject(const DamageNumber& number) override;
  void ShowDamageObjectMiss(Vec3 position, Vec3 offset) override;
  // Only the name is copied into the coroutine. The unit is a plain pointer and must stay alive
  // until the routine has ended.
  Routine CustomCameraCutInFX(std::string fxFileName, const TurnUnit* unit,
                              int overrideUnitID) override;
  Object* CreateFX(const std::string& fxFileName, Vec3 position, Vec3 scale) override;
  void DeleteFX(const std::string& fxName) override;
  Object* OpenUI(const std::string& bundleName, const std::string& uiName, bool active) override;

  void ShowCommand() override;
  void ShowBattleCommand(std::shared_ptr<TurnUnit> unit) override;
  bool BattleCommandIsShow() const override;
  bool BattleCommandIsBack() const override;
  void SetBattleCommandIsBack(bool value) override;
  void CloseBattleCommand() override;
  // Unit widgets compare this with their own unit to light the turn hint. While it is null, no
  // widget can be selected.
  std::shared_ptr<TurnUnit> GetBattleCommandCurrent() const override;
  // Gets the acting unit itself for a skill on its user, or the unit whose widget was touched.
  void SetBattleCommandCurrentNextTarget(TurnUnit* target) override;

  // isGuildSkill decides where the answer goes: into the field's guild command if true, into the
  // acting unit's next target if false.
  void ShowTargetSelectPanel(bool isToEnemy, std::shared_ptr<TurnUnit> unit, int skillID,
                             bool isGuildSkill) override;
  bool TargetSelectPanelIsShow() const override;
  bool TargetSelectPanelIsBack() const override;
  void SetTargetSelectPanelIsBack(bool value) override;
  void CloseTargetSelectPanel() override;
  // Widgets match this against their unit's Team, so it has to be one of the team values of
  // TurnUnit.
  int GetTargetSelectPanelTeam() const override;
  bool GetTargetSelectPanelIsGuildSkill() const override;

  void created() override;
  void frame() override;

 private:
  // As soon as the place can be seen.
  Routine RaiseCurtain();
  DamageBoard& MakeBoard(Vec3 position, float scale, Vec3 offset) const;
  Routine Cover(std::string caption);
  void InitCutIn(CutinControllor& cutIn, const TurnUnit* unit, int overrideUnitID) const;
  Routine ShowPictureCutIn(const TurnUnit* unit);

  // ---- The field. The opponents' grid stands in what is zoomed between waves.
  Ref<Grid> AllyGrid;
  Ref<Ranks> EnemyGrid;
  Ref<UIBattleUnit> AllyObject, EnemyObject;
  Ref<Panel> FXPanel;
  Ref<DamageBoard> DamageObject;
  // The field moves aside by `commandShift` while the player gives orders.
  Ref<Object> field;
  float commandShift = 0;

  // ---- What lies over it. The skill's name is shown by its label's parent.
  Ref<Panel> uiPanel, TurnPanel, TransitionPanel;
  Ref<Label> TurnLabel, WaveLabel, TurnPanelLabel, SkillNameLabel, AutoLabel, HintLabel;
  Ref<Object> HintObject, SystemButton;
  Ref<Grid> Logs;
  // The leading :: is needed because the member has the same name as the class and hides it in
  // this scope.
  Ref<::LogObject> LogObject;
  Ref<UIBattleCommand> BattleCommand;
  Ref<UITargetSelectPanel> TargetSelectPanel;
  Ref<UIPopUpNoReply> popUpNoReply;
  Ref<Camera> CameraCutInFX;
  Ref<Cutin> cutin;
  // The parent of screens and cut-ins.
  Ref<Object> uiRoot;

  // ---- These may be missing.
  Ref<Tweener> fadeOut;
  Ref<Object> blacker, SpeedIcon;
  // While the crew chooses for itself; in place of the log.
  Ref<Object> autoHint, noLogsHint;
  Ref<Label> StageLabel, TransitionLabel;
  Ref<Picture> BG;

  // This and the members down to fieldOriginPos are not named in FIELDS, so the code itself has to
  // fill them.
  std::map<std::string, Ref<Object>> uiList;
  Ref<Object> EnemyCamera;
  Vec3 enemyGridOriginPos, BGOriginPos, fieldOriginPos;

  FIELDS(TurnBaseBattleUI, TurnBaseBattleUIBase, AllyGrid, EnemyGrid, AllyObject, EnemyObject,
         FXPanel, DamageObject, field, commandShift, uiPanel, TurnPanel, TransitionPanel, TurnLabel,
         WaveLabel, TurnPanelLabel, SkillNameLabel, AutoLabel, HintLabel, HintObject, SystemButton,
         Logs, LogObject, BattleCommand, TargetSelectPanel, popUpNoReply, CameraCutInFX, cutin,
         uiRoot, fadeOut, blacker, SpeedIcon, autoHint, noLogsHint, StageLabel, TransitionLabel, BG)
};
