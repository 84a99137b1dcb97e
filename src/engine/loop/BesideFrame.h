// Counts what runs beside the frames, as downloads do. It takes real time, so whoever steps the
// clock by hand gives it some between the steps.
#pragma once

#include <atomic>

class BesideFrame {
 public:
  BesideFrame() { ++count_; }
  ~BesideFrame() { --count_; }
  BesideFrame(const BesideFrame&) = delete;
  BesideFrame& operator=(const BesideFrame&) = delete;

  static int Count() { return count_; }

 private:
  static inline std::atomic<int> count_ = 0;
};
