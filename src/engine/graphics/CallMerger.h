// Makes few draw calls out of many small ones: twenty blows that land at once are the same three
// pictures twenty times. Of the loose calls that follow each other, those that look alike become
// one, which stands where the first of them stood.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/graphics/DrawCall.h"
#include "engine/graphics/Mesh.h"

class CallMerger {
 public:
  // The calls that were merged so far are no longer drawn.
  void BeginFrame() { used_ = 0; }
  // For a flat view only, since depth is lost.
  void Merge(std::vector<DrawCall>& calls);

 private:
  // All of `run` that look like its first. Those that it takes are left with nothing to draw.
  DrawCall Gather(std::span<DrawCall> run);

  std::vector<std::unique_ptr<Mesh>> meshes_;
  size_t used_ = 0;
};
