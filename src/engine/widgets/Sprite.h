// A named picture from an atlas. One that has margins there keeps them while it is stretched.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/graphics/Atlas.h"
#include "engine/packages/AssetField.h"
#include "engine/widgets/Widget.h"

enum class FillStyle : uint8_t { Rightwards, Upwards, Around };
constexpr std::string_view kFillStyleNames[] = {"rightwards", "upwards", "around"};
constexpr auto& NamesOf(FillStyle) { return kFillStyleNames; }

class Sprite : public Widget {
 public:
  const std::shared_ptr<Atlas>& GetAtlas() const { return atlas_; }
  void SetAtlas(std::shared_ptr<Atlas> atlas);
  const std::string& SpriteName() const { return name_; }
  void SetSpriteName(std::string_view name);
  // Whether the atlas holds that name. What is not valid is not drawn.
  bool IsValid() const { return Find() != nullptr; }
  // The size that the picture has in its atlas; nothing changes when it is not valid.
  Vec2 PixelSize() const;
  void MakePixelPerfect();

  // How much of it is seen, 0 to 1. "around" uncovers it clockwise from the top.
  float FillAmount() const { return fillAmount_; }
  void SetFillAmount(float amount);
  FillStyle Fill() const { return fill_; }
  void SetFill(FillStyle fill);
  // Fills from the other end, or counter-clockwise.
  void SetFillReversed(bool reversed);

  void SetFlip(bool horizontally, bool vertically);
  bool IsFlippedHorizontally() const { return flipX_; }
  bool IsFlippedVertically() const { return flipY_; }

 protected:
  void Draw(Quads& quads) override;
  Texture* ShownTexture() const override { return atlas_ ? atlas_->texture.get() : nullptr; }

 private:
  const AtlasSprite* Find() const;
  // A rectangle between two opposite corners, as far as it is filled.
  void AddPiece(Quads& quads, const Vertex& from, const Vertex& to) const;
  void AddSectors(Quads& quads, const std::vector<Vertex>& piece, Vec2 middle) const;

  std::shared_ptr<Atlas> atlas_;
  std::string name_;
  float fillAmount_ = 1;
  FillStyle fill_ = FillStyle::Rightwards;
  bool fillReversed_ = false;
  bool flipX_ = false, flipY_ = false;

  FIELDS(Sprite, Widget, atlas_, name_, fillAmount_, fill_, fillReversed_, flipX_, flipY_)
};
