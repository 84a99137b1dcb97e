/*
 * Runs a frame as a fixed sequence of phases, component handlers and routines, with deletions and
 * scene changes last. Join first queues a component to be started, and once started gives it a
 * place in one list for each step handler it has. Leave only blanks that place, and RunList closes
 * the gaps after its walk. Destroyed objects and components are collected and deleted by
 * BuryDestroyed.
 */
#include "engine/loop/FrameLoop.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "engine/Log.h"
#include "engine/loop/RoutineRun.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"

namespace {

// Has to match the number of FramePhase values, which serve as indices.
constexpr int kPhases = 5;
// A frame that took very long, as after a sleep, must not be followed by a storm of fixed steps.
constexpr int kMostFixedSteps = 16;

struct State {
  std::vector<Ref<Component>> toStart;
  // Places of components that left stay empty until the list has been walked.
  std::array<std::vector<Component*>, 3> lists;
  // How many places in each list are blank, so that RunList tidies only when needed.
  std::array<size_t, 3> empty{};
  std::vector<Object*> destroyedObjects;
  std::vector<Component*> destroyedComponents;
  float fixedTime = 0;
};

State& Frames() {
  static State* state = new State;
  return *state;
}

// Made at first use, since static objects in other source files may join before this file's own
// statics are set up. It is never deleted.
std::array<std::vector<std::function<void()>>, kPhases>& Phases() {
  static auto* phases = new std::array<std::vector<std::function<void()>>, kPhases>;
  return *phases;
}

void RunPhase(FramePhase phase) {
  for (const auto& step : Phases()[static_cast<size_t>(phase)]) {
    // A step that throws is logged, and the rest of the phase still runs.
    FrameLoop::Guard(step, [] { return "frame"; });
  }
}

}  // namespace

InPhase::InPhase(FramePhase phase, std::function<void()> step) {
  Phases()[static_cast<size_t>(phase)].push_back(std::move(step));
}

// Meant for use inside a catch block. Throwing the current exception again is how its type and
// message are found.
void LogCaught(const std::string& where) {
  std::exception_ptr thrown = std::current_exception();
  if (!thrown) return LogError(where);
  try {
    std::rethrow_exception(thrown);
  } catch (const std::exception& problem) {
    LogError(where + ": " + problem.what());
  } catch (...) {
    LogError(where + ": an unknown exception");
  }
}

void FrameLoop::Step(float seconds) {
  ++Time::frameCount_;
  Time::unscaledDelta_ = seconds;
  Time::delta_ = seconds * Time::scale_;
  const double before = std::exchange(Time::unscaledNow_, Time::unscaledNow_ + seconds);
  // Counts the marks of a sixtieth of a second that were passed: from 0.030 s to 0.055 s it is
  // floor(3.3) - floor(1.8) = 2. Fast frames can get 0, yet none is lost over time.
  Time::sixtieths_ =
      static_cast<int>(std::floor(Time::unscaledNow_ * 60) - std::floor(before * 60));
  Time::now_ += Time::delta_;
  constexpr float kLongestLook = 0.05f;
  Time::seenNow_ += std::min(seconds, kLongestLook);

  const auto end = [](std::string_view part) {
    if (onPart) onPart(part);
  };
  end({});
  RunPhase(FramePhase::Requests);
  end("requests");
  RunPhase(FramePhase::Input);
  end("input");
  State& state = Frames();
  // What is left below one step carries over to the next frame; what exceeds the most steps is
  // dropped.
  state.fixedTime = std::min(state.fixedTime + Time::delta_, kMostFixedSteps * Time::kFixedStep);
  for (; state.fixedTime >= Time::kFixedStep; state.fixedTime -= Time::kFixedStep) {
    RunList(kFixedStep, &Component::fixedStep);
  }
  // After the fixed steps and before `frame`: a new component gets its first `frame` in the frame
  // that starts it, but its first fixed step only in the next.
  RunStarted();
  end("started");
  RunList(kFrame, &Component::frame);
  end("frame");
  RoutineRun::ContinueAll(false);
  end("routines");
  RunPhase(FramePhase::Tweens);
  RunPhase(FramePhase::Layout);
  RunList(kAfterFrame, &Component::afterFrame);
  end("layout");
  RunPhase(FramePhase::Drawing);
  end("drawing");
  RoutineRun::ContinueAll(true);
  BuryDestroyed();
  end("destructions");
  SceneManager::ApplyChanges();
  end("scenes");
}

// ---- Which components have a turn

void FrameLoop::Join(Component& component) {
  constexpr uint8_t kHandlers[] = {Component::kFrame, Component::kFixedStep,
                                   Component::kAfterFrame};
  bool hasSteps = component.handlers_ & (kHandlers[0] | kHandlers[1] | kHandlers[2]);
  if (!component.wasStarted_) {
    if (hasSteps || component.handlers_ & Component::kStarted) {
      Frames().toStart.push_back(component);
    }
    return;
  }
  for (size_t i = 0; i < 3 && hasSteps; ++i) {
    // A slot of 0 or more means that it is already in this list, so joining twice gives no second
    // turn.
    if (!(component.handlers_ & kHandlers[i]) || component.frameSlots_[i] >= 0) continue;
    auto& list = Frames().lists[i];
    component.frameSlots_[i] = static_cast<int>(list.size());
    list.push_back(&component);
  }
}

void FrameLoop::Leave(Component& component) {
  for (size_t i = 0; i < 3; ++i) {
    int& slot = component.frameSlots_[i];
    if (slot < 0) continue;
    // Blanked, not erased: RunList may be walking this list by number, and the slots of all later
    // components would be wrong.
    Frames().lists[i][static_cast<size_t>(slot)] = nullptr;
    ++Frames().empty[i];
    slot = -1;
  }
}

void FrameLoop::RunStarted() {
  // One that was hidden meanwhile gets its turn at its next showing. One that a `started` shows now
  // waits for the next frame.
  for (const Ref<Component>& entry : std::exchange(Frames().toStart, {})) {
    Component* component = entry.Get();
    // An entry may be gone, hidden, or a second one for a component that an earlier entry has
    // started.
    if (!component || !component->running_ || component->wasStarted_) continue;
    // Set before the handler, so that a Join from within it does not queue the component to be
    // started again.
    component->wasStarted_ = true;
    if (component->handlers_ & Component::kStarted) {
      Guard([&] { component->started(); },
            [&] { return component->GetObject().Path() + " (started)"; });
    }
    if (component->running_) Join(*component);
  }
}

void FrameLoop::RunList(List index, void (Component::*handler)()) {
  auto& list = Frames().lists[index];
  // The count is taken before the walk, so whoever joins during it waits for the next one. Walking
  // by number also survives the list moving in memory as it grows.
  size_t count = list.size();
  for (size_t i = 0; i < count; ++i) {
    Component* component = list[i];
    if (!component) continue;
    GuardEachFrame(*component, [&] { (component->*handler)(); });
  }
  if (Frames().empty[index] == 0) return;
  Frames().empty[index] = 0;
  std::erase(list, nullptr);
  // The slots must follow the closed gaps: in A, blank, C the slot of C goes from 2 to 1.
  for (size_t i = 0; i < list.size(); ++i) list[i]->frameSlots_[index] = static_cast<int>(i);
}

void FrameLoop::LogFailing(Component& component) {
  if (std::exchange(component.hasFailed_, true)) return;
  LogCaught(component.GetObject().Path() + " (each frame)");
}

// ---- Destructions

void FrameLoop::AddDestroyed(Object& object) { Frames().destroyedObjects.push_back(&object); }
void FrameLoop::AddDestroyed(Component& component) {
  Frames().destroyedComponents.push_back(&component);
}

void FrameLoop::BuryDestroyed() {
  State& state = Frames();
  auto end = [](Component& component) {
    if (!component.wasCreated_) return;
    // Cleared before the call, so `destroyed` runs once at most, even for a component that is
    // listed by itself and through its object, or that was pinned and comes round again.
    component.wasCreated_ = false;
    if (component.handlers_ & Component::kDestroyed) {
      Guard([&] { component.destroyed(); },
            [&] { return component.object_->name_ + " (destroyed)"; });
    }
  };
  std::vector<Object*> pinnedObjects;
  std::vector<Component*> pinnedComponents;
  // A handler may destroy more.
  while (!state.destroyedObjects.empty() || !state.destroyedComponents.empty()) {
    // Takes the batch out, so that handlers add to fresh lists, which the next round takes.
    auto components = std::exchange(state.destroyedComponents, {});
    auto objects = std::exchange(state.destroyedObjects, {});
    // All handlers of the batch run before anything in it is deleted, so they can still reach each
    // other.
    for (Component* component : components) end(*component);
    for (Object* object : objects) {
      // By number: a handler may add a component.
      for (size_t i = 0; i < object->components_.size(); ++i) end(*object->components_[i]);
    }
    // Components go before objects, since the pin count is read through the component's object.
    for (Component* component : components) {
      if (component->object_->pins_ > 0) {
        pinnedComponents.push_back(component);
      } else {
        delete component;
      }
    }
    for (Object* object : objects) {
      if (object->pins_ > 0) {
        pinnedObjects.push_back(object);
      } else {
        delete object;
      }
    }
  }
  // Pinned ones go back only after the loop, to be tried at the next burial. Put back inside it,
  // they would keep it from ending.
  state.destroyedObjects = std::move(pinnedObjects);
  state.destroyedComponents = std::move(pinnedComponents);
}

void FrameLoop::Reset() {
  RoutineRun::StopEverything();
  SceneManager::DestroyAll();
  BuryDestroyed();
  // Drops waiting starts and left-over fixed time. The phases stay, because static objects join
  // them only once.
  Frames() = State();
  Time::now_ = Time::unscaledNow_ = 0;
  Time::frameCount_ = 0;
  Time::scale_ = 1;
}
