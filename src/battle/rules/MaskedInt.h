// A whole number that never stands plainly in memory, where players who cheat would look for it.
// The battle's seed hides it, so the seed must stay the same while such numbers exist.
#pragma once

class MaskedInt {
 public:
  MaskedInt(int value = 0) : hidden_(value ^ seed) {}
  operator int() const { return hidden_ ^ seed; }
  MaskedInt& operator+=(int value) { return *this = *this + value; }
  MaskedInt& operator-=(int value) { return *this = *this - value; }

  static inline int seed = 0;

 private:
  int hidden_;
};
