// For measures that are taken by turns with their yardstick.
#pragma once

#include <algorithm>
#include <chrono>
#include <vector>

inline double SecondsOf(void (*work)()) {
  auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

inline double Median(std::vector<double> times) {
  std::nth_element(times.begin(), times.begin() + times.size() / 2, times.end());
  return times[times.size() / 2];
}
