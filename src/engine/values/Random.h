// Chance for what only pleases the eye or spreads out requests. Battles draw from a generator of
// their own, which the server can follow.
#pragma once

#include <cstdint>
#include <string>

class Random {
 public:
  explicit Random(uint64_t seed) : state(seed) {}

  // The one that screens and effects draw from. Assign Random(seed) to it to repeat a run.
  static Random& Shared();

  // From `from` up to, not including, `to`; `from` where there is nothing between them.
  int Range(int from, int to);
  float Range(float from, float to) { return from + (to - from) * Value(); }
  // From 0 up to, not including, 1.
  float Value() { return static_cast<float>(Next() >> 40) * 0x1p-24f; }
  uint64_t Next();

  // All there is to it: a generator given the same state goes on in the same way.
  uint64_t state;
};

// 32 hexadecimal digits that nobody can guess and that never come twice.
std::string MakeIdentifier();
