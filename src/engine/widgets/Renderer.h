// What draws itself between the panels: figures and particles. It stands above the panels of its
// sorting order; among renderers of one order the one with the greater z stands behind.
#pragma once

#include <vector>

#include "engine/graphics/DrawCall.h"
#include "engine/objects/Object.h"

class Renderer : public Component {
 public:
  Renderer();
  ~Renderer() override;

  int SortingOrder() const { return sortingOrder_; }
  virtual void SetSortingOrder(int order) { sortingOrder_ = order; }

  // Adds its draw calls for this frame. What it leaves out is filled in: `place` is its object's,
  // the panel above fades and clips it. Meshes and textures must live until the next call.
  virtual void AddDrawCalls(std::vector<DrawCall>& calls) = 0;

 private:
  friend class Painter;

  void JoinLists() final;
  void LeaveLists() final;

  int sortingOrder_ = 0;
  uint32_t serial_;

  FIELDS(Renderer, Component, sortingOrder_)
};
