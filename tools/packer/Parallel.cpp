/*
 * Hands out the indices through one shared counter, so whichever thread is free takes the next.
 */
#include "Parallel.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

void ForEachInParallel(size_t count, const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::exception_ptr failure;
  std::mutex mutex;
  auto run = [&] {
    for (size_t i; (i = next++) < count;) {
      try {
        work(i);
      } catch (...) {
        std::lock_guard lock(mutex);
        if (!failure) failure = std::current_exception();
        next = count;
      }
    }
  };
  size_t workers = std::min<size_t>(count, std::thread::hardware_concurrency());
  std::vector<std::jthread> threads;
  // Starts at 1, as the caller works too, alone if the processor count is given as 0.
  for (size_t i = 1; i < workers; ++i) threads.emplace_back(run);
  run();
  // Joins the threads, which must come before failure is read without the lock.
  threads.clear();
  if (failure) std::rethrow_exception(failure);
}
