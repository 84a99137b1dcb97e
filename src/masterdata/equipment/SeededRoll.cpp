/*
 * Draws repeatable numbers from a table of 55 values. The constructor fills it from the seed and
 * stirs it four times; Next then subtracts two places that move round the table together and
 * writes the result back. Each draw changes the state, so equal results need the same seed and the
 * same sequence of draws.
 */
#include "masterdata/equipment/SeededRoll.h"

#include <cstdlib>
#include <limits>

namespace {

constexpr int32_t kMax = std::numeric_limits<int32_t>::max();

// Wraps around.
int32_t Subtract(int32_t a, int32_t b) {
  // Unsigned arithmetic, because overflow of signed numbers is undefined.
  return static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
}

// The difference brought back to 0 and above.
int32_t Difference(int32_t a, int32_t b) {
  int32_t difference = Subtract(a, b);
  return difference < 0 ? difference + kMax : difference;
}

}  // namespace

SeededRoll::SeededRoll(int32_t seed) {
  constexpr int32_t kStart = 161803398;
  // The smallest number has no positive counterpart. Seeds 5 and -5 give the same sequence.
  int32_t last = kStart - (seed == std::numeric_limits<int32_t>::min() ? kMax : std::abs(seed));
  state_[55] = last;
  int32_t next = 1;
  for (int i = 1; i < 55; ++i) {
    // 21 and 55 share no factor, so the places 21, 42, 8 and so on meet each of 1 to 54 once.
    int place = 21 * i % 55;
    state_[place] = next;
    next = Difference(last, next);
    last = state_[place];
  }
  for (int round = 0; round < 4; ++round) {
    for (int i = 1; i < 56; ++i) {
      state_[i] = Difference(state_[i], state_[1 + (i + 30) % 55]);
    }
  }
}

int32_t SeededRoll::Next() {
  if (++position_ == 56) position_ = 1;
  if (++behind_ == 56) behind_ = 1;
  int32_t value = Subtract(state_[position_], state_[behind_]);
  // Keeps the fraction in Draw below 1, so that `count` itself is not drawn.
  if (value == kMax) --value;
  if (value < 0) value += kMax;
  return state_[position_] = value;
}

int SeededRoll::Draw(int count) { return static_cast<int>(Next() * (1.0 / kMax) * count); }

int32_t SeededRoll::HashOf(std::string_view text) {
  uint32_t hashes[] = {5381, 5381};
  for (size_t i = 0; i < text.size() && text[i] != '\0'; ++i) {
    uint32_t& hash = hashes[i % 2];
    hash = hash * 33 ^ static_cast<unsigned char>(text[i]);
  }
  return static_cast<int32_t>(hashes[0] + hashes[1] * 1566083941u);
}
