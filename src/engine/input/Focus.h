// Tells when the player turns to another window or program, and when they come back.
#pragma once

#include <utility>

#include "engine/Singleton.h"
#include "engine/values/Signal.h"

class Focus {
 public:
  static Focus& Main() { return Singleton<Focus>(); }

  // For the rest of the run.
  void Listen(Signal<bool>::Listener listener) { changed_.Add(std::move(listener)); }

  // Once a frame, with what the input knows. Only a change is told.
  void Update(bool hasFocus) {
    if (std::exchange(hasFocus_, hasFocus) == hasFocus) return;
    changed_.Tell([] { return "a change of focus"; }, hasFocus);
  }

 private:
  bool hasFocus_ = true;
  Signal<bool> changed_;
};
