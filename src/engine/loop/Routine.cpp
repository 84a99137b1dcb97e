/*
 * Drives coroutines across frames. Start lists a run and resumes it at once, up to the point where
 * the coroutine registers a Waiter, becomes a follower of another run or finishes. ContinueAll
 * then asks the waiters and resumes the runs whose wait is over, and End destroys the coroutine
 * before it resumes the followers. While a routine's code or condition runs, isInside is set and
 * Stop only marks the run, so that its memory is not freed under it.
 */
#include "engine/loop/Routine.h"

#include "engine/loop/FrameLoop.h"
#include "engine/loop/RoutineRun.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"

namespace {

std::vector<std::shared_ptr<RoutineRun>>& Running() {
  static auto* running = new std::vector<std::shared_ptr<RoutineRun>>;
  return *running;
}

}  // namespace

// ---- Inside a routine

void Waiter::Wait(RoutineRun& run) {
  run.waiter = this;
  run.waitingSince = Time::FrameCount();
}

Seconds::Seconds(float seconds) : end_(Time::Now() + seconds) {}
bool Seconds::IsOver() { return Time::Now() >= end_; }
RealSeconds::RealSeconds(float seconds) : end_(Time::UnscaledNow() + seconds) {}
bool RealSeconds::IsOver() { return Time::UnscaledNow() >= end_; }

std::coroutine_handle<> RoutinePromise::Enter(std::coroutine_handle<> self, RoutineRun& into) {
  run = &into;
  // Builds a chain of awaited routines: when A awaits B and B awaits C, top moves from A to B to
  // C, and Finish leads it back through each caller.
  caller = std::exchange(into.top, self);
  return self;
}

std::coroutine_handle<> RoutinePromise::Finish() noexcept {
  run->top = caller;
  if (caller) return caller;
  // Without a caller this is the outermost routine. The no-op handle gives control back to Resume,
  // which then calls End.
  run->hasEnded = true;
  return std::noop_coroutine();
}

RoutinePin::RoutinePin(const Component& component) : object_(&component.GetObject()) {
  ++object_->pins_;
}

RoutinePin::~RoutinePin() {
  if (object_) --object_->pins_;
}

// ---- A started routine

RoutineRun::RoutineRun(Routine started, const Component* host, std::string_view name)
    : routine(std::move(started)), top(routine.routine_), host(host), name(name) {
  routine.routine_.promise().run = this;
}

void RoutineRun::Resume() {
  auto self = shared_from_this();
  waiter = nullptr;
  isInside = true;
  top.resume();
  isInside = false;
  if (hasEnded || isStopped) End();
}

bool RoutineRun::IsWaitOver() {
  auto self = shared_from_this();
  bool isOver = false;
  isInside = true;
  bool answered = FrameLoop::Guard([&] { isOver = waiter->IsOver(); },
                                   [this] { return "routine " + name + " (condition)"; });
  isInside = false;
  if (!answered || isStopped) Stop();
  return isOver && !isStopped;
}

void RoutineRun::Continue(bool atEndOfFrame) {
  if (!waiter || isInside || waiter->WaitsForEndOfFrame() != atEndOfFrame) return;
  // A wait begun in this frame is first asked in the next, so even Seconds(0) takes a frame. The
  // end-of-frame walk skips this test, which lets EndOfFrame be over in the frame it began.
  if (!atEndOfFrame && waitingSince == Time::FrameCount()) return;
  if (IsWaitOver()) Resume();
}

void RoutineRun::Stop() {
  isStopped = true;
  if (!isInside) End();
}

void RoutineRun::End() {
  if (!routine.routine_) return;
  auto self = shared_from_this();
  hasEnded = true;
  waiter = nullptr;
  // The promise that holds the exception dies with the coroutine, so it is copied out first.
  std::exception_ptr thrown = routine.routine_.promise().exception;
  if (thrown && !isStopped) {
    FrameLoop::Guard([&] { std::rethrow_exception(thrown); }, [this] { return "routine " + name; });
  }
  // Its locals let go of what they hold here, and may stop or start others.
  {
    // The move leaves routine_ null before the destructors run, so an End reached again from them
    // returns at its first line.
    Routine gone = std::move(routine);
  }
  // Followers have no waiter and the frame walk passes over them; this loop is what resumes them,
  // still in the same frame.
  for (const auto& follower : std::exchange(followers, {})) {
    if (auto run = follower.lock(); run && !run->hasEnded && !run->isInside) run->Resume();
  }
}

RoutineHandle RoutineRun::Start(Routine routine, const Component* host, std::string_view name) {
  auto run = std::make_shared<RoutineRun>(std::move(routine), host, name);
  Running().push_back(run);
  run->Resume();
  return RoutineHandle(run);
}

void RoutineRun::ContinueAll(bool atEndOfFrame) {
  auto& running = Running();
  // Routines started during the walk grow the list and may move its storage, hence the index and
  // the copied pointer. The count is taken beforehand, so new runs wait for the next walk.
  size_t count = running.size();
  for (size_t i = 0; i < count; ++i) {
    std::shared_ptr<RoutineRun> run = running[i];
    run->Continue(atEndOfFrame);
  }
  std::erase_if(running, [](const auto& run) { return run->hasEnded; });
}

void RoutineRun::StopAll(const Component* host, std::string_view name) {
  auto running = Running();
  for (const auto& run : running) {
    if (run->host == host && !run->hasEnded && (name.empty() || run->name == name)) run->Stop();
  }
}

void RoutineRun::StopEverything() {
  auto running = Running();
  for (const auto& run : running) run->Stop();
  std::erase_if(Running(), [](const auto& run) { return run->hasEnded; });
}

// ---- What others use

bool RoutineHandle::IsRunning() const { return run_ && !run_->hasEnded && !run_->isStopped; }

void RoutineHandle::Stop() const {
  if (IsRunning()) run_->Stop();
}

void RoutineHandle::WaitFor(RoutineRun& waiting) const {
  run_->followers.push_back(waiting.weak_from_this());
}

RoutineHandle StartRoutine(Routine routine, std::string_view name) {
  return RoutineRun::Start(std::move(routine), nullptr, name);
}

void StopRoutine(std::string_view name) { RoutineRun::StopAll(nullptr, name); }
void StopAllPersistentRoutines() { RoutineRun::StopAll(nullptr); }

RoutineHandle Component::StartRoutine(Routine routine, std::string_view name) {
  if (!object_->IsActive()) {
    LogCaught(object_->Path() + " is hidden and cannot start the routine " + std::string(name));
    return {};
  }
  hasRoutines_ = true;
  return RoutineRun::Start(std::move(routine), this, name);
}

void Component::StopRoutine(std::string_view name) { RoutineRun::StopAll(this, name); }

void Component::StopAllRoutines() {
  hasRoutines_ = false;
  RoutineRun::StopAll(this);
}

SteppedRoutine::SteppedRoutine(Routine routine)
    : run_(std::make_shared<RoutineRun>(std::move(routine), nullptr, "")) {}

SteppedRoutine::~SteppedRoutine() {
  if (!run_->hasEnded) run_->Stop();
}

bool SteppedRoutine::Step() {
  if (run_->hasEnded) return false;
  const std::shared_ptr<RoutineRun> run = run_;
  // Before the first step there is no waiter and the run simply starts. No frame count is
  // compared, so NextFrame is over at the next Step.
  if (!run->waiter || run->IsWaitOver()) run->Resume();
  return !run->hasEnded;
}

namespace {
Routine After(float seconds, std::function<void()> call) {
  co_await Seconds(seconds);
  call();
}
Routine Every(float seconds, std::function<void()> call) {
  // Each wait counts from the frame of the last call, so lateness adds up: with one second and
  // frames 0.3 apart, calls come at 1.2 and 2.4, not at 1.2 and 2.1.
  while (true) {
    co_await Seconds(seconds);
    call();
  }
}
}  // namespace

RoutineHandle CallAfter(float seconds, std::function<void()> call) {
  return StartRoutine(After(seconds, std::move(call)), "CallAfter");
}

RoutineHandle CallEvery(float seconds, std::function<void()> call) {
  return StartRoutine(Every(seconds, std::move(call)), "CallEvery");
}
