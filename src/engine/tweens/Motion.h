// A change that runs by itself in game time: one value over a while, or a sequence of such changes.
// It starts with the next frame's tweens. Letting go of the handle does not end it.
#pragma once

#include <functional>
#include <memory>

#include "engine/objects/Ref.h"
#include "engine/tweens/Ease.h"

class Motion {
 public:
  Motion() = default;
  // Hands over the eased way from 0 to 1.
  static Motion Over(float seconds, std::function<void(float factor)> apply);
  template <typename T>
  static Motion Between(T from, T to, float seconds, std::function<void(T)> apply) {
    return Over(seconds, [=](float factor) { apply(from + (to - from) * factor); });
  }

  static Motion Sequence();
  Motion& Append(Motion next);  // after everything so far
  Motion& Join(Motion beside);  // together with the one appended last
  Motion& AppendDelay(float seconds);
  Motion& AppendCall(std::function<void()> call);

  Motion& SetDelay(float seconds);  // nothing is applied meanwhile
  Motion& SetEase(Ease ease);
  Motion& SetSpeed(float speed);  // 0 holds it
  Motion& OnUpdate(std::function<void()> call);
  Motion& OnEnd(std::function<void()> call);
  // Ends without a word once that is destroyed.
  Motion& TieTo(Ref<Instance> target);

  bool IsActive() const;
  void Cancel();    // stays where it is, without the end callback
  void Complete();  // jumps to its end

  // Moves all that run on.
  static void StepAll(float seconds);
  static void CancelAll();
  static bool IsAnyRunning();

 private:
  struct State;
  struct Running;
  std::shared_ptr<State> state_;

  explicit Motion(std::shared_ptr<State> state);
  Motion& Insert(Motion part, float at);
};
