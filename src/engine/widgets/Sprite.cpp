/*
 * Builds a stretched picture out of up to nine pieces and cuts each to the part that is filled.
 * Draw looks the name up in the atlas, divides columns and rows at the margins, mirrors them when
 * flipped, and hands each piece that has an extent to AddPiece, which cuts it along a line or, for
 * Around, into sectors. The setters store what Draw reads later and ask for a redraw.
 */
#include "engine/widgets/Sprite.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/graphics/Texture.h"

REGISTER_COMPONENT(Sprite);

namespace {
// What is right of the line from `origin` along `direction` stays of a shape.
std::vector<Vertex> CutLeft(const std::vector<Vertex>& shape, Vec2 origin, Vec2 direction) {
  auto side = [&](const Vertex& vertex) {
    Vec2 to = vertex.at - origin;
    return to.x * direction.y - to.y * direction.x;
  };
  std::vector<Vertex> rest;
  for (size_t i = 0; i < shape.size(); ++i) {
    const Vertex& a = shape[i];
    const Vertex& b = shape[(i + 1) % shape.size()];
    float from = side(a), to = side(b);
    if (from >= 0) rest.push_back(a);
    if ((from > 0 && to < 0) || (from < 0 && to > 0)) {
      // From 3 on one side to -1 on the other the line is crossed at 3 / 4 of the way, and place
      // and texture place are both taken there. A corner exactly on the line is kept above and not
      // cut again, so it does not come twice.
      float share = from / (from - to);
      rest.push_back({a.at + (b.at - a.at) * share, a.uv + (b.uv - a.uv) * share, a.color});
    }
  }
  return rest;
}

// The lines that a row or column of pieces runs between: on the screen and in the texture.
struct Stops {
  std::array<float, 4> at, uv;
  int count = 2;
};

// `low` and `high` are the margins that keep their size, unless there is too little room for them.
Stops Divide(float from, float length, float uvFrom, float uvLength, int low, int high,
             int pixels) {
  Stops stops;
  if (low + high == 0) {
    stops.at = {from, from + length};
    stops.uv = {uvFrom, uvFrom + uvLength};
    return stops;
  }
  // Margins of 20 and 20 in a length of 30 shrink by 0.75 to 15 each, and the middle gets no
  // length. The texture stops stay whole, so the margins are squeezed, not cropped.
  float fit = std::min(1.f, length / static_cast<float>(low + high));
  float texel = uvLength / static_cast<float>(pixels);
  float first = static_cast<float>(low), last = static_cast<float>(high);
  stops.at = {from, from + first * fit, from + length - last * fit, from + length};
  stops.uv = {uvFrom, uvFrom + first * texel, uvFrom + uvLength - last * texel, uvFrom + uvLength};
  stops.count = 4;
  return stops;
}

// Only the places on the screen turn round, so each margin takes its part of the texture along: 0,
// 20, 90, 100 become 100, 80, 10, 0.
void Mirror(Stops& stops) {
  float sum = stops.at[0] + stops.at[static_cast<size_t>(stops.count) - 1];
  for (int i = 0; i < stops.count; ++i) stops.at[i] = sum - stops.at[i];
}
}  // namespace

void Sprite::SetAtlas(std::shared_ptr<Atlas> atlas) {
  atlas_ = std::move(atlas);
  Redraw();
}

void Sprite::SetSpriteName(std::string_view name) {
  if (name_ == name) return;
  name_ = name;
  Redraw();
}

const AtlasSprite* Sprite::Find() const {
  return GetAtlas() && !name_.empty() ? GetAtlas()->Find(name_) : nullptr;
}

Vec2 Sprite::PixelSize() const {
  const AtlasSprite* sprite = Find();
  if (!sprite) return {};
  return {static_cast<float>(sprite->Width()), static_cast<float>(sprite->Height())};
}

void Sprite::MakePixelPerfect() {
  if (IsValid()) SetSize(PixelSize());
}

void Sprite::SetFillAmount(float amount) {
  amount = std::clamp(amount, 0.f, 1.f);
  if (fillAmount_ == amount) return;
  fillAmount_ = amount;
  Redraw();
}

void Sprite::SetFill(FillStyle fill) {
  fill_ = fill;
  Redraw();
}

void Sprite::SetFillReversed(bool reversed) {
  fillReversed_ = reversed;
  Redraw();
}

void Sprite::SetFlip(bool horizontally, bool vertically) {
  flipX_ = horizontally;
  flipY_ = vertically;
  Redraw();
}

void Sprite::Draw(Quads& quads) {
  const AtlasSprite* sprite = Find();
  if (!sprite || fillAmount_ <= 0) return;
  const Texture& texture = *GetAtlas()->texture;
  quads.Use(GetAtlas()->texture);
  Rect area = Area();
  Vec2 texel{1 / texture.Size().x, 1 / texture.Size().y};
  auto [left, top, width, height] = sprite->area;
  const auto& border = sprite->border;
  Stops columns = Divide(area.Left(), area.size.x, static_cast<float>(left) * texel.x,
                         static_cast<float>(width) * texel.x, border[0], border[2], width);
  // Rows run downwards like the atlas area while the object's y goes up, hence the minus here and
  // again where the corners are made.
  Stops rows = Divide(-area.Top(), area.size.y, static_cast<float>(top) * texel.y,
                      static_cast<float>(height) * texel.y, border[1], border[3], height);
  if (flipX_) Mirror(columns);
  if (flipY_) Mirror(rows);
  uint32_t color = Color().Packed();
  for (int row = 0; row + 1 < rows.count; ++row) {
    for (int column = 0; column + 1 < columns.count; ++column) {
      Vec2 from{columns.at[column], -rows.at[row]}, to{columns.at[column + 1], -rows.at[row + 1]};
      if (from.x == to.x || from.y == to.y) continue;
      AddPiece(quads, {from, {columns.uv[column], rows.uv[row]}, color},
               {to, {columns.uv[column + 1], rows.uv[row + 1]}, color});
    }
  }
}

void Sprite::AddPiece(Quads& quads, const Vertex& from, const Vertex& to) const {
  std::vector<Vertex> piece{from,
                            {{to.at.x, from.at.y}, {to.uv.x, from.uv.y}, from.color},
                            to,
                            {{from.at.x, to.at.y}, {from.uv.x, to.uv.y}, from.color}};
  if (fillAmount_ >= 1) return quads.AddShape(piece.data(), piece.size());
  Rect area = Area();
  if (fill_ == FillStyle::Around) return AddSectors(quads, piece, area.center);
  Vec2 along = fill_ == FillStyle::Upwards ? Vec2{0, 1} : Vec2{1, 0};
  Vec2 start{area.Left(), area.Bottom()};
  float amount = fillReversed_ ? 1 - fillAmount_ : fillAmount_;
  // The line is measured over the whole sprite, not over this piece, so all pieces are cut at the
  // same place. Reversed, 0.3 of a width of 100 puts it at 70 and keeps what is right of it.
  Vec2 edge = start + Vec2{along.x * area.size.x, along.y * area.size.y} * amount;
  Vec2 line = fill_ == FillStyle::Upwards ? Vec2{1, 0} : Vec2{0, -1};
  piece = CutLeft(piece, edge, fillReversed_ ? line * -1 : line);
  quads.AddShape(piece.data(), piece.size());
}

// Each quarter turn by itself, because only then is what is left free of inward corners.
void Sprite::AddSectors(Quads& quads, const std::vector<Vertex>& piece, Vec2 middle) const {
  constexpr float kQuarter = std::numbers::pi_v<float> / 2;
  auto direction = [&](float quarters) {
    float angle = quarters * kQuarter * (fillReversed_ ? -1.f : 1.f);
    // Turning the other way also swaps which side of a ray is kept, hence the second change of
    // sign.
    return Vec2{std::sin(angle), std::cos(angle)} * (fillReversed_ ? -1.f : 1.f);
  };
  // At 0.6 this makes 2.4 quarters: two whole sectors and one from 2 to 2.4.
  for (float quarter = 0; quarter < fillAmount_ * 4; ++quarter) {
    float end = std::min(quarter + 1, fillAmount_ * 4);
    std::vector<Vertex> sector = CutLeft(piece, middle, direction(quarter));
    sector = CutLeft(sector, middle, direction(end) * -1);
    quads.AddShape(sector.data(), sector.size());
  }
}
