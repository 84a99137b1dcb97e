/*
 * Turns the task panel into a single list without tabs, filled from one pass or from fixed IDs.
 * Its ShowList replaces the base one, so opening, fetches and claims in the base all redraw
 * through it. The pass has to be set before the screen is enabled, unless fixed IDs are given.
 */
#include "features/events/tasks/UITaskPanel_campaign.h"

#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "masterdata/items/QualificationData.h"
#include "model/things/Qualify.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(UITaskPanel_campaign);

void UITaskPanel_campaign::enabled() {
  // Done before the test for emptiness: {0, -1} counts as no list, and without a pass the screen
  // closes.
  std::erase_if(taskIDs, [](int id) { return id < 1; });
  if (!scrollView || (qualifyID < 1 && taskIDs.empty())) {
    UIViewFlow::enabled();
    return Close();
  }
  // It needs no tab bar then.
  PresetSelect(static_cast<int>(TaskType::Limit), -1, {});
  UITaskPanel::enabled();
}

void UITaskPanel_campaign::ShowList() {
  ShowPass();
  const TaskData& table = TaskData::GetInstance();
  const TaskData::Infos tasks =
      qualifyID < 1 ? table.GetTaskDataInfos(taskIDs) : table.GetTaskDataInfosByQualify(qualifyID);
  const TaskRows rows{.receiveCB = ReceiveTaskCB(), .order = defaultOrder};
  SetClaimable(ClaimableIDs(rows.Show(*scrollView, tasks, kListToStart)));
}

void UITaskPanel_campaign::ShowPass() {
  const auto pass = qualifyID < 1 ? nullptr : QualificationData::GetInstance().Find(qualifyID);
  SetText(title, pass ? pass->GetName() : "");
  ShowExtraPanel(pass.get());
  // The end comes from the pass the player holds, so the label stays blank when none is found,
  // though the title still shows.
  const Qualify* held = Qualify::Find(qualifyID);
  const std::string end = held ? held->GetTime().GetTC_DateEnd({}, 1) : "";
  SetText(vipEndTime, end.empty() ? "" : Caption::Get("2_activity_ui_qualify_endtime", end));
}

void UITaskPanel_campaign::ShowExtraPanel(const QualificationInformation* pass) {
  // ShowList runs repeatedly, so the panel of the previous draw is hidden before another is
  // opened.
  SetShown(extraPrefab, false);
  extraPrefab = nullptr;
  if (!pass || !prefabRoot) return;
  const auto [package, asset] = FileManager::AnalysisPath(pass->command_strParam3);
  const ScreenName name{std::string(package), std::string(asset)};
  if (!name.Exists()) return;
  extraPrefab =
      LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, true, false, prefabRoot.Get());
  RefreshViewFlowPanels();
}
