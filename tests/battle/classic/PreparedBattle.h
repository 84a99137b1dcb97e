// Runs a battle in turns from prepared units, without a screen, and tells what happened:
//
//   PreparedBattle battle({.allies = {{"A"}}, .enemies = {{.name = "X", .hp = 200}}});
//   battle.Print();
//   EXPECT_EQ(battle.Turn(2), "skill A s1, damage X d100, kill X");
//
// Skills and buffs are those of data/tables. Most of these skills do exactly 100.
#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "battle/classic/UnwatchedBattle.h"
#include "masterdata/quests/BattleMapInformation.h"

struct PreparedUnit {
  // Its asset id, in capitals. Without agilities units act in the order in which they are given.
  std::string name;
  int hp = 1000, maxHp = 0, mp = 0, agi = 10, elem = -1;
  // Allies hit and enemies idle, unless something else is given.
  std::vector<int> skills;
  int ultimate = 0;
  std::vector<int> passives, memories, buffs;
  int card = 1, host = 0, wave = 0, battle = -1;
};

// What the player does when he is asked for a command. When the orders run out, all units attack.
struct Order {
  static constexpr int kBack = -2, kBackFromTarget = -3;
  int skill = 0;
  std::string target;
  int guildSkill = 0;
  std::string guildTarget;
};

struct Preparation {
  std::vector<PreparedUnit> allies, enemies;
  int maxTurn = 1;
  // To be held out.
  int surviveTurns = 0;
  std::vector<int> globalBuffs, knightSkills;
  std::string script;
  std::vector<Order> orders;
  int seed = 1;
  // Plays the commands that are in the record.
  bool isReplay = false;
};

class PreparedBattle {
 public:
  explicit PreparedBattle(const Preparation& preparation);
  ~PreparedBattle();

  // The events, one for each line.
  std::string Text() const;
  void Print() const;
  // The events after the n-th start of a turn, counted through all sub-battles. The ticks of a turn
  // come before its start.
  std::string Turn(int n) const;
  int TurnsPlayed() const;
  int Count(const std::string& event) const;
  TurnUnit& Unit(const std::string& name);
  TurnField& field() { return battle_->field(); }

  BATTLE_RESULT result;
  // As the battle has written it.
  std::string log;
  int draws = 0;
  // The names of those for whom the player was asked.
  std::string asked;

 private:
  Ref<Object> player_;
  std::unique_ptr<UnwatchedBattle> battle_;
  std::vector<std::string> events_;
};

// Fills the tables, and fails a test for errors that it does not take.
class TurnTest : public testing::Test {
 protected:
  void SetUp() override;
  void TearDown() override;
  std::string TakeErrors() { return std::exchange(errors_, {}); }

  // What scripts have printed, each line ended by ";".
  std::string printed;

 private:
  std::string errors_;
};
