/*
 * Fills the quest panel from the map's data and opens it over a running battle. The order matters:
 * Setup first marks the panel as initialized, then UpdateTurn shows it, because `enabled` closes a
 * panel that has not been set up. Lines for conditions are copied from a template once and used
 * again by later calls.
 */
#include "battle/classic/screen/BattleInfoPanel.h"

#include <algorithm>

#include "battle/classic/TurnBaseBattleController.h"
#include "battle/classic/TurnBaseBattleUIBase.h"
#include "battle/session/BattleTime.h"
#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "lobby/ScreenName.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "ui/framework/bound/ConditionUI.h"

REGISTER_COMPONENT(BattleInfoPanel);

namespace {
template <typename Line>
Line& CopyInto(const Arrangement& table, const Line& module) {
  Object& copy = Object::Copy(module.GetObject(), {.parent = &table.GetObject(),
                                                   .active = Object::CopyOptions::Active::Yes,
                                                   .resetPlace = true});
  return *copy.Get<Line>();
}

// That line, shown; made when it is the first time.
template <typename Line>
Line& LineAt(int index, std::vector<Ref<Line>>& lines, const Arrangement& table,
             const Line& module) {
  // Adds at most one line, so callers have to count up from 0 without gaps; a greater index would
  // reach past the end.
  if (index >= std::ssize(lines)) lines.emplace_back(&CopyInto(table, module));
  lines[index]->SetActive(true);
  return *lines[index];
}

ScreenName NameOf(const std::string& path) {
  const FileManager::Path parts = FileManager::AnalysisPath(path);
  return {parts.package, parts.asset};
}
}  // namespace

void BattleInfoPanel::OpenForBattle() {
  const auto& controller = TurnBaseBattleController::Instance;
  // Stop comes last because it acts on the battle: it is tried only when one runs and is
  // undecided. If it answers false, the panel stays closed.
  if (!controller || controller->IsDecided() || !BattleTime::Stop()) return;
  Setup(*controller->Setup().map);
  // Before the first turn the count can be 0, which is shown as turn 1.
  UpdateTurn(std::max(1, controller->TurnCount()));
  controller->OpenSetting();
}

void BattleInfoPanel::Setup(const BattleMapInformation& mapInfo) {
  const auto area = BattleAreaData::GetInstance().GetDataInfo(mapInfo.areaID);
  SetText(areaName, area ? area->GetName() : "");
  SetText(questSubName, mapInfo.GetSubName());
  SetText(questName, mapInfo.GetName());
  // A limit of -1 stands for none, and gets a text instead of a number.
  SetText(maxTurn, mapInfo.maxTurn == -1 ? Caption::Get("2_lobby_btSettle_noTurn")
                                         : std::to_string(mapInfo.maxTurn));
  if (winCondTable && winCondModule) ShowWinConditions(mapInfo);
  if (starCondTable && starCondModule) ShowStarConditions(mapInfo);
  if (retreatBtn) retreatBtn->SetStateCustom(!mapInfo.cantRetreat);
  SetShown(settingsBtn, NameOf(settingsScreen).Exists());
  _isInitialize = true;
}

void BattleInfoPanel::ShowWinConditions(const BattleMapInformation& mapInfo) {
  // Lines of an earlier map are hidden first and LineAt shows those needed again. After a map with
  // three conditions, one with two leaves the third line hidden.
  for (const auto& line : winList) line->SetActive(false);
  for (int i = 0; i < std::ssize(mapInfo.winType); ++i) {
    LineAt(i, winList, *winCondTable, *winCondModule).Setup(i, mapInfo);
  }
  winCondTable->Reposition();
}

void BattleInfoPanel::ShowStarConditions(const BattleMapInformation& mapInfo) {
  for (int i = 0; i < std::ssize(mapInfo.starType); ++i) {
    LineAt(i, starList, *starCondTable, *starCondModule).Setup(i, mapInfo, mapInfo.IsGotStar(i));
  }
  starCondTable->Reposition();
}

void BattleInfoPanel::UpdateTurn(int _nowTurn) {
  SetText(nowTurn, std::to_string(_nowTurn));
  SetActive(true);
}

// Closes itself again when something switches it on before Setup, so that an unfilled panel is
// never left open.
void BattleInfoPanel::enabled() { _isInitialize ? UIViewFlow::enabled() : SetActive(false); }

void BattleInfoPanel::RetreatBattle() { TurnBaseBattleController::Instance->RetreatBattle(); }

void BattleInfoPanel::OpenSettings() {
  // The setting holds package and name in one string, while OpenUI wants them apart.
  const ScreenName name = NameOf(settingsScreen);
  TurnBaseBattleController::Instance->turnBaseBattleUI->OpenUI(name.bundle, name.asset, true);
}
