/*
 * Brings battles and stories to their end through their controllers instead of playing them out. A
 * battle is either the one in TurnBaseBattleController::Instance or a BattleController under the
 * roots of the active scene. Win, Lose and WinAndStay first wait until a battle runs. Win and Lose
 * then go on until the lobby has settled, while WinAndStay returns as soon as the win is
 * triggered.
 */
#include "player/PlayerOnQuests.h"

#include <algorithm>

#include "battle/classic/TurnBaseBattleController.h"
#include "battle/rules/BattleDataCache.h"
#include "battle/session/BattleController.h"
#include "battle/session/BattlePlayer.h"
#include "battle/session/BattleSettlement.h"
#include "engine/objects/Scene.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "story/EventMode.h"

using RBattleSystem::Client::BattleController;

namespace {
// Searches anew at each call, so a controller that went with its scene is not found again; null
// when no root holds one.
BattleController* Battle() {
  for (Object* root : SceneManager::Active().Roots()) {
    if (auto* controller = root->GetInChildren<BattleController>()) return controller;
  }
  return nullptr;
}
}  // namespace

// The battle record outlives the game.
PlayerOnQuests::~PlayerOnQuests() {
  BattleDataCache::ClearSetting();
  BattleDataCache::ClearLastCache();
  BattleDataCache::isMapOpening = false;
  BattleDataCache::autoContinuousCounter = 0;
}

void PlayerOnQuests::Use(std::string_view what) {
  Tap(what);
  Settle();
}

void PlayerOnQuests::GoTo(int areaID, int questID) {
  CommandManager::Execute(CommandData(CommandType::QUEST, areaID, questID));
  Settle();
}

void PlayerOnQuests::WaitForBattle() {
  WaitUntil(
      [] {
        // While this instance exists it decides alone, and no BattleController is looked for.
        if (const auto& turns = TurnBaseBattleController::Instance)
          return turns->battle() != nullptr;
        // A battle that has ended may still stand in the scene; HasEnded keeps it from passing for
        // a running one.
        return Battle() && Battle()->GetBattleSystem() && !Battle()->battlePlayer->HasEnded();
      },
      "battle");
}

void PlayerOnQuests::Win() { EndBattle(true); }

void PlayerOnQuests::Lose() { EndBattle(false); }

void PlayerOnQuests::WinAndStay() {
  WaitForBattle();
  Battle()->TriggerBattleEndWin();
}

void PlayerOnQuests::EndBattle(bool isWin) {
  WaitForBattle();
  const auto& turns = TurnBaseBattleController::Instance;
  // Fetched before the battle is ended. The wait below tests it at every look, and a missing
  // settlement counts as done.
  const Ref<BattleSettlement> settlement = turns ? turns->settlement : Battle()->settlement;
  if (turns) {
    turns->ExitBattle(isWin ? BATTLE_RESULT::WIN : BATTLE_RESULT::LOSE);
  } else {
    isWin ? Battle()->TriggerBattleEndWin() : Battle()->TriggerBattleEndLose();
  }
  WaitUntil([&] { return !settlement || settlement->isEndingWhenBackLobby; }, "result");
  // Being a reference to the static, turns shows the instance as it is after the wait. Battle()
  // searches again too, so whichever is gone by now is passed over.
  if (turns) turns->BackToLobby();
  if (Battle()) Battle()->BackToLobby();
  WaitUntil(LobbyMode::IsInLobby, "lobby");
  Settle();
}

void PlayerOnQuests::SkipStory() {
  WaitFor("story_skip");
  Use("story_skip");
  // Use has settled by now, so a question that follows the skip is already there; without one the
  // story simply ends.
  if (Sees("popup_yes")) Tap("popup_yes");
  WaitUntil([] { return !EventMode::eventRunning(); }, "the story's end");
  Settle();
}

void PlayerOnQuests::CloseResult() {
  WaitUntil([this] { return Sees("result_next") || Sees("result_close"); }, "the result");
  // Four steps at most, so a button that never goes away cannot hold the test forever. With two
  // pages the loop ends after two.
  for (int step = 0; step < 4 && Sees("result_next"); ++step) Use("result_next");
  if (Sees("result_close")) Use("result_close");
}

int PlayerOnQuests::TimesAsked(const std::string& function) {
  return static_cast<int>(std::ranges::count(Server().Asked(), function));
}
