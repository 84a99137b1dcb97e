#include "engine/widgets/Picture.h"

#include <utility>

REGISTER_COMPONENT(Picture);

void Picture::SetTexture(std::shared_ptr<Texture> texture) {
  texture_ = std::move(texture);
  Redraw();
}

void Picture::MakePixelPerfect() {
  if (GetTexture()) SetSize(GetTexture()->Size());
}

void Picture::SetPart(const Rect& part) {
  part_ = part;
  Redraw();
}

void Picture::Draw(Quads& quads) {
  Texture* texture = GetTexture().get();
  if (!texture) return;
  quads.Use(texture);
  Vec2 topLeft{part_.Left(), 1 - part_.Top()}, bottomRight{part_.Right(), 1 - part_.Bottom()};
  if (flipX_) std::swap(topLeft.x, bottomRight.x);
  quads.Add(Area(), topLeft, bottomRight, Color().Packed());
}
