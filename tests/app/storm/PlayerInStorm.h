// A restless player on a bad line: touches, drags and back keys without aim, but over the whole
// game, while the server answers late, not at all or wrongly. All of it follows from the seed. What
// was done last is printed when the test fails or crashes.
//
//   PlayerInStorm player(7);
//   player.Rage(500);
//   player.ComeHome();
#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "SteppedTime.h"
#include "engine/values/Random.h"
#include "localserver/Account.h"
#include "player/Player.h"

struct CommandData;

class PlayerInStorm : private SteppedTime, public Player {
 public:
  // Comes by the portal, as the seasoned player, so that the way back there is open.
  explicit PlayerInStorm(uint64_t seed);
  ~PlayerInStorm() override;

  void StartAgain() override;
  // So many deeds, or up to the first failure.
  void Rage(int deeds);
  // With a sound server, by the back key and by what can be touched. Throws when there is no way.
  void ComeHome();
  // The hall lies open, and nothing holds the player up.
  bool IsHome() const;

  // Reads the account on the server.
  void OnServer(const std::function<void(Account& account)>& read);
  // The game asks for the whole account anew.
  void Refresh();

  // Whether anything was touched after the one moment and up to the other, by the server's clock.
  bool HasActed(int64_t after, int64_t until) const;
  // The screens and battles that were seen, and what was touched, how often.
  const std::set<std::string>& Seen() const { return seen_; }
  const std::map<std::string, int>& Touched() const { return touched_; }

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
  void Travel();
  void SetOut();
  void LetTimePass();

  void ChangeTheWeather();
  void LookAround();
  // Says what is being done, for what fails meanwhile.
  void Note(const std::string& deed);
  void Pass(float seconds);
  void Touch(Vec2 from, Vec2 to, float seconds);
  bool Luck(int percent) { return chance_.Range(0, 100) < percent; }
  Vec2 AnyPlace();
  CommandData AnyCommand();
  // The button that leads on from the portal or the title; null elsewhere.
  Object* Inwards() const;
  // The names of all that can be touched now.
  std::string InReach() const;
  // What was seldom touched comes first. Null when nothing is in reach.
  Object* Choose(const std::map<std::string, int>& touched);

  const uint64_t seed_;
  // Anew for each deed, so that a storm stays the same when one of them has a choice less.
  Random chance_{0};
  int deeds_ = 0;
  // Deeds since the player was last in the lobby.
  int away_ = 0;
  std::set<int64_t> acted_;
  std::set<std::string> seen_;
  std::map<std::string, int> touched_;
};
