// Its first material on a flat rectangle of the object's size: a picture that stands among figures
// and particles instead of in a panel.
#pragma once

#include "engine/graphics/Mesh.h"
#include "engine/models/MeshRenderer.h"

class QuadRenderer : public MeshRenderer {
 public:
  void AddDrawCalls(std::vector<DrawCall>& calls) override;

 private:
  Mesh quad_;
  Vec2 size_;

  FIELDS(QuadRenderer, MeshRenderer)
};
