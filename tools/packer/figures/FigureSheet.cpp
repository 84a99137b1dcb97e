/*
 * Draws a packed figure on one sheet without a window: a row for each animation, and in it a cell
 * for each moment. The figure is read back from its packed form, and its picture is halved until
 * it suits the scale. For each row a player moves a pose forward in small fixed steps, and at the
 * chosen moments the painter fills the pose's triangles pixel by pixel. Time only runs forward
 * within a row, because the swing of loose parts depends on the steps before.
 */
#include "figures/FigureSheet.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "engine/figures/FigureData.h"
#include "engine/figures/FigurePlayer.h"
#include "engine/figures/FigurePose.h"

namespace {

constexpr Color kBackground{0x8f / 255.f, 0x8a / 255.f, 0xba / 255.f, 1};
constexpr Color kFloor{0x7f / 255.f, 0x7a / 255.f, 0xaa / 255.f, 1};
constexpr float kStep = 1 / 60.f;

// Makes one pixel of four. Colours are weighted by their alpha, so clear pixels do not darken an
// edge: one opaque pixel of 200 beside three clear ones gives colour 200 and alpha 63. An odd last
// row or column is dropped.
Pixels Halved(const Pixels& picture) {
  Pixels half(picture.width / 2, picture.height / 2);
  for (int y = 0; y < half.height; ++y) {
    for (int x = 0; x < half.width; ++x) {
      int sums[4] = {};
      for (int i = 0; i < 4; ++i) {
        const uint8_t* from = picture.At(2 * x + i % 2, 2 * y + i / 2);
        for (int c = 0; c < 3; ++c) sums[c] += from[c] * from[3];
        sums[3] += from[3];
      }
      uint8_t* to = half.At(x, y);
      for (int c = 0; c < 3; ++c) to[c] = static_cast<uint8_t>(sums[3] ? sums[c] / sums[3] : 0);
      to[3] = static_cast<uint8_t>(sums[3] / 4);
    }
  }
  return half;
}

// Mixes the four pixels around the point by their nearness. The colour returned is already
// multiplied by its alpha, and pixels beyond the picture count as clear. The half is there because
// a pixel's middle lies at 0.5.
Color Sample(const Pixels& picture, Vec2 uv) {
  float x = uv.x * static_cast<float>(picture.width) - 0.5f;
  float y = uv.y * static_cast<float>(picture.height) - 0.5f;
  int left = static_cast<int>(std::floor(x)), top = static_cast<int>(std::floor(y));
  Color sum{0, 0, 0, 0};
  for (int i = 0; i < 4; ++i) {
    int column = left + i % 2, row = top + i / 2;
    if (column < 0 || row < 0 || column >= picture.width || row >= picture.height) continue;
    float weight = (1 - std::abs(x - static_cast<float>(column))) *
                   (1 - std::abs(y - static_cast<float>(row)));
    const uint8_t* from = picture.At(column, row);
    float alpha = weight * from[3] / 255;
    sum = {sum.r + alpha * from[0] / 255, sum.g + alpha * from[1] / 255,
           sum.b + alpha * from[2] / 255, sum.a + alpha};
  }
  return sum;
}

// Draws triangles of a picture onto another one, without a window.
class Painter {
 public:
  Painter(Pixels& target, const Pixels& picture) : target_(target), picture_(picture) {}

  void Draw(const FigurePose::Piece& piece, const Color& whole, Vec2 origin, float scale) {
    auto place = [&](const FigureCorner& corner) {
      Vec2 at = piece.At(corner) * scale;
      // The figure's y runs upwards, the sheet's downwards.
      return Vec2{origin.x + at.x, origin.y - at.y};
    };
    const auto& part = piece.part;
    for (size_t i = 0; i + 2 < part.triangles.size(); i += 3) {
      const FigureCorner* corners[3];
      for (size_t k = 0; k < 3; ++k) corners[k] = &part.corners[part.triangles[i + k]];
      Fill(place(*corners[0]), place(*corners[1]), place(*corners[2]), corners,
           piece.color * whole);
    }
  }

 private:
  void Fill(Vec2 a, Vec2 b, Vec2 c, const FigureCorner* const corners[3], const Color& tint) {
    float area = Cross(b - a, c - a);
    // A triangle with almost no area covers nothing and would make the divisions below blow up.
    if (std::abs(area) < 1e-6f) return;
    // The box around the triangle is cut to the sheet, so Blend is never asked for a pixel outside
    // it.
    int top = static_cast<int>(std::max(0.f, std::floor(std::min({a.y, b.y, c.y}))));
    int bottom = static_cast<int>(std::min<float>(target_.height - 1, std::max({a.y, b.y, c.y})));
    int left = static_cast<int>(std::max(0.f, std::floor(std::min({a.x, b.x, c.x}))));
    int right = static_cast<int>(std::min<float>(target_.width - 1, std::max({a.x, b.x, c.x})));
    for (int y = top; y <= bottom; ++y) {
      for (int x = left; x <= right; ++x) {
        Vec2 p{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
        // The shares of the three corners, which add up to 1. Because the area keeps its sign,
        // they are positive inside the triangle whichever way round its corners run.
        float u = Cross(b - p, c - p) / area, v = Cross(c - p, a - p) / area, w = 1 - u - v;
        // Neighbours share an edge: a pixel on it belongs to one of them.
        if (u < 0 || v <= 0 || w < 0) continue;
        Blend(x, y, Sample(picture_, corners[0]->uv * u + corners[1]->uv * v + corners[2]->uv * w),
              tint);
      }
    }
  }
  static float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

  void Blend(int x, int y, Color color, const Color& tint) {
    uint8_t* to = target_.At(x, y);
    float parts[3] = {color.r * tint.r, color.g * tint.g, color.b * tint.b};
    for (int c = 0; c < 3; ++c) {
      // The colour from Sample already contains its alpha, so only the tint's alpha is applied to
      // it. The sheet's own alpha stays as Clear wrote it.
      float value = parts[c] * tint.a + static_cast<float>(to[c]) / 255 * (1 - color.a * tint.a);
      to[c] = static_cast<uint8_t>(std::lround(std::clamp(value, 0.f, 1.f) * 255));
    }
  }

  Pixels& target_;
  const Pixels& picture_;
};

void Clear(Pixels& sheet, int cell, int floor) {
  for (int y = 0; y < sheet.height; ++y) {
    // Each row of cells gets a floor of its own, as y starts again at every cell.
    uint32_t color = (y % cell < floor ? kBackground : kFloor).Packed();
    for (int x = 0; x < sheet.width; ++x) {
      for (int c = 0; c < 4; ++c) sheet.At(x, y)[c] = static_cast<uint8_t>(color >> 8 * c);
    }
  }
}

}  // namespace

Pixels DrawFigureSheet(const PackedFigure& figure, const FigureSheetOptions& options) {
  std::string error;
  auto data = FigureData::Read(figure.data, &error);
  std::optional<Pixels> picture = Pixels::Decode(figure.picture);
  if (!data || !picture) throw std::runtime_error("no figure: " + error);
  float shrink = options.scale;
  // Sampling looks at four pixels only and would skip some if the picture were far too large. A
  // scale of 0.3 halves it once, 0.25 twice.
  for (; shrink <= 0.5f; shrink *= 2) picture = Halved(*picture);

  std::vector<std::string> names = options.animations;
  if (names.empty()) {
    for (const auto& animation : data->animations) names.push_back(animation.name);
  }
  constexpr float kMargin = 0.12f;
  Vec2 size = data->bounds.size * (1 + 2 * kMargin) * options.scale;
  int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
  // Where the figure's height 0 lies in a cell. With bounds 200 high, Bottom() at -10 and scale
  // 0.5, the cell is 124 high and the floor at 124 + (-10 - 24) * 0.5 = 107.
  float floor = size.y + (data->bounds.Bottom() - data->bounds.size.y * kMargin) * options.scale;
  float middle = size.x / 2 - data->bounds.center.x * options.scale;
  Pixels sheet(width * options.moments, height * static_cast<int>(names.size()));
  Clear(sheet, height, static_cast<int>(floor));
  Painter painter(sheet, *picture);

  for (size_t row = 0; row < names.size(); ++row) {
    // A new pose and player for each row, so no swing is left over from the animation before.
    FigurePose pose(data);
    pose.SetSkin(data->FindSkin(options.skin));
    FigurePlayer player(data);
    auto track = player.Play(0, names[row], true);
    float time = 0;
    // A first cycle lets hair and coats fall into the movement.
    auto moveTo = [&](float moment) {
      for (; time < moment; time += kStep) {
        // The pose takes the player's new state before loose parts settle on it, in each step.
        player.Update(kStep);
        player.Apply(pose);
        pose.Settle(kStep);
      }
    };
    moveTo(track->Length());
    for (int i = 0; i < options.moments; ++i) {
      // The moments are spread over the second cycle: with a length of 2 and four moments they are
      // 2, 2.5, 3 and 3.5. The cycle's end is left out, since it would repeat its start.
      moveTo(track->Length() * (1 + static_cast<float>(i) / static_cast<float>(options.moments)));
      Vec2 origin{middle + static_cast<float>(width * i), floor + static_cast<float>(height * row)};
      pose.EachPiece([&](const FigurePose::Piece& piece) {
        painter.Draw(piece, pose.Whole(), origin, options.scale);
      });
    }
  }
  return sheet;
}
