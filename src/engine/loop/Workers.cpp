/*
 * Runs tasks on a few threads that share two queues under one mutex. Add queues a task and wakes
 * one thread; each thread loops in Work, taking the oldest urgent task or else the oldest normal
 * one, and runs it outside the lock. The crew is made at the first Add.
 */
#include "engine/loop/Workers.h"

#include <SDL_thread.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace {
class Crew {
 public:
  // Eight processors give four threads; one, or an unknown count reported as 0, still gives one.
  Crew() {
    // One processor is left to the frame.
    const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
    for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this] { Work(); });
  }
  // What has not been begun is given up.
  ~Crew() {
    {
      const std::lock_guard lock(mutex_);
      isOver_ = true;
    }
    wake_.notify_all();
    for (std::thread& thread : threads_) thread.join();
  }

  void Add(std::function<void()> task, bool isUrgent) {
    {
      const std::lock_guard lock(mutex_);
      (isUrgent ? urgent_ : tasks_).push_back(std::move(task));
    }
    wake_.notify_one();
  }

 private:
  void Work() {
    while (std::function<void()> task = Next()) task();
    // The picture library keeps its errors by thread.
    SDL_TLSCleanup();
  }

  std::function<void()> Next() {
    std::unique_lock lock(mutex_);
    wake_.wait(lock, [this] { return isOver_ || !tasks_.empty() || !urgent_.empty(); });
    // Tested before the queues, so waiting tasks are dropped at the end; the empty function ends
    // the loop in Work.
    if (isOver_) return {};
    auto& tasks = urgent_.empty() ? tasks_ : urgent_;
    std::function<void()> task = std::move(tasks.front());
    tasks.pop_front();
    return task;
  }

  std::mutex mutex_;
  std::condition_variable wake_;
  std::deque<std::function<void()>> tasks_, urgent_;
  bool isOver_ = false;
  std::vector<std::thread> threads_;
};
}  // namespace

void Workers::Add(std::function<void()> task, Urgency urgency) {
  static Crew crew;
  crew.Add(std::move(task), urgency == Urgency::Urgent);
}
