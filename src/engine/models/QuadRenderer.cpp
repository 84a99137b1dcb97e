/*
 * Draws the first material on a rectangle centred on the object's origin. The vertices are rebuilt
 * only when the object's size changes. Unlike the base class, it leaves the ambient light out of
 * the tint.
 */
#include "engine/models/QuadRenderer.h"

REGISTER_COMPONENT(QuadRenderer);

void QuadRenderer::AddDrawCalls(std::vector<DrawCall>& calls) {
  if (materials.empty()) return;
  if (size_ != GetObject().Size()) {
    size_ = GetObject().Size();
    const float x = size_.x / 2, y = size_.y / 2;
    quad_.vertices = {{{-x, -y}, {0, 1}}, {{-x, y}, {0, 0}}, {{x, y}, {1, 0}}, {{x, -y}, {1, 1}}};
    quad_.ChangedAll();
  }
  const Material& material = materials.front();
  DrawCall call;
  call.mesh = &quad_;
  call.count = static_cast<uint32_t>(quad_.vertices.size());
  call.texture = (material.texture ? material.texture : Texture::White()).get();
  call.tint = material.color;
  call.textureOffset = material.offset;
  call.textureScale = material.scale;
  calls.push_back(call);
}
