// Lets a figure break up and vanish. Clips move the controller's `animationValue`, or a timeline's
// track of the kind "dissolve" does:
//
//   { "name": "Fade", "kind": "dissolve", "object": "ghost",
//     "clips": [ { "start": 1, "length": 2, "tweenType": "harmonic" } ] }
#pragma once

#include <vector>

#include "engine/clips/Timeline.h"
#include "engine/tweens/AnimationCurve.h"
#include "engine/values/VectorFields.h"

// Sits on the figure.
class SpineDissolveController : public Component {
 public:
  // The values at which the figure is whole, and gone.
  static constexpr float kWhole = -50, kGone = 30;

  void SetAnimationValue(float value) { animationValue = value; }

  // The colour of the edge along which the figure dissolves.
  Color color{0, 0, 0, 1};
  float animationValue = kWhole;

  void enabled() override { afterFrame(); }
  void afterFrame() override;

 private:
  FIELDS(SpineDissolveController, Component, color, animationValue)
  OPERATIONS(SpineDissolveController, SetAnimationValue)
};

// One clip of the track: from one value to another along a curve.
struct SpineDissolveBehaviour {
  enum class TweenType { Linear, Deceleration, Harmonic, Custom };

  float EvaluateCurrentCurve(float time) const;
  // Whether it leads from (0, 0) to (1, 1), as it must.
  bool IsCustomCurveNormalised() const;

  float startValue = SpineDissolveController::kWhole, endValue = SpineDissolveController::kGone;
  TweenType tweenType = TweenType::Linear;
  AnimationCurve customCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}};

  FIELDS(SpineDissolveBehaviour, void, startValue, endValue, tweenType, customCurve)
};

constexpr std::string_view kDissolveCurveNames[] = {"linear", "deceleration", "harmonic", "custom"};
constexpr auto& NamesOf(SpineDissolveBehaviour::TweenType) { return kDissolveCurveNames; }

class SpineDissolveTrack : public TimelineTrack {
 public:
  std::vector<std::string_view> ClipMembers() const override;
  void ReadClip(const Json& clip, ClipProblems& problems) override;
  std::unique_ptr<TrackMixer> CreateMixer() const override;

 private:
  std::vector<SpineDissolveBehaviour> clips_;
};
