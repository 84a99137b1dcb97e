// One whole texture, such as artwork, a background or a downloaded banner.
#pragma once

#include <memory>

#include "engine/graphics/Texture.h"
#include "engine/packages/AssetField.h"
#include "engine/widgets/Widget.h"

class Picture : public Widget {
 public:
  const std::shared_ptr<Texture>& GetTexture() const { return texture_; }
  // Without a texture nothing is drawn.
  void SetTexture(std::shared_ptr<Texture> texture);
  // The texture's own size.
  void MakePixelPerfect();
  // Which part of the texture is shown, from 0 to 1 from its lower left corner.
  const Rect& Part() const { return part_; }
  void SetPart(const Rect& part);

 protected:
  void Draw(Quads& quads) override;
  Texture* ShownTexture() const override { return texture_.get(); }

 private:
  std::shared_ptr<Texture> texture_;
  Rect part_{{0.5f, 0.5f}, {1, 1}};
  bool flipX_ = false;

  FIELDS(Picture, Widget, texture_, part_, flipX_)
};
