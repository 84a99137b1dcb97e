// What can be looked up during a battle in turns: the quest, and one unit.
#pragma once

#include <string>
#include <vector>

#include "engine/values/Color.h"
#include "engine/values/VectorFields.h"
#include "ui/framework/screens/UIViewFlow.h"

class Arrangement;
class BattleBuff;
class BattleUnitData;
class Button;
class ConditionUIStar;
class ConditionUIWin;
class Grid;
class Label;
struct BattleMapInformation;

// The quest with its conditions, the way back and the way to the settings. Any of its widgets may
// be missing.
class BattleInfoPanel : public UIViewFlow {
 public:
  // For the system button: shows the battle that runs, which stands still meanwhile.
  void OpenForBattle();

  void Setup(const BattleMapInformation& mapInfo);
  // Also shows it.
  void UpdateTurn(int _nowTurn);
  bool IsInitialize() const { return _isInitialize; }
  void RetreatBattle();
  void OpenSettings();

  void enabled() override;

 private:
  void ShowWinConditions(const BattleMapInformation& mapInfo);
  void ShowStarConditions(const BattleMapInformation& mapInfo);

  Ref<Label> areaName, questSubName, questName, nowTurn, maxTurn;
  Ref<Arrangement> winCondTable, starCondTable;
  Ref<ConditionUIWin> winCondModule;
  Ref<ConditionUIStar> starCondModule;
  Ref<Button> retreatBtn;
  // The button shows where the game has that screen, "package/name".
  Ref<Object> settingsBtn;
  std::string settingsScreen;

  bool _isInitialize = false;
  std::vector<Ref<ConditionUIWin>> winList;
  std::vector<Ref<ConditionUIStar>> starList;

  FIELDS(BattleInfoPanel, UIViewFlow, areaName, questSubName, questName, nowTurn, maxTurn,
         winCondTable, winCondModule, starCondTable, starCondModule, retreatBtn, settingsBtn,
         settingsScreen)
  OPERATIONS(BattleInfoPanel, OpenForBattle, RetreatBattle, OpenSettings)
};

// A unit's stats and buffs.
class InfoPanel : public Component {
 public:
  void Open(const BattleUnitData& data);
  void Close() { SetActive(false); }

 private:
  void ShowStat(Label& label, int base, double final) const;
  void ShowBuffs(const BattleUnitData& data);

  Ref<Label> Lv, Name, HP, MP, ATK, DEF, MAG, MDEF, AGI, DEX, CRI, FLEE;
  Color raisedColor{0, 0, 1, 1}, loweredColor{1, 0, 0, 1};
  Ref<Grid> grid;
  Ref<BattleBuff> buffTemplate;
  std::vector<Ref<BattleBuff>> Buffs;

  FIELDS(InfoPanel, Component, Lv, Name, HP, MP, ATK, DEF, MAG, MDEF, AGI, DEX, CRI, FLEE,
         raisedColor, loweredColor, grid, buffTemplate)
  OPERATIONS(InfoPanel, Close)
};
