/*
 * Draws repeatable numbers from a ring of 55 integers that Seed fills. Raw steps two indices
 * around the ring and overwrites one slot with each difference, so a result depends on the draws
 * before it. The ranged draws scale Raw's result to their bounds and raise the cursor by one.
 */
#include "battle/rules/BattleRandom.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {
constexpr int32_t kBig = std::numeric_limits<int32_t>::max();
constexpr int32_t kStart = 161803398;

int32_t WrappingMinus(int32_t a, int32_t b) {
  return static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
}
int32_t WrappingPlus(int32_t a, int32_t b) {
  return static_cast<int32_t>(static_cast<uint32_t>(a) + static_cast<uint32_t>(b));
}
int32_t LiftNegative(int32_t value) { return value < 0 ? WrappingPlus(value, kBig) : value; }
}  // namespace

// Knuth's subtractive method.
void BattleRandom::Seed(int seed) {
  seed_ = seed;
  cursor_ = 0;
  next_ = 0;
  nextBefore_ = 21;

  // The absolute value of the lowest int does not fit in an int, so the largest int takes its
  // place.
  int32_t size = seed == std::numeric_limits<int>::min() ? kBig : std::abs(seed);
  int32_t previous = WrappingMinus(kStart, size);
  int32_t current = 1;
  state_[55] = previous;
  for (int i = 1; i < 55; ++i) {
    // 21 and 55 share no divisor, so the slots 21, 42, 8 and so on reach each of 1 to 54 once.
    int slot = 21 * i % 55;
    state_[slot] = current;
    current = LiftNegative(WrappingMinus(previous, current));
    previous = state_[slot];
  }
  for (int round = 0; round < 4; ++round) {
    for (int i = 1; i < 56; ++i) {
      state_[i] = LiftNegative(WrappingMinus(state_[i], state_[1 + (i + 30) % 55]));
    }
  }
}

int32_t BattleRandom::Raw() {
  if (++next_ == 56) next_ = 1;
  if (++nextBefore_ == 56) nextBefore_ = 1;
  int32_t value = WrappingMinus(state_[next_], state_[nextBefore_]);
  // The largest value would scale to 1.0 in Real, and Below could then return its bound.
  if (value == kBig) --value;
  return state_[next_] = LiftNegative(value);
}

int BattleRandom::Below(int bound) {
  ++cursor_;
  return static_cast<int>(Real() * bound);
}

double BattleRandom::Double(double min, double max) {
  ++cursor_;
  double draw = Real();
  auto [low, high] = std::minmax(min, max);
  double value = low + (high - low) * draw;
  if (std::abs(value - high) <= std::numeric_limits<double>::denorm_min()) value = high;
  return std::min(std::max(value, low), high);
}

int BattleRandom::Int(int min, int max) {
  ++cursor_;
  auto [low, high] = std::minmax(min, max);
  int64_t range = int64_t{high} - low;
  if (range <= kBig) return static_cast<int>(Real() * static_cast<double>(range)) + low;

  int32_t raw = Raw();
  // A range this wide takes two raw numbers for one cursor step; the second only picks the sign.
  if (Raw() % 2 == 0) raw = -raw;
  double part = (raw + 2147483646.0) / 4294967293.0;
  return static_cast<int>(static_cast<int64_t>(part * static_cast<double>(range)) + low);
}
