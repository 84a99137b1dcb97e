// A restless player on a bad line: touches, drags and back keys without aim, but over the whole
// game, while the server answers late, not at all or wrongly. All of it follows from the seed. What
// was done last is printed when the test fails or crashes.
//
//   PlayerInStorm player(7);
//   player.SetOff();
//   player.Rage(50);
//   player.ComeHome();
#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Random.h"
#include "localserver/Account.h"
#include "player/Player.h"
#include "player/SteppedTime.h"

struct CommandData;

class PlayerInStorm : private SteppedTime, public Player {
 public:
  // Comes by the portal, as the seasoned player, so that the way back there is open.
  explicit PlayerInStorm(uint64_t seed);
  ~PlayerInStorm() override;

  void StartAgain() override;
  // From the hall into the game: down one of the ways that lead to its screens, or to a battle.
  // From then on the weather is bad. Seeds next to each other go elsewhere.
  void SetOff();
  // Each kind is spoilt for some seeds: a tenth of the answers, or the line. On a slow line they
  // take from nothing to some seconds, there and back, while the player goes on; so they overlap,
  // and overtake each other.
  bool IsLineSlow() const { return seed_ % 3 == 0; }
  bool AreAnswersSpoilt() const { return seed_ % 6 != 0; }
  // So many deeds, or up to the first failure.
  void Rage(int deeds);
  // In calm weather from the hall into a battle, with back keys and double taps at any moment.
  void Fidget(bool isInTurns, int deeds);
  // To its result, by whoever has come to rest. Throws when it does not go on.
  void SeeTheBattleThrough();
  // With a sound server, by the back key and by what can be touched. Throws when there is no way.
  void ComeHome();
  // Until no answer is on its way any more.
  void AwaitAnswers();
  // The hall lies open, and nothing holds the player up.
  bool IsHome() const;

  // Reads the account on the server.
  void OnServer(const std::function<void(Account& account)>& read);
  // The game asks for the whole account anew.
  void Refresh();

  // How many answers each kind of request got in storms, and how many of them were spoilt.
  struct Answers {
    int all = 0, spoilt = 0;
  };
  static inline std::map<std::string, Answers> answers;

  // Whether anything was touched after the one moment and up to the other, by the server's clock.
  bool HasActed(int64_t after, int64_t until) const;

 private:
  struct Deed {
    int weight;
    void (PlayerInStorm::*act)();
  };
  static const std::vector<Deed> kDeeds;
  void TouchSomething();
  void TouchTwice();
  void HoldSomething();
  void DragSomething();
  void TouchAnywhere();
  void GoBack();
  void TypeSomething();
  void TypeText(const std::string& text);
  bool CanSetOff();
  void Travel();
  void SetOut();
  void WatchTheBattle();
  void LetTimePass();

  // The harbour has something to tell, which pops up in the hall.
  void SendWord();
  void Walk(std::string_view way);
  // False when it does not come into reach.
  bool Take(std::string_view control);
  bool TouchIfReached(std::string_view control);

  void BeginTheStorm();
  // What the next answer meets; asked on the server's threads, one request at a time.
  std::optional<Misbehaviour> MeetTheWeather(const std::string& path);
  // Says what is being done, for what fails meanwhile.
  void Note(const std::string& deed);
  void Pass(float seconds);
  void Touch(Vec2 from, Vec2 to, float seconds);
  bool Luck(int percent) { return chance_.Range(0, 100) < percent; }
  Vec2 AnyPlace();
  CommandData AnyCommand();
  void EnterBattle(bool isInTurns);
  // Up to the result.
  bool IsInBattle() const;
  bool CanGoOn();
  // The button that leads on from the portal or the title; null elsewhere.
  Object* Inwards() const;
  // The names of all that can be touched now.
  std::string InReach() const;
  // Why nothing leads on.
  std::string WhatHoldsUp() const;
  // What was seldom touched comes first. Null when nothing is in reach.
  Object* Choose(const std::map<std::string, int>& touched);

  const uint64_t seed_;
  // Anew for each deed, so that a storm stays the same when one of them has a choice less.
  Random chance_{0};
  int deeds_ = 0, departures_ = 0;
  uint64_t answers_ = 0;
  // Deeds since the player was last in the lobby.
  int away_ = 0;
  // When the player did what can bring about a request.
  std::set<int64_t> acted_;
  // How often, by control and by kind of control.
  std::map<std::string, int> touched_;
};
