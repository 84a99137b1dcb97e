// Moves a runner, an obstacle or the track of the race sideways, one step at a time. The template
// says which step follows at the end of which:
//
//   a runner's     the track scrolls, her obstacles come along with it, or she has arrived
//   an obstacle's  it goes on to the runner, and then throws her back or forward
//   the track's    all run to the finish
//
// Each step looks at `round` to see whether its time has come. All move at one speed, so whoever
// was thrown furthest arrives first.
#pragma once

#include "engine/tweens/Tweener.h"
#include "features/events/casino/CasinoRules.h"

class ClipPlayer;

class TweenPositionRace : public Tweener {
 public:
  // ---- A runner.
  void SetNumber(const CasinoRules::Lane& lane, int place, int lastPlace);
  void SetupCard();
  void TouchTrap(Ref<Object> obstacle);
  void SetupEnd();
  Routine EndWait();

  // ---- The track, and an obstacle.
  void SetupMap();
  void SetupTrap();
  void TrapGoToCard(Ref<Object> obstacle);

 private:
  void Setup(float distance, float speedFactor = 1);
  void GoTo(float x) { Setup(x - X()); }
  float X() const { return GetObject().Position().x; }
  void Animate(const char* animation, float timeScale);
  void OnUpdate(float factor, bool isFinished) override;

  // Units a second.
  float speed = 250;
  // The runner whom the track or an obstacle goes by.
  Ref<TweenPositionRace> card;
  // How a runner takes an obstacle: a clip for each kind, named by its number.
  Ref<ClipPlayer> antics;

  // Of a runner: 1 on her way to the finish. Of an obstacle: 1 just before her, 2 when taken.
  int round = 0;
  CasinoRules::Lane n{};
  // The next obstacle.
  size_t i = 0;
  int rank = 0, minx = 0;
  Vec3 from, to;

  FIELDS(TweenPositionRace, Tweener, speed, card, antics)
  OPERATIONS(TweenPositionRace, TouchTrap, SetupEnd, EndWait, SetupMap, SetupTrap, TrapGoToCard)
};
