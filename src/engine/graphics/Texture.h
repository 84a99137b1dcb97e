// A picture that can be drawn. Whoever shows it holds a shared pointer; with the last one the
// graphics card's memory is freed too. It can be made without a window and on any thread: the
// pixels wait in memory until the first drawing.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/graphics/Pixels.h"
#include "engine/packages/Asset.h"
#include "engine/values/Vector.h"

class Texture {
 public:
  enum class Kind { Picture, Glyphs };

  // PNG, JPEG or SVG. Damaged bytes give none and are logged with `name`.
  static std::shared_ptr<Texture> FromFile(std::string_view file, std::string_view name);
  static std::shared_ptr<Texture> FromPixels(Pixels pixels);
  static constexpr AssetKind kAssetKind = AssetKind::Picture;
  static std::shared_ptr<Texture> FromAsset(AssetBytes bytes);
  // One white pixel: flat colours.
  static const std::shared_ptr<Texture>& White();
  // A square page that fills up with coverage values, one byte each.
  explicit Texture(int glyphPageSide);
  virtual ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int Width() const { return width_; }
  int Height() const { return height_; }
  Vec2 Size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
  // What the picture holds, also after it went to the graphics card. None for glyph pages.
  virtual std::optional<Pixels> Read();
  // Glyph pages only: `coverage` holds width x height bytes.
  void Write(int x, int y, int width, int height, const uint8_t* coverage);

  // For the canvas: makes it the picture that the next drawing uses.
  virtual void Bind();

 protected:
  // One whose pixels come later.
  Texture(int width, int height);
  // The graphics card's name for it; 0 until it has been bound.
  unsigned Handle() const { return name_; }

 private:
  explicit Texture(Pixels pixels);
  void Upload();
  void UploadRows();

  int width_, height_;
  Kind kind_;
  unsigned name_ = 0;
  Pixels waiting_;
  std::vector<uint8_t> coverage_;
  int changedTop_ = 0, changedBottom_ = 0;
};
