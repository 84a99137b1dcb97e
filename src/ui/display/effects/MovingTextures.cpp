/*
 * Both components count time by frames and write the result into a material's offset. One rolls it
 * steadily, the other jumps from cell to cell of a sheet.
 */
#include "ui/display/effects/MovingTextures.h"

#include <cmath>

#include "engine/loop/Time.h"
#include "engine/models/MeshRenderer.h"

REGISTER_COMPONENT(FXRollingUV);
REGISTER_COMPONENT(AnimatedUV);

void FXRollingUV::afterFrame() {
  const Vec2 rolled = uvOffset_ + uvAnimationRate * Time::Delta();
  // Whole rounds look the same, and would only use up the numbers' precision.
  uvOffset_ = {std::fmod(rolled.x, 1.f), std::fmod(rolled.y, 1.f)};
  MeshRenderer* renderer = GetComponent<MeshRenderer>();
  if (!renderer || !renderer->IsEnabled()) return;
  if (materialIndex >= 0 && materialIndex < std::ssize(renderer->materials)) {
    renderer->materials[materialIndex].offset = uvOffset_;
  }
  if (OverwriteOrderLayer) renderer->SetSortingOrder(OrderLayer);
}

void AnimatedUV::frame() {
  life_ += Time::Delta();
  if (life_ <= playSpeed || width <= 0 || height <= 0) return;
  life_ = 0;
  // Multiplied in 64 bits, so that a large sheet can't overflow int.
  if (++count_ >= int64_t{width} * height) {
    if (!isLoop) return GetObject().Destroy();
    count_ = 0;
  }
  if (!renderer || renderer->materials.empty()) return;
  Material& material = renderer->materials.front();
  material.scale = {1 / static_cast<float>(width), 1 / static_cast<float>(height)};
  // Offsets count from the bottom, hence the reversed row. With 4 columns and 2 rows, picture 5 is
  // column 1 of the lower row: offset (0.25, 0).
  material.offset = {static_cast<float>(count_ % width) * material.scale.x,
                     static_cast<float>(height - 1 - count_ / width) * material.scale.y};
}
