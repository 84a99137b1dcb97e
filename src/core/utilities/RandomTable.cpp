/*
 * Fills a table from a seed and deals its numbers out in order, so the same seed, size and index
 * repeat the same sequence. Both ranges scale the next number, so each call to either moves the
 * one shared index.
 */
#include "core/utilities/RandomTable.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/values/Random.h"

RandomTable::RandomTable(int seed, int size) {
  if (size <= 1) {
    LogError("Invalid random table size. Override with 2000");
    size = 2000;
  }
  table_.resize(static_cast<size_t>(size));
  Regenerate(seed);
}

void RandomTable::Regenerate(int newSeed) {
  Random random(static_cast<uint64_t>(newSeed));
  for (float& number : table_) number = random.Value();
  randomIdx_ = 0;
  randomSeed_ = newSeed;
}

// The seed comes from the number that is not dealt out: 0.7315 gives 731.
void RandomTable::Regenerate() { Regenerate(static_cast<int>(table_.back() * 1000)); }

float RandomTable::GetNextRandomNum() {
  if (randomIdx_ + 1 >= Size()) {
    randomIdx_ = 0;
    LogWarning("Exhausted random numbers. Build bigger table or re-initialize it.");
  }
  return table_[static_cast<size_t>(randomIdx_++)];
}

int RandomTable::Range(int min, int max) {
  auto [low, high] = std::minmax({min, max});
  // The width is worked out as a double because it can exceed an int, as from -2000000000 to
  // 2000000000.
  return static_cast<int>(low + double{GetNextRandomNum()} * (static_cast<double>(high) - low));
}

float RandomTable::Range(float min, float max) {
  auto [low, high] = std::minmax({min, max});
  return low + GetNextRandomNum() * (high - low);
}

void RandomTable::OverrideIdx(int index) {
  if (index < 0 || index >= Size()) return LogWarning("Invalid rand idx");
  LogWarning("Overriding rand idx!");
  randomIdx_ = index;
}
