// What the casino's games work out for themselves, without widgets. None of it decides a prize.
#pragma once

#include <array>
#include <cstdint>

class Random;

namespace CasinoRules {

// Cut down to hundredths.
double ShownRate(double pay);
// How many chips fit under a cap that counts coins.
int ChipCap(int coins, int coinsPerChip);
// So many chips at so much each.
int Worth(int64_t chips, int each);

// One spin of the wheel: four full turns and `normalize` of a fifth. It slows from four turns a
// second to one during the first second.
class WheelSpin {
 public:
  explicit WheelSpin(double normalize);
  void Advance(float seconds);
  bool IsOver() const { return rot_left <= 0; }
  // From the rest position, counter-clockwise.
  float Degrees() const { return static_cast<float>(whole_ - rot_left); }

 private:
  double whole_, rot_left;
  double timeLeft = 1;
};

inline constexpr int kRunners = 4, kObstacles = 3;
// The numbers are those of the pictures. Rope and puddle do nothing.
enum Obstacle { kCat, kRope, kSpringboard, kPuddle, kObstacleKinds };
using Lane = std::array<Obstacle, kObstacles>;
// By runner; 1 is first.
using Places = std::array<int, kRunners>;

// Springboards less cats.
int Score(const Lane& lane);

// A race that is made up to end with the server's winner. Equal scores share the better place.
struct Race {
  std::array<Lane, kRunners> n{};
  Places rank{};
};
Race RandomRank(int winIdx, Random& random);
// Nobody shares a step of the podium: of equals the later runner stands further down.
Places Spread(Places places);

}  // namespace CasinoRules
