/*
 * Steps a 64-bit state by a fixed odd amount and scrambles it into each draw, so the seed settles
 * the whole run; identifiers bypass this and take their bits straight from std::random_device.
 */
#include "engine/values/Random.h"

#include <random>

Random& Random::Shared() {
  static Random random(uint64_t{std::random_device()()} << 32 | std::random_device()());
  return random;
}

int Random::Range(int from, int to) {
  if (to <= from) return from;
  uint64_t count = static_cast<uint64_t>(int64_t{to} - from);
  // Scales the upper 32 bits of a draw to the count: for Range(0, 6), a draw whose upper half is
  // 0x80000000 gives 3. The count is below 2^32, so the product fits in 64 bits.
  return static_cast<int>(from + static_cast<int64_t>((Next() >> 32) * count >> 32));
}

uint64_t Random::Next() {
  state += 0x9E3779B97F4A7C15u;
  uint64_t mixed = state;
  mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9u;
  mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EBu;
  return mixed ^ mixed >> 31;
}

std::string MakeIdentifier() {
  std::random_device device;
  std::string text;
  for (int i = 0; i < 4; ++i) {
    for (uint32_t bits = device(), digit = 0; digit < 8; ++digit, bits >>= 4) {
      text += "0123456789abcdef"[bits & 15];
    }
  }
  // The marks of a random identifier of version 4.
  text[12] = '4';
  text[16] = "89ab"[text[16] & 3];
  return text;
}
