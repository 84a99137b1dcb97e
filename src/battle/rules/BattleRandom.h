// The battle's chance. Every client and every replay draws the same numbers from the same seed, so
// each draw counts: one too many changes all that follow. Never use it for mere show.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

class BattleRandom {
 public:
  BattleRandom() { Seed(0); }

  void Seed(int seed);
  int GetSeed() const { return seed_; }
  // How many values were drawn since the last seeding.
  int GetCursor() const { return cursor_; }
  void Forget() { seed_ = cursor_ = 0; }

  // The bounds may come in either order.
  double Double(double min, double max);
  float Float(float min, float max) { return static_cast<float>(Double(min, max)); }
  // The lower bound is included, the higher one is not, unless they are equal.
  int Int(int min, int max);

  template <class T>
  void Shuffle(std::vector<T>& list) {
    for (size_t left = list.size(); left > 1;) {
      size_t chosen = static_cast<size_t>(Below(static_cast<int>(left--)));
      std::swap(list[chosen], list[left]);
    }
  }

 private:
  int32_t Raw();
  double Real() { return Raw() * 4.656612875245797e-10; }
  int Below(int bound);

  // Slot 0 is never used.
  std::array<int32_t, 56> state_{};
  int next_ = 0;
  int nextBefore_ = 21;
  int seed_ = 0;
  int cursor_ = 0;
};
