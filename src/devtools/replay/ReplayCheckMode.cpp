/*
 * Plays stored battles one after another, with a scene load between two of them. The first
 * enabling begins the batch, enters the title and opens the packages; a later one clears the old
 * controller and goes on. Both end in the same loop, which draws battles from the shared
 * ReplayBatch until one is on the screen or the report is due.
 */
#include "devtools/replay/ReplayCheckMode.h"

#include <utility>

#include "battle/session/BattleScene.h"
#include "battle/session/BattleSetup.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "devtools/ToolStart.h"
#include "devtools/replay/ReplayBatch.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(ReplayCheckMode);

namespace {
// Kept in a Singleton and not in the component, because each scene load brings a new component,
// which must still know that the run has begun.
struct CheckRun {
  bool isFirstTime = true;
};
}  // namespace

void ReplayCheckMode::created() {
  if (!instance) instance = this;
  if (Singleton<CheckRun>().isFirstTime) ClientConfig::PreCheckFile();
  UIPopUp_::InitUIPopUp(nullptr, dialog.Get());
}

void ReplayCheckMode::enabled() {
  // Reads the flag and clears it in one step. `created` only reads it, so it has to run before
  // this.
  const bool isFirstTime = std::exchange(Singleton<CheckRun>().isFirstTime, false);
  StartRoutine(isFirstTime ? EnterTitle() : NextBattle());
}

Routine ReplayCheckMode::EnterTitle() {
  ReplayBatch::Current().Begin(GetObject().GetScene()->Name());
  if (!co_await ToolStart::EnterTitle()) co_return;
  co_await ToolStart::OpenPackages();
  co_await Button_GoVerifyReplayData();
}

Routine ReplayCheckMode::NextBattle() {
  if (turnBaseBattleController) turnBaseBattleController->Destroy();
  ReplayBatch::Current().WriteProgress();
  co_await NextFrame();
  co_await Button_GoVerifyReplayData();
}

Routine ReplayCheckMode::Button_GoVerifyReplayData() {
  ReplayBatch& batch = ReplayBatch::Current();
  // What is left of the current page comes first, and a new page is asked for only when TakeNext
  // finds no more. At the very start no page is held, so the loop goes straight to the request.
  do {
    while (batch.TakeNext()) {
      // A started battle ends this routine. The batch keeps its position, and NextBattle resumes
      // from there.
      if (StartBattle()) co_return;
      batch.WriteProgress();
    }
  } while (co_await batch.CronJob_AutoBattleReplay());
  co_await batch.Report();
}

bool ReplayCheckMode::StartBattle() {
  BattleSetup setup;
  if (!ReplayBatch::Current().Rebuild(setup)) return false;
  if (!BattleScene::IsFoughtInTurns(*setup.map)) {
    LogInfo("Passed over: it was fought on the lane.");
    return false;
  }
  const auto [package, asset] = FileManager::AnalysisPath(turnBattle);
  turnBaseBattleController = FileManager::OpenUI(package, asset, &GetObject());
  return true;
}
