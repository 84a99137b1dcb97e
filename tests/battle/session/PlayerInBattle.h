// A player who sets out from the lobby and fights on the lane:
//
//   PlayerInBattle player;
//   player.SetOut(PlayerInBattle::kFirstArea, 5);
//   player.FightToTheEnd();
#pragma once

#include <string>
#include <vector>

#include "battle/session/BattleController.h"
#include "battle/session/BattlePlayer.h"
#include "player/PlayerInLobby.h"

class PlayerInBattle : public PlayerInLobby {
 public:
  static constexpr int kFirstArea = 90000;
  static constexpr int kWenna = 10101, kMarthe = 10104, kRuvi = 10105, kAurelie = 10106,
                       kMorag = 10111;

  struct Crew {
    std::vector<int> cards{kWenna, kMarthe, kRuvi, kAurelie};
    int level = 8;
  };
  // The seasoned account, past all lessons, with that crew in each of its teams.
  explicit PlayerInBattle(const Crew& crew, const Change& change = {});
  PlayerInBattle() : PlayerInBattle(Crew()) {}
  ~PlayerInBattle() override;

  // Until the battle has started.
  void SetOut(int area, int quest, const std::string& type = "normal");
  void ChallengeInTheArena();
  void ChallengeTheBoss();
  // Against the first opponent, without waiting. `mapMembers` are added to the map's record.
  static void EnterTheArena(const std::string& type, const Json& mapMembers = Json::Object());
  void WaitForBattle();
  // Until the last blow; those who are ready use their ultimate skills.
  void FightToTheEnd();
  // Ends it at once, and waits for its result.
  void Win();
  // Until the server has taken the report.
  void WaitForResult();
  // Waits for that, and returns to the lobby without a look at the result.
  void GoHome();
  // Until the lobby stands, with whatever it has to show first.
  void WaitForLobby();

  // Null outside a lane battle.
  static RBattleSystem::Client::BattleController* Controller();
  static RBattleSystem::Client::BattlePlayer& Playback() { return *Controller()->battlePlayer; }
  int TimesAsked(const std::string& function);

  // What the server would keep of the battle that is being fought, as one that was won, but for its
  // logs; and lets the next battle be that one again.
  static std::shared_ptr<BattleLog> Stored();
  static void ReplayNext(std::shared_ptr<BattleLog> stored);
};
