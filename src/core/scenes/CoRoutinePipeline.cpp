#include "core/scenes/CoRoutinePipeline.h"

// Only stores the routine; Run() makes the steps.
void CoRoutinePipeline::AddCoroutine(Routine routine) {
  coroutines_.push_back(std::make_unique<SteppedRoutine>(std::move(routine)));
}

Routine CoRoutinePipeline::Run() {
  while (!coroutines_.empty()) {
    // Step() returns false once a routine has ended, which drops it here.
    std::erase_if(coroutines_, [](const auto& coroutine) { return !coroutine->Step(); });
    co_await NextFrame();
  }
}
