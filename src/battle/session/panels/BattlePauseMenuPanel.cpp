/*
 * Runs the pause menu of a lane battle. Open stops the time, shows the panel and lets Setup read
 * the quest's texts and sort the units on show into two lists, which the two tabs then draw into
 * the same rows. The lists are taken once per opening, so switching tabs doesn't gather them
 * again. Retreating asks the player first, then closes the menu and ends the battle through the
 * controller. Each way out must pass through Close, which sets the time going again.
 */
#include "battle/session/panels/BattlePauseMenuPanel.h"

#include "battle/rules/lane/BattleData.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "battle/session/BattleController.h"
#include "battle/session/BattlePlayer.h"
#include "battle/session/BattleTime.h"
#include "battle/session/hud/BattleControls.h"
#include "battle/session/hud/WidgetBattleUnitController.h"
#include "battle/session/panels/BattleUnitAbilityInfoPanel.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(BattlePauseMenuPanel);

using namespace RBattleSystem;

void BattlePauseMenuPanel::created() {
  for (const Ref<Row>& row : unitList) {
    // The row is captured by value, as the loop's reference doesn't outlive created(). Its index
    // is read at the click, because the same row shows different units as the tabs change.
    row->SetButtonEvent([this, row] { OpenAbilityPanel(row->Idx()); });
  }
}

void BattlePauseMenuPanel::Open() {
  if (!battleController) battleController = GetObject().GetInParents<Client::BattleController>();
  // The back key finds its way here after the last blow too.
  if (battleController && battleController->battlePlayer->HasEnded()) return;
  // The time is stopped before anything is shown, and if that is refused the menu stays shut.
  // Without a battleSpeedUp the time is left alone, here and in Close.
  if (battleSpeedUp && !BattleTime::Stop()) return;
  SetActive(true);
  Setup();
}

void BattlePauseMenuPanel::Close() {
  SetActive(false);
  if (battleSpeedUp) battleSpeedUp->Resume();
}

void BattlePauseMenuPanel::Setup() {
  // Without a map the texts are blank, the retreat is disabled and both lists stay empty.
  const auto map = battleController ? battleController->Setup().map : nullptr;
  SetText(areaNameLabel, map ? battleController->areaName() : "");
  SetText(stageNameLabel, map ? map->GetName() : "");
  SetText(stageSubNameLabel, map ? map->GetSubName() : "");
  SetText(winConditionLabel, map ? map->GetWinConditionInfo(0) : "");
  if (retreatButton) retreatButton->SetInteractable(map && !map->cantRetreat);

  allyUnitDataList.clear();
  enemyUnitDataList.clear();
  if (const auto* shown = map ? battleController->battlePlayer->CurrentBattleStatus() : nullptr) {
    if (shown->heroine) allyUnitDataList.push_back(shown->heroine);
    for (const ShownUnit& unit : shown->units) {
      if (unit->faction == 0) {
        allyUnitDataList.push_back(unit);
      } else if (unit->wave == shown->wave) {
        enemyUnitDataList.push_back(unit);
      }
    }
  }
  // Each opening starts on our own side, whichever tab was last in view.
  ShowAlly();
}

void BattlePauseMenuPanel::ShowAlly() { ShowUnits(allyUnitDataList, true); }
void BattlePauseMenuPanel::ShowEnemy() { ShowUnits(enemyUnitDataList, false); }

void BattlePauseMenuPanel::ShowUnits(const std::vector<ShownUnit>& units, bool areAllies) {
  SetShown(allyMark, areAllies);
  SetShown(enemyMark, !areAllies);
  for (size_t i = 0; i < unitList.size(); ++i) {
    unitList[i]->SetActive(i < units.size());
    if (i < units.size()) SetupUnit(*unitList[i], units[i]);
  }
}

void BattlePauseMenuPanel::SetupUnit(Row& row, const ShownUnit& unit) {
  row.Show(*unit, Row::Face::Small);
  // The gull has no title, and the Captain's would run into her level.
  row.SetName(Client::IsHeroineIndex(unit->idx)
                  ? ""
                  : Data::MasterDataAdapter::GetUnitName(*unit->battleUnit, false, 0, ""));
  row.SetDetailButton(true);
  // Rows are reused for both tabs and for later openings, so the last unit's icons have to go
  // before the new ones are added.
  row.ClearBuffIcon();
  // Buffs are looked up in the battle state by the unit's index, while the rest of the row comes
  // from the unit as shown.
  row.ShowBuffs(battleController->GetCurrentBattleState()->GetUnit(unit->idx));
  row.ResetBuffScrollViewPosition();
}

void BattlePauseMenuPanel::OpenAbilityPanel(int unitIndex) {
  const auto* state = battleController ? battleController->GetCurrentBattleState() : nullptr;
  if (!abilityInfoPanel || !state) return;
  // The simulation may have gone on to a wave that the player has not seen yet.
  abilityInfoPanel->Open(*state, unitIndex, battleController->battlePlayer->CurrentWave());
}

void BattlePauseMenuPanel::ClickRetreat() {
  if (!battleController) return;
  const Ref<UIPopUp_> dialog = msgPopUp ? msgPopUp : UIPopUp_::ins;
  if (!dialog) return battleController->TriggerBattleEndLose();
  std::string teamType = battleController->Setup().map->teamType();
  // A map without a team type uses the caption "4_battle_retreat_normal".
  if (teamType.empty()) teamType = "normal";
  // Only a yes ends the battle. The other answer does nothing, so the menu stays open and the time
  // stopped.
  dialog->Msg(
      Caption::Get("x_btSettle_info_retreat"), Caption::Get("4_battle_retreat_" + teamType),
      [self = Ref(this)] { self->Retreat(); }, [] {});
}

void BattlePauseMenuPanel::Retreat() {
  // Comes first so that the time is running again when the controller ends the battle.
  Close();
  battleController->TriggerBattleEndRetreat();
}
