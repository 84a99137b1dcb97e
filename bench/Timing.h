// Processor time of the thread that asks, so that other programs hardly disturb a measure.
#pragma once

#include <algorithm>
#include <ctime>
#include <string_view>
#include <vector>

#include "engine/loop/FrameLoop.h"

inline double ProcessorSeconds() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

inline double SecondsOf(void (*work)()) {
  const double start = ProcessorSeconds();
  work();
  return ProcessorSeconds() - start;
}

inline double Median(std::vector<double> times) {
  std::nth_element(times.begin(), times.begin() + times.size() / 2, times.end());
  return times[times.size() / 2];
}

// The longest of the frames that are played while this exists, whoever plays them.
class LongestFrame {
 public:
  LongestFrame() {
    FrameLoop::onPart = [this](std::string_view part) {
      if (part.empty()) start_ = ProcessorSeconds();
      longest_ = std::max(longest_, ProcessorSeconds() - start_);
    };
  }
  ~LongestFrame() { FrameLoop::onPart = {}; }
  LongestFrame(const LongestFrame&) = delete;
  LongestFrame& operator=(const LongestFrame&) = delete;

  double Seconds() const { return longest_; }

 private:
  double start_ = 0, longest_ = 0;
};
