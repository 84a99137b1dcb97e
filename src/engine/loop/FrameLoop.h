// One frame, in the order that everything else relies on.
#pragma once

#include <functional>
#include <string>
#include <string_view>

class Component;
class Object;

// The steps of a frame that other folders fill in. Between them the loop itself runs fixed steps,
// `started`, `frame`, routines and delayed calls, `afterFrame`, end-of-frame waits, destructions
// and scene changes.
enum class FramePhase {
  Requests,  // finished web requests
  Input,     // taps reach their handlers here
  Tweens,    // after routines
  Layout,
  Drawing,  // after `afterFrame`
};

// Joins a phase for the whole life of the process, from a static object of the folder that needs
// it.
struct InPhase {
  InPhase(FramePhase phase, std::function<void()> step);
};

class FrameLoop {
 public:
  // `seconds` of real time have passed since the last frame.
  static void Step(float seconds);

  // For measures: called after each part of a frame, with its name; with none before the first.
  static inline std::function<void(std::string_view part)> onPart;

  // Runs a handler, a callback or an operation that may throw; logs what it throws, with `where`.
  template <typename Call, typename Where>
  static bool Guard(Call&& call, Where&& where);

  // The same for what a component does in every frame. Only its first failure in each showing is
  // logged.
  template <typename Call>
  static void GuardEachFrame(Component& component, Call&& call);

  // Destroys every object and routine and sets the time back, for tests.
  static void Reset();

 private:
  friend class Component;
  friend class Object;
  friend class SceneManager;
  enum List { kFrame, kFixedStep, kAfterFrame };
  static void Join(Component& component);
  static void Leave(Component& component);
  static void RunList(List list, void (Component::*handler)());
  static void RunStarted();
  static void LogFailing(Component& component);
  static void AddDestroyed(Object& object);
  static void AddDestroyed(Component& component);
  static void BuryDestroyed();
};

void LogCaught(const std::string& where);

template <typename Call, typename Where>
bool FrameLoop::Guard(Call&& call, Where&& where) {
  try {
    call();
    return true;
  } catch (...) {
    LogCaught(where());
    return false;
  }
}

template <typename Call>
void FrameLoop::GuardEachFrame(Component& component, Call&& call) {
  try {
    call();
  } catch (...) {
    LogFailing(component);
  }
}
