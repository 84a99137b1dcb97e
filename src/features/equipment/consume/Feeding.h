// How many books of experience a card may be given: no more than her level's limit, the books that
// are held and the gold for them allow.
#pragma once

#include <cstdint>
#include <vector>

struct Feeding {
  struct Line {
    // What one gives, how many are held and how many chosen.
    int experience = 0, held = 0, count = 0;
  };

  std::vector<Line> lines;
  // Up to the highest experience that her level's limit allows.
  int64_t room = 0;
  // Experience is free where its price is 0 or less.
  int goldPerPoint = 0, goldHeld = 0;

  int64_t Cap() const;
  int64_t Total() const;
  // With the other lines as they are. The last book may pass the cap.
  int MostOf(size_t line) const;
  // Chooses books for so much, from the first lines before the others. When they or the gold do not
  // reach, it takes what there can be and answers false.
  bool Choose(int64_t experience);
};
