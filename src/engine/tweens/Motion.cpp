#include "engine/tweens/Motion.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/Singleton.h"
#include "engine/loop/Time.h"
#include "engine/values/Signal.h"

struct Motion::State {
  struct Part {
    float at;
    std::shared_ptr<State> motion;
  };

  Signal<float> apply;
  std::vector<Part> parts;
  Signal<> onUpdate, onEnd;
  Ref<Instance> target;
  Ease ease = Ease::Linear;
  float delay = 0, seconds = 0, speed = 1;
  float lastStart = 0;  // of a sequence: where its latest part begins
  float elapsed = 0;
  bool isTied = false, hasStarted = false, isOver = false;

  float Length() const { return delay + seconds; }
  void GoTo(float time);
  // A callback may hold the handle of its own motion.
  void Release() {
    apply.Clear();
    onUpdate.Clear();
    onEnd.Clear();
    parts.clear();
  }
};

struct Motion::Running {
  std::vector<std::shared_ptr<State>> motions;
  ~Running() { Clear(); }
  void Clear() {
    for (const auto& motion : std::exchange(motions, {})) {
      motion->isOver = true;
      motion->Release();
    }
  }
};

void Motion::State::GoTo(float time) {
  if (isOver) return;
  if (isTied && !target) {
    isOver = true;
    return;
  }
  elapsed = time;
  if (elapsed < delay) return;
  const float inside = elapsed - delay;
  const float factor = seconds > 0 ? std::min(inside / seconds, 1.0f) : 1;
  const auto where = [] { return "motion"; };
  // One that fails would fail in every frame.
  if (!apply.Tell(where, Apply(ease, factor))) isOver = true;
  // By index: a part's callback may still add to the sequence.
  const float sequenceTime = parts.empty() ? 0 : Apply(ease, factor) * seconds;
  for (size_t i = 0; i < parts.size() && !isOver; ++i) {
    const Part part = parts[i];
    const float partTime = factor < 1 ? sequenceTime - part.at : part.motion->Length();
    if (partTime >= 0) part.motion->GoTo(partTime);
  }
  if (isOver) return;
  if (!onUpdate.Tell(where)) isOver = true;
  if (factor < 1 || isOver) return;
  isOver = true;
  onEnd.Tell(where);
}

Motion::Motion(std::shared_ptr<State> state) : state_(std::move(state)) {
  Singleton<Running>().motions.push_back(state_);
}

Motion Motion::Over(float seconds, std::function<void(float)> apply) {
  auto state = std::make_shared<State>();
  state->seconds = std::max(seconds, 0.0f);
  state->apply = std::move(apply);
  return Motion(std::move(state));
}

Motion Motion::Sequence() { return Motion(std::make_shared<State>()); }

Motion& Motion::Append(Motion next) { return Insert(std::move(next), state_->seconds); }
Motion& Motion::Join(Motion beside) { return Insert(std::move(beside), state_->lastStart); }
Motion& Motion::AppendDelay(float seconds) { return Append(Over(seconds, nullptr)); }
Motion& Motion::AppendCall(std::function<void()> call) {
  return Append(Over(0, nullptr).OnEnd(std::move(call)));
}

Motion& Motion::Insert(Motion part, float at) {
  std::erase(Singleton<Running>().motions, part.state_);
  state_->parts.push_back({at, part.state_});
  state_->lastStart = at;
  state_->seconds = std::max(state_->seconds, at + part.state_->Length());
  return *this;
}

Motion& Motion::SetDelay(float seconds) {
  state_->delay = seconds;
  return *this;
}
Motion& Motion::SetEase(Ease ease) {
  state_->ease = ease;
  return *this;
}
Motion& Motion::SetSpeed(float speed) {
  if (state_) state_->speed = speed;
  return *this;
}
Motion& Motion::OnUpdate(std::function<void()> call) {
  state_->onUpdate = std::move(call);
  return *this;
}
Motion& Motion::OnEnd(std::function<void()> call) {
  state_->onEnd = std::move(call);
  return *this;
}
Motion& Motion::TieTo(Ref<Instance> target) {
  state_->target = target;
  state_->isTied = true;
  return *this;
}

bool Motion::IsActive() const { return state_ && !state_->isOver; }
void Motion::Cancel() {
  if (state_) state_->isOver = true;
}
void Motion::Complete() {
  // A callback may let go of this handle.
  if (const auto state = state_; IsActive()) state->GoTo(state->Length());
}

void Motion::StepAll(float seconds) {
  // What a callback starts waits for the next frame.
  const auto running = Singleton<Running>().motions;
  for (const auto& motion : running) {
    if (motion->isOver) continue;
    const float passed = std::exchange(motion->hasStarted, true) ? seconds * motion->speed : 0;
    motion->GoTo(motion->elapsed + passed);
  }
  std::erase_if(Singleton<Running>().motions, [](const auto& motion) {
    if (motion->isOver) motion->Release();
    return motion->isOver;
  });
}

bool Motion::IsAnyRunning() { return !Singleton<Running>().motions.empty(); }

void Motion::CancelAll() { Singleton<Running>().Clear(); }

static const InPhase motions(FramePhase::Tweens, [] { Motion::StepAll(Time::Delta()); });
