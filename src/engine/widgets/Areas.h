// How much room objects take, for whatever arranges, scrolls or holds them to each other.
#pragma once

#include <optional>

#include "engine/values/Vector.h"

class Object;

// In its own space: what its widget covers or its clipping panel lets through, else its size.
Rect AreaOf(const Object& object);

// The upright rectangle around such an area in another object's space.
Rect AreaIn(const Object& space, const Object& object, const Rect& area);

// Around an object and all that is active below it, in another object's space. Nothing when none of
// them has a size. What a clipping panel hides does not count.
std::optional<Rect> ContentArea(const Object& space, const Object& object);
// The same of all that is below an object, in its own space.
std::optional<Rect> ContentBelow(const Object& object);

Rect Union(const Rect& a, const Rect& b);
// What both cover; without a size where they do not meet.
Rect Overlap(const Rect& a, const Rect& b);
