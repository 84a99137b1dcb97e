// Remembers what the screen shows, so that the same is not drawn twice: the calls, and which
// vertices and pictures they were drawn with.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/graphics/Scenery.h"

class ShownPicture {
 public:
  // Takes them as what is shown from now on. False when that is what was shown already.
  bool Take(const std::vector<Scenery>& sceneries);

 private:
  std::vector<Scenery> sceneries_;
  // Of each scenery in turn: its target, and the mesh, texture and mask of each call.
  std::vector<uint64_t> contents_, nextContents_;
};
