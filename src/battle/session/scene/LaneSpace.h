// How the simulation's lane lies on the battlefield. Figures, places and effects are drawn in
// interface units; the lane is measured in scene units, about 42 from wall to wall.
#pragma once

#include "engine/objects/Object.h"

namespace LaneSpace {

// In interface units.
inline constexpr float kSceneUnit = 78;

// In scene units, which count towards the player's side.
constexpr float ConvertXFromPos(int pos) { return static_cast<float>(-pos) / 62.5f; }
// On the battlefield, where the crew stands on the left.
constexpr float XOf(int pos) { return -ConvertXFromPos(pos) * kSceneUnit; }
constexpr Vec3 ConvertToLocalScale(int forward) { return {forward < 0 ? -1.f : 1.f, 1, 1}; }

// A hidden copy under `parent`, seen by the cameras that see the parent. In the lobby it is silent.
Object& CopyInto(const Object& original, Object& parent);

}  // namespace LaneSpace
