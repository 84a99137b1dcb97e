/*
 * Draws glyphs with FreeType and packs them into texture pages. GlyphAtlas::Find asks the current
 * atlas, which draws a key the first time and afterwards hands back the kept image; drawing finds
 * the face, renders a bitmap, takes a place on the last page and copies the pixels there.
 * References from Find hold until Tidy swaps the atlas and raises the version, so whoever keeps
 * one has to compare versions.
 */
#include "engine/graphics/GlyphAtlas.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "engine/graphics/FontFiles.h"
#include "engine/graphics/Texture.h"

namespace {
constexpr int kPageSide = 2048;
constexpr size_t kMostPages = 8;

struct HashKey {
  size_t operator()(const GlyphKey& key) const {
    // The fields lie side by side: size from bit 20, outline from 36, shift from 52, bold at 54.
    // Should a large glyph number overlap the next field, only the hash suffers, as equality still
    // compares every field.
    uint64_t value = key.glyph | static_cast<uint64_t>(key.size) << 20 |
                     static_cast<uint64_t>(key.outline) << 36 |
                     static_cast<uint64_t>(key.shift) << 52 | static_cast<uint64_t>(key.bold) << 54;
    value *= 0x9e3779b97f4a7c15u;
    return value ^ value >> 32;
  }
};

// Glyphs stand in rows; a row takes what is nearly as high as itself.
class Page {
 public:
  std::shared_ptr<Texture> texture = std::make_shared<Texture>(kPageSide);

  bool Place(int width, int height, int& x, int& y) {
    for (Row& row : rows_) {
      // A glyph 20 high takes rows from 20 to 29 high, so low glyphs do not waste tall rows.
      if (row.height < height || row.height > height + height / 4 + 4) continue;
      if (row.used + width > kPageSide) continue;
      x = row.used;
      y = row.top;
      row.used += width;
      return true;
    }
    if (bottom_ + height > kPageSide || width > kPageSide) return false;
    rows_.push_back({bottom_, height, width});
    x = 0;
    y = bottom_;
    bottom_ += height;
    return true;
  }

 private:
  struct Row {
    int top, height, used;
  };
  std::vector<Row> rows_;
  int bottom_ = 0;
};

class Atlas {
 public:
  Atlas() {
    FT_Init_FreeType(&library_);
    FT_Stroker_New(library_, &stroker_);
  }
  // Closing the library closes its faces too; the stroker has to go before it.
  ~Atlas() {
    FT_Stroker_Done(stroker_);
    FT_Done_FreeType(library_);
  }

  const GlyphImage& Find(const GlyphKey& key) {
    auto [found, isNew] = images_.try_emplace(key);
    // A glyph that cannot be drawn keeps its empty image, so it is not tried again in this atlas.
    if (isNew) Draw(key, found->second);
    return found->second;
  }

  bool Full() const { return pages_.size() > kMostPages; }

 private:
  FT_Face Face(bool bold) {
    FT_Face& face = faces_[bold];
    if (face || missing_[bold]) return face;
    FontFile file = FindFontFile(bold);
    missing_[bold] = FT_New_Face(library_, file.path.c_str(), file.face, &face) != 0;
    return face;
  }

  void Draw(const GlyphKey& key, GlyphImage& image) {
    FT_Face face = Face(key.bold);
    if (!face) return;
    // FreeType counts in 64ths of a point, and at 72 dots per inch a point is a pixel: a size of
    // 128 eighths, 16 pixels, becomes 1024.
    FT_Set_Char_Size(face, 0, key.size * 8, 72, 72);
    if (FT_Load_Glyph(face, key.glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return;
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(face->glyph, &glyph) != 0) return;
    if (key.outline) {
      FT_Stroker_Set(stroker_, key.outline * 8, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                     0);
      // Keeps the outer border alone, which gives the glyph thickened, and frees the glyph that it
      // replaces.
      FT_Glyph_StrokeBorder(&glyph, stroker_, false, true);
    }
    FT_Vector shift{key.shift * 16, 0};
    // On success this puts the bitmap in place of the outline glyph and frees that; on failure the
    // old one stays, so one FT_Done_Glyph suits both.
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true) == 0) {
      Keep(reinterpret_cast<FT_BitmapGlyph>(glyph), image);
    }
    FT_Done_Glyph(glyph);
  }

  void Keep(FT_BitmapGlyph glyph, GlyphImage& image) {
    const FT_Bitmap& bitmap = glyph->bitmap;
    int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    if (width == 0 || height == 0) return;
    int x = 0, y = 0;
    // One free pixel around each, so that neighbours do not bleed when a text is drawn smaller.
    if (pages_.empty() || !pages_.back().Place(width + 2, height + 2, x, y)) {
      pages_.emplace_back();
      if (!pages_.back().Place(width + 2, height + 2, x, y)) return;
    }
    // FreeType's rows lie a pitch apart, which can be more than the width.
    std::vector<uint8_t> tight(static_cast<size_t>(width) * height);
    for (int row = 0; row < height; ++row) {
      std::copy_n(bitmap.buffer + static_cast<ptrdiff_t>(row) * bitmap.pitch, width,
                  &tight[static_cast<size_t>(row) * width]);
    }
    image.page = pages_.back().texture;
    image.page->Write(x + 1, y + 1, width, height, tight.data());
    constexpr float texel = 1.f / kPageSide;
    // Leaves the free border out: placed at x 0, a glyph 10 wide spans texels 1 to 11.
    image.uvTopLeft = Vec2{static_cast<float>(x + 1), static_cast<float>(y + 1)} * texel;
    image.uvBottomRight =
        Vec2{static_cast<float>(x + 1 + width), static_cast<float>(y + 1 + height)} * texel;
    image.left = glyph->left;
    image.top = glyph->top;
    image.width = width;
    image.height = height;
  }

  FT_Library library_ = nullptr;
  FT_Stroker stroker_ = nullptr;
  FT_Face faces_[2] = {};
  bool missing_[2] = {};
  std::vector<Page> pages_;
  std::unordered_map<GlyphKey, GlyphImage, HashKey> images_;
};

struct State {
  std::unique_ptr<Atlas> atlas = std::make_unique<Atlas>();
  int version = 0;
  int fontVersion = FontFilesVersion();
};

State& Current() {
  static State state;
  return state;
}
}  // namespace

const GlyphImage& GlyphAtlas::Find(const GlyphKey& key) { return Current().atlas->Find(key); }

int GlyphAtlas::Version() { return Current().version; }

void GlyphAtlas::Tidy() {
  State& state = Current();
  if (!state.atlas->Full() && state.fontVersion == FontFilesVersion()) return;
  state.atlas = std::make_unique<Atlas>();
  state.fontVersion = FontFilesVersion();
  ++state.version;
}
