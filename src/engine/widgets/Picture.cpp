/*
 * Draws a chosen part of a texture over the widget's area, repeating the texture where the part
 * reaches beyond it. Stretches cuts each direction at the texture's borders, and Draw adds one
 * quad for each pair of a horizontal and a vertical stretch. Changing the texture or the part asks
 * for a redraw.
 */
#include "engine/widgets/Picture.h"

#include <cmath>
#include <utility>
#include <vector>

REGISTER_COMPONENT(Picture);

namespace {
// A stretch of one direction within one repeat of the texture: in the texture, and as a share of
// the whole picture.
struct Stretch {
  float from, to, begin, end;
};

// From 0.5 with length 1 gives two stretches: 0.5 to 1 on the first half, 0 to 0.5 on the second.
// A length near zero or below gives one, as the shares would divide by it.
std::vector<Stretch> Stretches(float from, float length) {
  constexpr float kSliver = 1e-4f;
  constexpr int kMostRepeats = 64;
  if (length < kSliver) return {{from, from + length, 0, 1}};
  std::vector<Stretch> stretches;
  // Whole repeats are dropped; the sliver keeps rounding errors from adding a hair-thin stretch.
  const float start = from - std::floor(from + kSliver), end = start + length;
  for (float round = 0; round < kMostRepeats && (round == 0 || round + kSliver < end); ++round) {
    const float low = round == 0 ? start : round,
                high = end < round + 1 + kSliver ? end : round + 1;
    stretches.push_back(
        {low - round, high - round, (low - start) / length, (high - start) / length});
  }
  return stretches;
}
}  // namespace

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
  if (!GetTexture()) return;
  quads.Use(GetTexture());
  const Rect area = Area();
  for (Stretch x : Stretches(part_.Left(), part_.size.x)) {
    // Mirrors both the texture within the tile and the tile's place: {0.5, 1, 0, 0.5} becomes {1,
    // 0.5, 0.5, 1}.
    if (flipX_) x = {x.to, x.from, 1 - x.end, 1 - x.begin};
    for (const Stretch& y : Stretches(part_.Bottom(), part_.size.y)) {
      const Rect tile{{area.center.x + area.size.x * (x.begin + x.end - 1) / 2,
                       area.center.y + area.size.y * (y.begin + y.end - 1) / 2},
                      {area.size.x * (x.end - x.begin), area.size.y * (y.end - y.begin)}};
      // The part counts upwards, texture rows downwards, hence 1 - y.
      quads.Add(tile, {x.from, 1 - y.to}, {x.to, 1 - y.from}, Color().Packed());
    }
  }
}
