// Numbers from 0 to 1 that are drawn in advance, so that a run can be repeated from any point.
#pragma once

#include <vector>

class RandomTable {
 public:
  // A table needs at least 2 numbers.
  explicit RandomTable(int seed, int size = 2000);

  // The last number of the table is never handed out; after the one before it comes the first.
  float GetNextRandomNum();
  // From the minimum up to, not including, the maximum; in either order.
  int Range(int min, int max);
  float Range(float min, float max);

  // As many new numbers; without a seed it follows from the present ones.
  void Regenerate(int newSeed);
  void Regenerate();

  int Seed() const { return randomSeed_; }
  int Size() const { return static_cast<int>(table_.size()); }
  int Index() const { return randomIdx_; }
  void OverrideIdx(int index);

 private:
  std::vector<float> table_;
  int randomIdx_ = 0;
  int randomSeed_ = -1;
};
