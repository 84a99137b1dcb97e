// A player who goes from the lobby's screens into a battle in turns, and gives orders there.
//
//   PlayerInTurns player;
//   player.Enter(PlayerInTurns::kLunch);
//   player.Order("Wenna", "Long Reach", "Cook's shadow");
#pragma once

#include <functional>
#include <string>

#include "battle/session/PlayerInBattle.h"

class TurnBaseBattleController;
class UIBattleUnit;

class PlayerInTurns : public PlayerInBattle {
 public:
  static constexpr int kQueue = 91003;
  enum Quest { kLastInLine = 1, kLunch, kYourPlace, kCountingBottles, kFirstInLine };
  static constexpr const char* kLessonFlag = "TutorialGuildSkill_2";

  // Wenna, Marthe, Ruvi and Aurelie, also as three crews. The first quests of the area are won.
  struct Start {
    int level = 8;
    int questsWon = 4;
    bool knowsStamps = true;
  };
  explicit PlayerInTurns(const Start& start, const Change& change = {});
  PlayerInTurns() : PlayerInTurns(Start()) {}

  void Use(std::string_view what);
  // Up to the preparation; and on until the battle stands.
  void Prepare(Quest quest);
  void Enter(Quest quest);
  void WaitForTurns();
  void SkipStory();

  // Until the wheel has come to rest.
  void WaitForWheel();
  // Whom it is open for; empty while it is closed.
  static std::string Commanded();
  // The first that is called so; throws when there is none.
  static UIBattleUnit& Unit(const std::string& name);
  void Aim(const std::string& name);
  // The rest of the crew chooses for itself, this turn.
  void LeaveTheTurnToThem();

  // Lets it run by itself until that holds.
  void Watch(const std::function<bool()>& condition, const std::string& what);
  // The same until a line of the log holds that text.
  void WatchFor(const std::string& text);
  // Whether a line has held it so far.
  bool HasRead(const std::string& text) const { return log_.find(text) != log_.npos; }
  void WatchToTheResult();
  // Through the result, and any story behind it.
  void LeaveTheResult();

  // Null outside a battle in turns.
  static TurnBaseBattleController* Turns();

  // As it last stood while he watched; the report empties it.
  std::string eventLog;

 private:
  void ReadLog();

  std::string log_;
};
