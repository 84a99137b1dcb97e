// What everything above an object does to what is drawn on it: panels and the widgets that hold
// others fade it, and panels clip it.
#pragma once

#include <array>

#include "engine/values/Vector.h"

class Object;
class Panel;

struct Surroundings {
  float alpha = 1;
  bool clipped = false;
  // In the world, upright. What lies in the clip and not in its core fades towards the edge.
  Rect clip, core;

  // A panel on the object itself counts, a widget on it does not.
  static Surroundings Of(const Object& object);
  bool Shows(Vec3 world) const { return !clipped || clip.Contains(world.XY()); }
};

// The panel that draws the object's widgets: on itself or the nearest above; null for none.
Panel* FindPanel(const Object& object);

// The corners of an area in an object's space, in the world: from the lower left clockwise.
std::array<Vec3, 4> CornersOf(const Rect& area, const Affine& world);
// The upright rectangle around such corners.
Rect AreaAround(const std::array<Vec3, 4>& corners);
