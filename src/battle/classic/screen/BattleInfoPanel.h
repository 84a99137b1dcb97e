// What can be looked up about the quest during a battle in turns.
#pragma once

#include <string>
#include <vector>

#include "engine/values/VectorFields.h"
#include "ui/framework/screens/UIViewFlow.h"

class Arrangement;
class Button;
class ConditionUIStar;
class ConditionUIWin;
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
