// Runs several routines side by side as one: in each frame, each of them goes on by one step.
#pragma once

#include <memory>
#include <vector>

#include "engine/loop/Routine.h"

class CoRoutinePipeline {
 public:
  CoRoutinePipeline() = default;
  CoRoutinePipeline(const CoRoutinePipeline&) = delete;

  void AddCoroutine(Routine routine);
  // Ends when all of them have ended, and leaves the pipeline empty.
  Routine Run();
  void Reset() { coroutines_.clear(); }

 private:
  std::vector<std::unique_ptr<SteppedRoutine>> coroutines_;
};
