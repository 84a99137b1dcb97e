// Lets a routine wait for something that tells its end by a callback:
//
//   const bool wasCalled = co_await Called([&](auto done) { story.Play("prologue", done); });
//
// The wait also ends, with false, when the callback is dropped without having been called.
#pragma once

#include <functional>

#include "engine/loop/Routine.h"

RoutineOf<bool> Called(std::function<void(std::function<void()> done)> start);
