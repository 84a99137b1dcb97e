/*
 * Turns a plain number into the strength of a dissolve shader, and lets timeline clips move that
 * number. The track reads the clips and hands them to its mixer, which blends the running ones
 * into the controller's `animationValue`; the controller maps that value to the shader in
 * `afterFrame`.
 */
#include "ui/display/character/SpineDissolve.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "engine/Log.h"
#include "engine/figures/Figure.h"

REGISTER_COMPONENT(SpineDissolveController);

namespace {
const TrackKind kind = TrackKind::Of<SpineDissolveTrack>("dissolve");

// What the weights leave is filled by the value as it stands.
class SpineDissolveMixerBehaviour : public TrackMixer {
 public:
  // The clips still belong to the track, so the track must outlive the mixer.
  explicit SpineDissolveMixerBehaviour(const std::vector<SpineDissolveBehaviour>& clips)
      : clips_(clips) {}

  void Mix(Object& bound, std::span<const TrackInput> inputs) override {
    auto* controller = bound.Get<SpineDissolveController>();
    if (!controller) return;
    float sum = 0, weights = 0;
    for (const TrackInput& input : inputs) {
      const SpineDissolveBehaviour& clip = clips_[input.clip];
      // The clamp keeps a curve that overshoots within the clip's start and end values.
      const float way = std::clamp(clip.EvaluateCurrentCurve(input.time / input.length), 0.f, 1.f);
      sum += input.weight * std::lerp(clip.startValue, clip.endValue, way);
      weights += input.weight;
    }
    // With one clip at 30 and weight 0.25 over a value of -50, this gives 7.5 - 37.5 = -30. At
    // full weight the old value drops out, and without inputs it stays.
    controller->animationValue = sum + controller->animationValue * (1 - weights);
  }

 private:
  const std::vector<SpineDissolveBehaviour>& clips_;
};

// The tolerance is relative, about a millionth near 1. Against 0 it shrinks to the tiny floor,
// without which even 0 and 0 would differ, as the comparison is strict.
bool IsAbout(float a, float b) {
  return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)),
                                    8 * std::numeric_limits<float>::denorm_min());
}
}  // namespace

void SpineDissolveController::afterFrame() {
  // -50 gives 0, -10 gives 0.5 and 30 gives 1; values beyond either end are held there.
  const float amount = std::clamp((animationValue - kWhole) / (kGone - kWhole), 0.f, 1.f);
  if (Figure* figure = GetComponent<Figure>()) figure->shader = Shader("dissolve", color, amount);
}

float SpineDissolveBehaviour::EvaluateCurrentCurve(float time) const {
  constexpr float kRightAngle = std::numbers::pi_v<float> / 2;
  // Starts with a slope of pi / 2, as a quarter of a sine wave does, and ends flat.
  static const AnimationCurve deceleration({{0, 0, -kRightAngle, kRightAngle}, {1, 1, 0, 0}});
  static const AnimationCurve harmonic({{0, 0, 0, 0}, {1, 1, 0, 0}});
  switch (tweenType) {
    case TweenType::Deceleration:
      return deceleration.At(time);
    case TweenType::Harmonic:
      return harmonic.At(time);
    case TweenType::Custom:
      // A curve with other ends counts as 0, so the clip rests at its start value and logs an
      // error at each evaluation.
      if (IsCustomCurveNormalised()) return customCurve.At(time);
      LogError("Custom Curve is not normalised.  Curve must start at 0,0 and end at 1,1.");
      return 0;
    default:
      return std::clamp(time, 0.f, 1.f);
  }
}

bool SpineDissolveBehaviour::IsCustomCurveNormalised() const {
  const auto& keys = customCurve.Keys();
  return !keys.empty() && IsAbout(keys.front().time, 0) && IsAbout(keys.front().value, 0) &&
         IsAbout(keys.back().time, 1) && IsAbout(keys.back().value, 1);
}

std::vector<std::string_view> SpineDissolveTrack::ClipMembers() const {
  return {"startValue", "endValue", "tweenType", "customCurve"};
}

void SpineDissolveTrack::ReadClip(const Json& clip, ClipProblems& problems) {
  std::string reason;
  // The entry is added even when reading fails, which keeps the list in step with the clip numbers
  // that the mixer looks up.
  if (!ReadJson(clip, clips_.emplace_back(), &reason)) problems.push_back({clip.Line(), reason});
}

std::unique_ptr<TrackMixer> SpineDissolveTrack::CreateMixer() const {
  return std::make_unique<SpineDissolveMixerBehaviour>(clips_);
}
