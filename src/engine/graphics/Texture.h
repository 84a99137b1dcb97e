// A picture that can be drawn. Whoever shows it holds a shared pointer; with the last one the
// graphics card's memory is freed too. It can be made without a window and of pixels on any thread:
// they wait in memory until the first drawing, and stay there where no file could bring them back.
//
// A file is decoded beside the frames. Its picture has its size at once and is drawn as soon as it
// is ready; what changes from one picture to another keeps the old one until then. When many are in
// use, those that nobody has shown for the longest time are put away, and decoded anew when wanted:
// for those few frames a small copy, which stays, is drawn in their place.
#pragma once

#include <cstddef>
#include <cstdint>
#include <future>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/OnCard.h"
#include "engine/graphics/Pixels.h"
#include "engine/packages/Asset.h"
#include "engine/values/Vector.h"

class OpacityMap;

class Texture {
 public:
  enum class Kind { Picture, Glyphs };

  // PNG, JPEG or SVG. Damaged bytes give none and are logged with `name`.
  static std::shared_ptr<Texture> FromFile(AssetFile file, std::string_view name);
  // Where they come from a file, that can be given too.
  static std::shared_ptr<Texture> FromPixels(Pixels pixels, AssetFile file = {});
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
  // Keeps it from being put away for the next seconds, or brings it back.
  void Want();
  // False while it is being decoded, which Want() begins. Changes between frames only.
  bool IsReady() const { return !isAway_ && !decoding_.valid(); }
  // Whether there is something to draw, be it the small copy.
  bool IsDrawable() const { return IsReady() || !sketch_.rgba.empty(); }
  // Waits for all that are being decoded.
  static void FinishAll();
  // Of all pictures that there are, as the graphics card keeps them.
  static size_t BytesInUse();

  // Another one whenever what is drawn of it changes; no two textures share one.
  uint64_t Version() const { return version_; }
  // Where it is empty and where opaque. Null while that is not known, and for pictures that change.
  const OpacityMap* Opacity() const { return IsReady() ? opacity_.get() : nullptr; }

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
  unsigned Handle() const { return onCard_.Name(); }
  // To be told after every change of the picture.
  void Changed();

 private:
  friend struct DecodedPictures;

  struct Decoded {
    Pixels pixels, sketch;
    std::shared_ptr<const OpacityMap> opacity;
  };

  explicit Texture(Pixels pixels);
  Texture(int width, int height, Kind kind);
  size_t Bytes() const;
  void Decode();
  // Waits for it.
  void Finish();
  void PutAway();
  void List();
  void Unlist();
  void Upload();
  void UploadRows();
  void BindSketch();

  const int width_, height_;
  const Kind kind_;
  OnCard onCard_{OnCard::Kind::Texture};
  Pixels waiting_;
  // None for those that are not from a file, or from a damaged one.
  std::shared_ptr<const AssetFile> file_;
  // It can be put away: it is drawn or decoded on the main thread.
  bool isListed_ = false;
  bool isAway_ = false;
  uint64_t wantedAt_ = 0;
  // While it is being decoded: what is made of the file; none when that is damaged.
  std::future<std::optional<Decoded>> decoding_;
  // The small copy.
  Pixels sketch_;
  OnCard sketchOnCard_{OnCard::Kind::Texture};
  std::string path_;
  std::vector<uint8_t> coverage_;
  int changedTop_ = 0, changedBottom_ = 0;
  uint64_t version_ = 0;

 protected:
  std::shared_ptr<const OpacityMap> opacity_;
};
