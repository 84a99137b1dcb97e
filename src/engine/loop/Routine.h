// Work that spans frames. A function that returns Routine runs at once up to its first wait, and
// goes on once per frame when what it waits for has come:
//
//   Routine FadeOut(Ref<Panel> panel) {
//     while (panel->alpha > 0) {
//       panel->alpha -= Time::Delta();
//       co_await NextFrame();
//     }
//     co_await Seconds(0.5f);
//     co_await AnotherRoutine();   // goes on without an extra frame
//   }
//
// A component starts it with StartRoutine and it ends when the object is hidden or destroyed; the
// free StartRoutine starts it on the persistent host, which outlives screens and scenes. What it is
// given must live as long as it does, so references, views and lambdas with captures do not
// compile. A routine that is a member function keeps its object's memory; once the object is
// destroyed, Refs to it and to its widgets read none. An exception ends that routine alone and is
// logged.
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>

class Component;
class Instance;
class Object;
class Routine;
struct RoutineRun;

// Whatever a routine waits for. It lives in the routine's own memory.
class Waiter {
 public:
  virtual ~Waiter() = default;
  // Asked once per frame.
  virtual bool IsOver() = 0;
  virtual bool WaitsForEndOfFrame() const { return false; }

  bool await_ready() const noexcept { return false; }
  template <typename Promise>
  void await_suspend(std::coroutine_handle<Promise> routine) {
    Wait(*routine.promise().run);
  }
  void await_resume() const noexcept {}

 private:
  void Wait(RoutineRun& run);
};

class NextFrame : public Waiter {
  bool IsOver() override { return true; }
};
// After drawing, still in this frame.
class EndOfFrame : public Waiter {
  bool IsOver() override { return true; }
  bool WaitsForEndOfFrame() const override { return true; }
};
// Scaled game time, and never less than one frame.
class Seconds : public Waiter {
 public:
  explicit Seconds(float seconds);

 private:
  bool IsOver() override;
  double end_;
};
// Real time, whatever the time scale is.
class RealSeconds : public Waiter {
 public:
  explicit RealSeconds(float seconds);

 private:
  bool IsOver() override;
  double end_;
};
// Until the condition holds.
class Until : public Waiter {
 public:
  explicit Until(std::function<bool()> condition) : condition_(std::move(condition)) {}

 private:
  bool IsOver() override { return condition_(); }
  std::function<bool()> condition_;
};

// A routine that was started. Copies mean the same one; it may be dropped.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::shared_ptr<RoutineRun> run) : run_(std::move(run)) {}
  bool IsRunning() const;
  // Stopped from inside itself, it runs on to its next wait and is never resumed.
  void Stop() const;

  // Waiting for it: goes on in the same frame in which it ended.
  bool await_ready() const { return !IsRunning(); }
  template <typename Promise>
  void await_suspend(std::coroutine_handle<Promise> routine) const {
    WaitFor(*routine.promise().run);
  }
  void await_resume() const noexcept {}

 private:
  void WaitFor(RoutineRun& waiting) const;
  std::shared_ptr<RoutineRun> run_;
};

// Keeps the memory of the object whose member function the routine is.
class RoutinePin {
 public:
  RoutinePin() = default;
  explicit RoutinePin(const Component& component);
  RoutinePin(RoutinePin&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  ~RoutinePin();

 private:
  Object* object_ = nullptr;
};

// What every routine keeps about itself, whether it has a result or not.
struct RoutinePromise {
  RoutinePromise() = default;
  template <typename First>
  explicit RoutinePromise(First& first) : pin(PinFor(first)) {}

  struct Final {
    RoutinePromise& done;
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<>) noexcept {
      return done.Finish();
    }
    void await_resume() noexcept {}
  };
  // `co_await Other()` runs the other one as a part of this; what it throws arrives here.
  template <typename Promise>
  struct Part {
    std::coroutine_handle<Promise> part;
    bool await_ready() { return false; }
    template <typename Caller>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Caller> caller) {
      return part.promise().Enter(part, *caller.promise().run);
    }
    auto await_resume() {
      if (part.promise().exception) std::rethrow_exception(part.promise().exception);
      return part.promise().TakeResult();
    }
  };

  std::suspend_always initial_suspend() noexcept { return {}; }
  Final final_suspend() noexcept { return {*this}; }
  void unhandled_exception() { exception = std::current_exception(); }

  RoutineRun* run = nullptr;
  std::coroutine_handle<> caller;
  std::exception_ptr exception;
  RoutinePin pin;

 private:
  template <typename First>
  static RoutinePin PinFor(First& first) {
    if constexpr (std::is_base_of_v<Component, First>) return RoutinePin(first);
    return {};
  }
  std::coroutine_handle<> Enter(std::coroutine_handle<> self, RoutineRun& into);
  std::coroutine_handle<> Finish() noexcept;
};

class [[nodiscard]] Routine {
 public:
  struct promise_type : RoutinePromise {
    promise_type() = default;
    template <typename First, typename... Rest>
    explicit promise_type(First& first, Rest&...) : RoutinePromise(first) {}

    Routine get_return_object() {
      return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
    }
    void return_void() {}
    void TakeResult() {}
  };

  Routine(Routine&& other) noexcept : routine_(std::exchange(other.routine_, nullptr)) {}
  ~Routine() {
    if (routine_) routine_.destroy();
  }
  auto operator co_await() && { return RoutinePromise::Part<promise_type>{routine_}; }

 private:
  friend struct RoutineRun;
  explicit Routine(std::coroutine_handle<promise_type> routine) : routine_(routine) {}

  std::coroutine_handle<promise_type> routine_;
};

// A routine with a result. It is not started but awaited:
//
//   RoutineOf<bool> Confirm(std::string question) { ... co_return true; }
//   if (co_await Confirm("Sell it?")) ...
template <typename T>
class [[nodiscard]] RoutineOf {
 public:
  struct promise_type : RoutinePromise {
    promise_type() = default;
    template <typename First, typename... Rest>
    explicit promise_type(First& first, Rest&...) : RoutinePromise(first) {}

    RoutineOf get_return_object() {
      return RoutineOf(std::coroutine_handle<promise_type>::from_promise(*this));
    }
    void return_value(T value) { result.emplace(std::move(value)); }
    T TakeResult() { return std::move(*result); }

    std::optional<T> result;
  };

  RoutineOf(RoutineOf&& other) noexcept : routine_(std::exchange(other.routine_, nullptr)) {}
  ~RoutineOf() {
    if (routine_) routine_.destroy();
  }
  auto operator co_await() && { return RoutinePromise::Part<promise_type>{routine_}; }

 private:
  explicit RoutineOf(std::coroutine_handle<promise_type> routine) : routine_(routine) {}

  std::coroutine_handle<promise_type> routine_;
};

// ---- What a routine may be given

template <typename T>
constexpr bool isBorrowed = std::is_reference_v<T> || std::is_same_v<T, std::string_view>;
template <typename T, size_t kSize>
constexpr bool isBorrowed<std::span<T, kSize>> = true;

// Whose member function a routine may be. A component's memory is kept. What cannot be copied is
// taken for an owner that answers for itself; anything else could have been given by value. A
// lambda is empty where it captures nothing.
template <typename T>
constexpr bool isRoutineOwner =
    std::is_base_of_v<Component, T> || std::is_empty_v<T> || !std::is_copy_constructible_v<T>;

template <typename Kind, typename... Arguments>
struct CheckedRoutine {
  using promise_type = typename Kind::promise_type;
};
template <typename Kind, typename First, typename... Rest>
struct CheckedRoutine<Kind, First, Rest...> : CheckedRoutine<Kind> {
  static constexpr bool kIsMember = std::is_lvalue_reference_v<First>;
  static_assert(kIsMember || !isBorrowed<First>, "A routine outlives its call: give it values.");
  static_assert(!(isBorrowed<Rest> || ...), "A routine outlives its call: give it values.");

  static void CheckOwner() {
    static_assert(!kIsMember || isRoutineOwner<std::remove_reference_t<First>>,
                  "A routine outlives its call: give it values, and a lambda no captures.");
  }
  // A lambda's type is whole only once its body has been read, which this function waits for.
  template <void (*)()>
  struct Later {};
  using Checked = Later<&CheckOwner>;
};
template <typename... Arguments>
struct std::coroutine_traits<Routine, Arguments...> : CheckedRoutine<Routine, Arguments...> {};
template <typename T, typename... Arguments>
struct std::coroutine_traits<RoutineOf<T>, Arguments...>
    : CheckedRoutine<RoutineOf<T>, Arguments...> {};

// ---- Starting

// On the persistent host.
RoutineHandle StartRoutine(Routine routine, std::string_view name = {});
void StopRoutine(std::string_view name);
void StopAllPersistentRoutines();

// A routine that its owner resumes by hand, whatever the frames do.
class SteppedRoutine {
 public:
  explicit SteppedRoutine(Routine routine);
  ~SteppedRoutine();
  // Runs to the next wait, or does nothing while the present one is not over. False when it ended.
  bool Step();

 private:
  std::shared_ptr<RoutineRun> run_;
};

// Calls that come later, on the persistent host and in game time.
RoutineHandle CallAfter(float seconds, std::function<void()> call);
RoutineHandle CallEvery(float seconds, std::function<void()> call);
