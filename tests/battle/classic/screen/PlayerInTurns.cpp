/*
 * Makes an account with a crew of four and steers it by taps on named widgets: from the lobby to a
 * quest's preparation, into the battle, through the orders of a turn and out of the result. What
 * it knows of the battle comes from the running controller through Turns(), so calls have to
 * follow the battle's course: enter, wait for the wheel, give orders, watch. Watching is also what
 * fills the log, since ReadLog runs at each step of Watch and HasRead knows no other lines.
 */
#include "PlayerInTurns.h"

#include <stdexcept>

#include "battle/classic/TurnBaseBattleController.h"
#include "battle/classic/TurnBaseBattleUIBase.h"
#include "battle/classic/TurnUnit.h"
#include "battle/classic/screen/Notices.h"
#include "battle/classic/screen/UIBattleUnit.h"
#include "battle/session/BattleSettlement.h"
#include "engine/widgets/Label.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "story/EventMode.h"

PlayerInTurns::PlayerInTurns(const Start& start, const Change& change)
    : PlayerInBattle({.level = start.level}, [&](Account& account) {
        if (start.questsWon > 0) account.WinQuests(kQueue, start.questsWon);
        const Json crew = account["team"].At(0)["member"];
        // Nine places, three for each crew: the first crew gets two members, the second one in its
        // middle place, the third one in its last.
        const Json::List places{crew.At(0), crew.At(1), "", "", crew.At(2), "", "", "", crew.At(3)};
        account["team"].Add(Json::Object({{"type", "player3v3"}, {"id", 0}, {"member", places}}));
        for (const char* arena : {"playercpu", "player3v3"}) {
          account["_opponents"].Set(arena, Json::List{"U-CASPAR"});
        }
        if (start.knowsStamps) account["flags"].Add(kLessonFlag);
        // Comes last, so that a test can replace anything set above.
        if (change) change(account);
      }) {
  // What the first battle shows does not depend on the server's luck.
  BattleSetup::KeepSeedForNextBattle(7);
}

TurnBaseBattleController* PlayerInTurns::Turns() {
  return TurnBaseBattleController::Instance.Get();
}

void PlayerInTurns::Use(std::string_view what) {
  Tap(what);
  Settle();
}

void PlayerInTurns::Prepare(Quest quest) {
  CommandManager::Execute(CommandData(CommandType::QUEST, kQueue, quest));
  Settle();
  // The button is named after area and quest: kLunch is 2, which gives "91003_2".
  Use(std::to_string(kQueue) + "_" + std::to_string(quest));
}

void PlayerInTurns::Enter(Quest quest) {
  Prepare(quest);
  Tap("prepare_go");
  WaitForTurns();
}

void PlayerInTurns::WaitForTurns() {
  // The controller can be there before its battle is, so both are asked for.
  WaitUntil([] { return Turns() && Turns()->battle(); }, "a battle in turns");
}

void PlayerInTurns::SkipStory() {
  WaitFor("story_skip");
  Use("story_skip");
  // Not each story asks back before it is skipped.
  if (Sees("popup_yes")) Tap("popup_yes");
  WaitUntil([] { return !EventMode::eventRunning(); }, "the story's end");
}

// ---- Orders

std::string PlayerInTurns::Commanded() {
  const TurnBaseBattleUIBase* screen = Turns() ? Turns()->turnBaseBattleUI.Get() : nullptr;
  return screen && screen->BattleCommandIsShow() ? screen->GetBattleCommandCurrent()->Name : "";
}

void PlayerInTurns::WaitForWheel() {
  // Watch, not a plain wait, so that the log is read while the others act.
  Watch([] { return !Commanded().empty(); }, "the wheel");
  Wait(0.6f);
}

UIBattleUnit& PlayerInTurns::Unit(const std::string& name) {
  for (const auto& widget : UIBattleUnit::List) {
    if (widget && widget->Data->Name == name) return *widget;
  }
  throw std::runtime_error("nobody is called " + name);
}

void PlayerInTurns::Aim(const std::string& name) { Tap(Unit(name).GetObject().Name() + "/token"); }

void PlayerInTurns::LeaveTheTurnToThem() {
  // The wait before each look gives the wheel time to pass to the next of the crew or to close.
  for (Wait(0.1f); !Commanded().empty(); Wait(0.1f)) Tap("turn_auto");
}

// ---- Watching

void PlayerInTurns::ReadLog() {
  // An empty log does not overwrite the copy, so the last full one outlives the battle.
  if (!BattleDataCache::battleLog.empty()) eventLog = BattleDataCache::battleLog;
  for (const auto& line : LogObject::Logs) {
    // A text that log_ already holds is not added again, so HasRead cannot tell how often a line
    // came.
    if (line && !HasRead(line->Text->Text())) log_ += line->Text->Text() + '\n';
  }
}

void PlayerInTurns::Watch(const std::function<bool()>& condition, const std::string& what) {
  constexpr float kLongest = 400, kStep = 0.1f;
  // The comma reads the log before each look at the condition. The condition is also looked at
  // before the lobby counts as a failure, so a test can watch for the lobby itself.
  for (float seconds = 0; ReadLog(), !condition(); seconds += kStep) {
    if (seconds > kLongest || LobbyMode::IsInLobby()) Fail("never saw " + what + " in\n" + log_);
    Wait(kStep);
  }
}

void PlayerInTurns::WatchFor(const std::string& text) {
  // Stops at the result too, so that a missing line fails there and not after 400 seconds; the
  // line below tells the two endings apart.
  Watch([&] { return HasRead(text) || Turns()->settlement->isEndingWhenBackLobby; }, text);
  if (!HasRead(text)) Fail("never read " + text + " in\n" + log_);
}

void PlayerInTurns::WatchToTheResult() {
  Watch([] { return Turns()->settlement->isEndingWhenBackLobby; }, "the result");
  Wait(3);
}

void PlayerInTurns::LeaveTheResult() { Tap(Sees("result_home") ? "result_home" : "result_close"); }
