/*
 * Holds the casino's arithmetic: chips and their worth, the motion of the wheel, and the race.
 * RandomRank draws random lanes, ranks them by Score, and bends the result until the given winner
 * is first; Spread then turns shared places into separate steps.
 */
#include "features/events/casino/CasinoRules.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#include "engine/values/Random.h"
#include "engine/values/Rounding.h"

namespace CasinoRules {

// 2.3 times 100 is a hair below 230.
double ShownRate(double pay) { return std::floor(pay * 100 + 1e-6) / 100; }

// A price of zero or less gives no chips instead of a division by zero; 950 coins at 100 give 9.
int ChipCap(int coins, int coinsPerChip) { return coinsPerChip > 0 ? coins / coinsPerChip : 0; }

int Worth(int64_t chips, int each) {
  return SaturatingCast<int>(static_cast<double>(chips) * each);
}

// ---- The wheel

// Whole turns in `normalize` would only keep the player waiting.
WheelSpin::WheelSpin(double normalize)
    : whole_((4 + normalize - std::floor(normalize)) * 360), rot_left(whole_) {}

// The time is lowered first, so a step runs at the speed of its end: a first step of 0.5 s goes at
// 810 degrees a second and takes off 405. The clamp at zero makes the wheel stop exactly on its
// target.
void WheelSpin::Advance(float seconds) {
  timeLeft = std::max(0.0, timeLeft - seconds);
  rot_left = std::max(0.0, rot_left - seconds * 360 * (timeLeft + 1) * (timeLeft + 1));
}

// ---- The race

int Score(const Lane& lane) {
  return static_cast<int>(std::ranges::count(lane, kSpringboard) - std::ranges::count(lane, kCat));
}

namespace {
// Of equals the earlier runner comes first.
void PlaceByScore(Race& race) {
  std::array<int, kRunners> order;
  std::iota(order.begin(), order.end(), 0);
  std::ranges::sort(order, {}, [&](int r) { return std::pair(-Score(race.n[r]), r); });
  for (int i = 0; i < kRunners; ++i) race.rank[order[i]] = i + 1;
}

// Her score becomes 3 less her cats, so she stays first; she can be tied only if another lane is
// all springboards too.
void FavourLeader(Race& race) {
  Lane& lane = race.n[std::ranges::find(race.rank, 1) - race.rank.begin()];
  for (Obstacle& kind : lane) kind = kind == kCat ? kPuddle : kSpringboard;
}

// Scores 3, 0, 0, -1 turn places 1, 2, 3, 4 into 1, 2, 2, 4.
void ShareTies(Race& race) {
  for (int a = 0; a < kRunners; ++a) {
    for (int b = 0; b < kRunners; ++b) {
      if (Score(race.n[a]) != Score(race.n[b])) continue;
      race.rank[a] = race.rank[b] = std::min(race.rank[a], race.rank[b]);
    }
  }
}

// Lanes move along with places, so the running still matches the ranking. `winner` is used as an
// index unchecked.
void LetWin(Race& race, int winner) {
  for (int r = 0; r < kRunners; ++r) {
    if (race.rank[r] != 1) continue;
    std::swap(race.rank[r], race.rank[winner]);
    std::swap(race.n[r], race.n[winner]);
  }
}
}  // namespace

Race RandomRank(int winIdx, Random& random) {
  Race race;
  for (Lane& lane : race.n) {
    for (Obstacle& kind : lane) kind = static_cast<Obstacle>(random.Range(0, int{kObstacleKinds}));
  }
  PlaceByScore(race);
  FavourLeader(race);
  ShareTies(race);
  LetWin(race, winIdx);
  return race;
}

Places Spread(Places places) {
  for (int a = 0; a < kRunners; ++a) {
    for (int b = 0; b < kRunners; ++b) {
      if (a != b && places[a] == places[b]) ++places[b];
    }
  }
  return places;
}

}  // namespace CasinoRules
