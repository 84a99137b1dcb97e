// Lets something float a little as the player tilts the device. How it is held when this is shown
// counts as level.
#pragma once

#include "core/components/SetUp.h"
#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

class MobileScreenOrientation : public Component {
 public:
  enum class MotionAxial { All = 1, None, x, y, z };
  enum class MotionMode { Postion = 1, Rotation, All };
  static constexpr std::string_view kMotionModeNames[] = {"", "position", "rotation", "all"};
  friend constexpr auto& NamesOf(MotionMode) { return kMotionModeNames; }

  void enabled() override;
  void afterFrame() override;

  // One or two axes, or All twice.
  MotionAxial motionAxial1 = MotionAxial::y, motionAxial2 = MotionAxial::None;
  MotionMode motionMode = MotionMode::Rotation;
  SetUp setUp;
  Ref<Object> target;
  // Moves half as far the other way; turns with nothing.
  Ref<Object> targetRev;
  // -1 turns an axis round.
  Vec3 ReversePosition{1, 1, 1};

 private:
  bool Follows(MotionAxial axis) const;
  // Where the turn is to end, in degrees, for a change of the earth's pull.
  Vec3 GoalFor(Vec3 change) const;

  Vec3 level_;
  Vec3 turn_;

  FIELDS(MobileScreenOrientation, Component, motionAxial1, motionAxial2, motionMode, setUp, target,
         targetRev, ReversePosition)
};
