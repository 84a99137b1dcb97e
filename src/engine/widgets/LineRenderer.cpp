/*
 * Stretches or repeats one atlas sprite along the way from one point to the other. A change of
 * either point asks for a redraw, and Draw then lays the pieces out in the object's own space;
 * nothing is drawn without a sprite or a length.
 */
#include "engine/widgets/LineRenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Texture.h"

REGISTER_COMPONENT(LineRenderer);

void LineRenderer::SetPoints(Vec2 from, Vec2 to) {
  if (from == from_ && to == to_) return;
  from_ = from;
  to_ = to;
  Redraw();
}

void LineRenderer::Draw(Quads& quads) {
  const AtlasSprite* sprite = GetAtlas() ? GetAtlas()->Find(SpriteName()) : nullptr;
  const Vec2 way = to_ - from_;
  const float length = way.Length();
  if (!sprite || length <= 0) return;

  const std::shared_ptr<Texture>& texture = GetAtlas()->texture;
  quads.Use(texture);
  const auto uv = [&](int x, int y) {
    return Vec2{static_cast<float>(sprite->area[0] + x * sprite->Width()) / texture->Size().x,
                static_cast<float>(sprite->area[1] + y * sprite->Height()) / texture->Size().y};
  };
  // The step gives way so that whole pieces fill the line: a length of 200 with a step of 52 gives
  // round(3.85) = 4 pieces, 50 apart. A short line still gets one.
  const float count = step_ > 0 ? std::max(std::round(length / step_), 1.f) : 1;
  const Vec2 along = way * ((step_ > 0 ? piece_.x : length) / 2 / length);
  const Vec2 across = Vec2{-way.y, way.x} * (piece_.y / 2 / length);
  const uint32_t color = Color().Packed();
  // Starting at a half centres each piece in its share: with 4 pieces at 1/8, 3/8, 5/8 and 7/8 of
  // the way.
  for (float place = 0.5f; place < count; ++place) {
    const Vec2 middle = from_ + way * (place / count);
    const Vertex corners[] = {{middle - along - across, uv(0, 1), color},
                              {middle - along + across, uv(0, 0), color},
                              {middle + along + across, uv(1, 0), color},
                              {middle + along - across, uv(1, 1), color}};
    quads.AddShape(corners, std::size(corners));
  }
}
