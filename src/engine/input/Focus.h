// Tells when the player turns to another window or program, and when they come back.
#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/Singleton.h"
#include "engine/loop/FrameLoop.h"

class Focus {
 public:
  static Focus& Main() { return Singleton<Focus>(); }

  // For the rest of the run.
  using Listener = std::function<void(bool hasFocus)>;
  void Listen(Listener listener) { listeners_.push_back(std::move(listener)); }

  // Once a frame, with what the input knows. Only a change is told.
  void Update(bool hasFocus) {
    if (std::exchange(hasFocus_, hasFocus) == hasFocus) return;
    for (const Listener& listener : std::vector(listeners_)) {
      FrameLoop::Guard([&] { listener(hasFocus); }, [] { return "a change of focus"; });
    }
  }

 private:
  bool hasFocus_ = true;
  std::vector<Listener> listeners_;
};
