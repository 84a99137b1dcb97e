// Chance that comes out the same for everyone: numbers drawn from a text, such as the instance id
// of an owned piece. Every step is part of what clients and server have agreed on.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

class SeededRoll {
 public:
  explicit SeededRoll(int32_t seed);

  // From 0 up to, not including, `count`.
  int Draw(int count);
  int32_t Next();

  // A seed for that text. Instance ids are plain ASCII.
  static int32_t HashOf(std::string_view text);

 private:
  // The first place is never used.
  std::array<int32_t, 56> state_{};
  int position_ = 0;
  int behind_ = 21;
};
