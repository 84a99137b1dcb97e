/*
 * Turns the change of tilt since enabling into a goal in degrees, eases a stored turn towards it,
 * and lets the target follow that turn in place, rotation or both. Without a tilt reading, level
 * and current value are equal and the goal stays zero.
 */
#include "ui/framework/widgets/MobileScreenOrientation.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(MobileScreenOrientation);

namespace {

// The share of the way to its goal that it turns in each frame.
constexpr float kEase = 0.2f;

Vec3 Tilt() { return Input::Main().tilt.value_or(Vec3()); }

void MoveTowards(const Ref<Object>& object, Vec3 place, float share) {
  if (object) object->SetPosition(object->Position() + (place - object->Position()) * share);
}

}  // namespace

void MobileScreenOrientation::enabled() { level_ = Tilt(); }

bool MobileScreenOrientation::Follows(MotionAxial axis) const {
  using Axial = MotionAxial;
  // All works only in both members. A single axis belongs in the first, with None in the second;
  // the same axis twice follows nothing.
  if (motionAxial1 == Axial::All) return motionAxial2 == Axial::All;
  if (motionAxial1 == Axial::None || motionAxial2 == Axial::All) return false;
  return motionAxial1 != motionAxial2 && (motionAxial1 == axis || motionAxial2 == axis);
}

Vec3 MobileScreenOrientation::GoalFor(Vec3 change) const {
  // With all axes together it turns the other way about the third.
  const float z = motionAxial1 == MotionAxial::All ? change.z : -change.z;
  // The axes cross over: a change of 0.5 along x with a maxturnSpeed of 20 gives -10 about y.
  return {change.y * setUp.maxTilt * ReversePosition.x,
          -change.x * setUp.maxturnSpeed * ReversePosition.y,
          z * setUp.maxTilt * ReversePosition.z};
}

void MobileScreenOrientation::afterFrame() {
  const bool isStill = motionAxial1 == MotionAxial::None && motionAxial2 == MotionAxial::None;
  if (!target || isStill) return;
  const Vec3 goal = GoalFor(Tilt() - level_);
  // For a goal of 10 the turn goes from 0 to 2 and then to 3.6.
  if (Follows(MotionAxial::x)) turn_.x += (goal.x - turn_.x) * kEase;
  if (Follows(MotionAxial::y)) turn_.y += (goal.y - turn_.y) * kEase;
  if (Follows(MotionAxial::z)) turn_.z += (goal.z - turn_.z) * kEase;

  // A share above 1 after a long frame would overshoot the goal.
  const float share = std::clamp(Time::Delta() * setUp.sensitivity, 0.f, 1.f);
  // This place is absolute, so without a turn the target settles at position zero. A turn of 10
  // about x with a posRate of 2 gives -20 along y.
  const Vec3 place = Vec3{turn_.y, -turn_.x, turn_.z} * setUp.posRate;
  if (motionMode != MotionMode::Rotation) MoveTowards(target, place, share);
  if (motionMode == MotionMode::Postion) {
    MoveTowards(targetRev, place * -0.5f, share);
  } else {
    target->SetRotation(target->Rotation() + (turn_ - target->Rotation()) * share);
  }
}
