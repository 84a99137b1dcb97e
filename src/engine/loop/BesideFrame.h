// Counts what runs beside the frames, as downloads do. It takes real time, so whoever steps the
// clock by hand gives it some between the steps.
#pragma once

#include <atomic>
#include <future>
#include <utility>

class BesideFrame {
 public:
  BesideFrame() { ++count_; }
  ~BesideFrame() { --count_; }
  BesideFrame(const BesideFrame&) = delete;
  BesideFrame& operator=(const BesideFrame&) = delete;

  static int Count() { return count_; }

  // Does the work on a thread of its own; at once where `isAtOnce`, so that each run is the same.
  template <typename Work>
  static auto Do(Work work) {
    auto result =
        std::async(isAtOnce ? std::launch::deferred : std::launch::async, std::move(work));
    if (isAtOnce) result.wait();
    return result;
  }
  static inline bool isAtOnce = false;

 private:
  static inline std::atomic<int> count_ = 0;
};

// Held by a thread for as long as it works.
struct BusyThread : BesideFrame {
  BusyThread() { ++count; }
  ~BusyThread() { --count; }
  static inline std::atomic<int> count = 0;
};
