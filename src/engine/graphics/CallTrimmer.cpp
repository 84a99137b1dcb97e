/*
 * Spares the card what cannot be seen. Trim goes through the calls from the last drawn to the
 * first and notes in a grid of squares which are already hidden behind something opaque. Take
 * sorts out the quads of a call, Cut drops their hidden or empty squares, and AddPieces builds new
 * quads from the rest. A see-through colour over the whole screen is not drawn at all but added to
 * a veil, which is handed to the calls beneath it. Cut calls point to a mesh of the trimmer, so
 * they hold until the next Trim.
 */
#include "engine/graphics/CallTrimmer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <utility>

#include "engine/graphics/OpacityMap.h"
#include "engine/graphics/Texture.h"

namespace {
// Finer squares hide more, and take longer: as long on a large screen as on a small one.
constexpr int kRows = 60, kSmallestSquare = 8;

// A stretch of one direction: on the screen, in the mesh and in the picture.
struct Stretch {
  float from, to;
  float atFrom, atTo;
  float uvFrom, uvTo;

  // For each pixel.
  float Step(int texels) const {
    return (uvTo - uvFrom) * static_cast<float>(texels) / (to - from);
  }
  float Share(float pixel) const { return std::clamp((pixel - from) / (to - from), 0.f, 1.f); }
  float At(float pixel) const { return std::lerp(atFrom, atTo, Share(pixel)); }
  float Uv(float pixel) const { return std::lerp(uvFrom, uvTo, Share(pixel)); }
};

bool IsOpaqueLook(Shader::Look look) {
  return look == Shader::Look::Plain || look == Shader::Look::Greyscale ||
         look == Shader::Look::Flash;
}

// What holds for several rows of tiles.
void ReadTiles(const OpacityMap& opacity, CallTrimmer::Range rows, CallTrimmer::Range columns,
               uint8_t* tiles) {
  const uint8_t* first = opacity.Row(rows.from).data();
  std::copy(first + columns.from, first + columns.to, tiles + columns.from);
  for (int row = rows.from + 1; row < rows.to; ++row) {
    const uint8_t* more = opacity.Row(row).data();
    for (int i = columns.from; i < columns.to; ++i) tiles[i] &= more[i];
  }
}

uint8_t AlphaOf(const Vertex& vertex) { return static_cast<uint8_t>(vertex.color >> 24); }

// What lies over something that itself lies over something else.
Color Over(const Color& above, const Color& below) {
  // With both alphas at 0.5, the lower one counts for 0.25 and the sum is 0.75, so white over
  // black gives 0.5 / 0.75, about 0.67. Two clear colours would divide by zero, hence the early
  // return.
  const float rest = below.a * (1 - above.a), alpha = above.a + rest;
  if (alpha <= 0) return {0, 0, 0, 0};
  auto mix = [&](float a, float b) { return (a * above.a + b * rest) / alpha; };
  return {mix(above.r, below.r), mix(above.g, below.g), mix(above.b, below.b), alpha};
}
}  // namespace

// Which tiles of the picture are read for a stretch of pixels.
class CallTrimmer::TilesOf {
 public:
  TilesOf(const Stretch& stretch, int texels, int tiles, float reach)
      : from_(stretch.from),
        start_(stretch.uvFrom * static_cast<float>(texels)),
        step_(stretch.Step(texels)),
        reach_(reach),
        tiles_(tiles) {}

  Range Between(float from, float to) const {
    // Pixels become texels first. From texel 0 with 2 texels a pixel, the pixels 10 to 20 read 20
    // to 40, widened by a reach of 0.5 to 19.5 and 40.5. A mirrored picture has a negative step,
    // so the two ends have to be put in order. The range ends behind its last tile.
    const float a = start_ + (from - from_) * step_, b = start_ + (to - from_) * step_;
    const int low = static_cast<int>(std::max(std::min(a, b) - reach_, 0.f)) / OpacityMap::kSide;
    const int high = static_cast<int>(std::max({a, b, 0.f}) + reach_) / OpacityMap::kSide;
    return {std::min(low, tiles_ - 1), std::min(high + 1, tiles_)};
  }

 private:
  float from_, start_, step_, reach_;
  int tiles_;
};

// From the mesh to the screen, for a call that is neither turned nor in space, and what part of the
// screen it may draw on.
struct CallTrimmer::Frame {
  Vec2 scale, shift;
  Vec2 low, high;
  // Without the edges that fade.
  Vec2 coreLow, coreHigh;

  Frame(const DrawCall& call, const View& view, Vec2 screen) : high(screen), coreHigh(screen) {
    const Affine toView = view.place.Inverse(), place = toView * call.place;
    const Vec2 density{screen.x / view.size.x, screen.y / view.size.y};
    // A call that is turned keeps a scale of 0, which IsUpright reports, and Take then leaves it
    // whole.
    if (place.x.y == 0 && place.y.x == 0) scale = {place.x.x * density.x, place.y.y * density.y};
    auto onScreen = [&](Vec3 seen) {
      return Vec2{seen.x * density.x + screen.x / 2, seen.y * density.y + screen.y / 2};
    };
    shift = onScreen(place.origin);
    if (!call.clipped) return;
    auto cut = [&](const Rect& area, Vec2& low, Vec2& high) {
      const Vec2 from = onScreen(toView.Point({area.Left(), area.Bottom(), 0}));
      const Vec2 to = onScreen(toView.Point({area.Right(), area.Top(), 0}));
      // Limits are rounded to whole pixels and can only shrink. `high` is clamped against the new
      // `low`, so an area off the screen becomes empty and not inside out.
      low = {std::clamp(std::round(from.x), low.x, high.x),
             std::clamp(std::round(from.y), low.y, high.y)};
      high = {std::clamp(std::round(to.x), low.x, high.x),
              std::clamp(std::round(to.y), low.y, high.y)};
    };
    cut(call.clip, low, high);
    // The core starts from the clipped area, so it cannot reach beyond it.
    coreLow = low;
    coreHigh = high;
    cut(call.core, coreLow, coreHigh);
  }
  bool IsUpright() const { return scale.x != 0 && scale.y != 0; }
};

struct CallTrimmer::Quad {
  const Vertex* corners;
  Stretch x, y;
  // What of it is on the screen, in pixels, and what of that does not fade.
  Vec2 low, high, coreLow, coreHigh;
  bool isUpright, isClear;

  Quad(const Vertex* corners, const Frame& frame) : corners(corners) {
    const Vertex &a = corners[0], &b = corners[1], &c = corners[2], &d = corners[3];
    // Corners a and c lie opposite each other, so b and d must each share one side with either.
    // Colours have to be equal too, since later steps look at the first corner's alone.
    auto isCorner = [](const Vertex& v, const Vertex& besideX, const Vertex& besideY) {
      return v.at.x == besideX.at.x && v.uv.x == besideX.uv.x && v.at.y == besideY.at.y &&
             v.uv.y == besideY.uv.y && v.color == besideX.color && v.color == besideY.color;
    };
    isUpright =
        (isCorner(b, c, a) && isCorner(d, a, c)) || (isCorner(b, a, c) && isCorner(d, c, a));
    isClear = (AlphaOf(a) | AlphaOf(b) | AlphaOf(c) | AlphaOf(d)) == 0;
    x = {a.at.x * frame.scale.x + frame.shift.x,
         c.at.x * frame.scale.x + frame.shift.x,
         a.at.x,
         c.at.x,
         a.uv.x,
         c.uv.x};
    y = {a.at.y * frame.scale.y + frame.shift.y,
         c.at.y * frame.scale.y + frame.shift.y,
         a.at.y,
         c.at.y,
         a.uv.y,
         c.uv.y};
    for (Stretch* side : {&x, &y}) {
      // Puts the smaller pixel first. The places in the mesh and in the picture are swapped along
      // with it, so a mirrored quad stays mirrored.
      if (side->from <= side->to) continue;
      std::swap(side->from, side->to);
      std::swap(side->atFrom, side->atTo);
      std::swap(side->uvFrom, side->uvTo);
    }
    low = {std::max(x.from, frame.low.x), std::max(y.from, frame.low.y)};
    high = {std::min(x.to, frame.high.x), std::min(y.to, frame.high.y)};
    coreLow = {std::max(low.x, frame.coreLow.x), std::max(low.y, frame.coreLow.y)};
    coreHigh = {std::min(high.x, frame.coreHigh.x), std::min(high.y, frame.coreHigh.y)};
  }
  // How far around a pixel its texels lie. Pictures that are drawn smaller are read from smaller
  // copies, where more runs together, and the card takes one copy for both directions.
  float Reach(const Texture& texture) const {
    const float steps =
        std::max(std::abs(x.Step(texture.Width())), std::abs(y.Step(texture.Height())));
    return steps > 2 ? 8 : 0.5f;
  }
  // Of the pixels' middles, which decide.
  bool Covers(float left, float bottom, float right, float top) const {
    constexpr float kHalf = 0.49f;
    // A pixel's middle lies 0.5 from its edge, and 0.49 leaves a little room for rounding: a quad
    // from 18.3 covers the pixel at 18, one from 18.6 does not.
    return coreLow.x < left + kHalf && coreLow.y < bottom + kHalf && coreHigh.x > right - kHalf &&
           coreHigh.y > top - kHalf;
  }
};

Color CallTrimmer::Trim(std::vector<Scenery>& sceneries, Vec2 screen) {
  screen_ = screen;
  // A screen of 1920 * 1080 has squares of 18 pixels, 107 columns and 60 rows. A height of 300
  // would give 5 and is raised to 8. Columns and rows are rounded up, so squares at the far edges
  // may be cut off by the screen.
  square_ = std::max(static_cast<int>(screen.y) / kRows, kSmallestSquare);
  columns_ = (static_cast<int>(screen.x) + square_ - 1) / square_;
  rows_ = (static_cast<int>(screen.y) + square_ - 1) / square_;
  uncovered_ = columns_ * rows_;
  covered_.assign(static_cast<size_t>(uncovered_), 0);
  veil_ = {0, 0, 0, 0};
  glowing_ = 0;
  for (const Scenery& scenery : sceneries) {
    // Take counts this down, so that TakeVeil can tell whether glowing calls may still lie
    // beneath.
    if (!scenery.target) glowing_ += std::ranges::count(scenery.calls, true, &DrawCall::glowing);
  }
  vertices_.clear();
  for (auto scenery = sceneries.rbegin(); scenery != sceneries.rend(); ++scenery) {
    if (scenery->target || !(scenery->view.size.x > 0) || !(scenery->view.size.y > 0)) continue;
    calls_.clear();
    for (auto call = scenery->calls.rbegin(); call != scenery->calls.rend(); ++call) {
      // Once no square is left uncovered, everything further down is dropped.
      if (uncovered_ > 0 && call->count > 0) Take(*call, scenery->view);
    }
    scenery->calls.assign(calls_.rbegin(), calls_.rend());
  }

  mesh_.vertices.resize(vertices_.size());
  // Quads were collected from front to back but must be drawn from back to front. Their order is
  // reversed while the four corners of each keep theirs.
  for (size_t i = 0; i < vertices_.size(); i += 4) {
    std::copy_n(&vertices_[vertices_.size() - i - 4], 4, &mesh_.vertices[i]);
  }
  mesh_.Changed(0, mesh_.vertices.size());
  for (Scenery& scenery : sceneries) {
    for (DrawCall& call : scenery.calls) {
      if (call.mesh != &mesh_) continue;
      // Finds the call's range again after the reversal: of 12 vertices, a call with first 0 and
      // count 8 now starts at 12 - 0 - 8 = 4.
      call.first = static_cast<uint32_t>(vertices_.size()) - call.first - call.count;
    }
  }
  return veil_;
}

void CallTrimmer::Take(const DrawCall& call, const View& view) {
  firstOfCall_ = vertices_.size();
  isCut_ = false;
  glowing_ -= call.glowing;
  // What the trimmer cannot follow through the opacity map is kept whole. It hides nothing, but
  // still gets the veil that lies over it.
  const bool isPlain = call.texture->Opacity() && call.mesh->indices.empty() && view.IsFlat() &&
                       call.shader.look != Shader::Look::Outline && call.textureOffset == Vec2() &&
                       call.textureScale == Vec2{1, 1};
  const Frame frame(call, view, screen_);
  if (!isPlain || !frame.IsUpright()) {
    calls_.push_back(call);
    calls_.back().veil = veil_;
    return;
  }
  for (uint32_t left = call.count; left >= 4; left -= 4) {
    const Quad quad(&call.mesh->vertices[call.first + left - 4], frame);
    if (quad.isClear || call.tint.a <= 0) {
      isCut_ = true;
    } else if (!quad.isUpright) {
      vertices_.insert(vertices_.end(), quad.corners, quad.corners + 4);
    } else if (!TakeVeil(call, quad)) {
      Cut(call, quad);
    }
  }
  EndCall(call);
}

bool CallTrimmer::TakeVeil(const DrawCall& call, const Quad& quad) {
  // All that lies beneath must be able to take on the colour, and the quad has to be one even
  // colour over the whole screen. The tiles are therefore read below, and each must be white.
  if (glowing_ > 0 || call.mask || call.glowing || call.shader.look != Shader::Look::Plain ||
      !quad.Covers(0, 0, screen_.x, screen_.y)) {
    return false;
  }
  const OpacityMap& opacity = *call.texture->Opacity();
  const float reach = quad.Reach(*call.texture);
  const Range columns =
      TilesOf(quad.x, call.texture->Width(), opacity.Columns(), reach).Between(0, screen_.x);
  const Range rows =
      TilesOf(quad.y, call.texture->Height(), opacity.Rows(), reach).Between(0, screen_.y);
  for (int row = rows.from; row < rows.to; ++row) {
    for (int column = columns.from; column < columns.to; ++column) {
      if (!(opacity.Row(row)[static_cast<size_t>(column)] & OpacityMap::White)) return false;
    }
  }
  const uint32_t packed = quad.corners[0].color;
  auto part = [packed](int bits) { return static_cast<float>(packed >> bits & 255) / 255; };
  const Color color = Color{part(0), part(8), part(16), part(24)} * call.tint;
  // An opaque colour is left to Cut, which marks the squares it hides.
  if (color.a >= 1) return false;
  // What follows it in the same call stays without it.
  isCut_ = true;
  // The quads taken so far lie above this one, so their call is closed with the old veil before
  // the new colour is added. The rest of the call becomes a second one.
  EndCall(call);
  veil_ = Over(veil_, color);
  return true;
}

void CallTrimmer::Cut(const DrawCall& call, const Quad& quad) {
  const Vec2 low = quad.low, high = quad.high;
  const bool isOnScreen = low.x < high.x && low.y < high.y;
  // Has to come before the tiles are worked out, since those divide by the quad's size on the
  // screen.
  if (!isOnScreen) return (void)(isCut_ = true);
  // The 0.01 keeps an edge that ends exactly on a border out of the next square: with squares of
  // 18, a quad up to 36 ends with square 1 and not 2.
  const Squares squares{static_cast<int>(low.x) / square_, static_cast<int>(low.y) / square_,
                        static_cast<int>(high.x - 0.01f) / square_ + 1,
                        static_cast<int>(high.y - 0.01f) / square_ + 1};
  const OpacityMap& opacity = *call.texture->Opacity();
  const float reach = quad.Reach(*call.texture);
  const TilesOf tilesOfX(quad.x, call.texture->Width(), opacity.Columns(), reach);
  const TilesOf tilesOfY(quad.y, call.texture->Height(), opacity.Rows(), reach);
  const bool hides = IsOpaqueLook(call.shader.look) && !call.mask && !call.glowing &&
                     call.tint.a >= 1 && AlphaOf(*quad.corners) == 255;
  const Range all = tilesOfX.Between(low.x, high.x);
  // The tiles of a column are the same for each row of squares, so they are worked out once.
  tilesOfColumns_.clear();
  for (int column = squares.left; column < squares.right; ++column) {
    const auto left = static_cast<float>(column * square_);
    tilesOfColumns_.push_back(
        tilesOfX.Between(std::max(left, low.x), std::min(left + square_, high.x)));
  }
  tiles_.resize(static_cast<size_t>(opacity.Columns()));
  seen_.assign(squares.Count(), 0);
  // Bytes may lie anywhere, so the compiler would look for these vectors again after each.
  uint8_t *const tiles = tiles_.data(), *isSeen = seen_.data();
  size_t seen = 0;
  for (int row = squares.bottom; row < squares.top; ++row) {
    const auto bottom = static_cast<float>(row * square_);
    const float top = std::min(bottom + square_, screen_.y);
    const Range rows = tilesOfY.Between(std::max(bottom, low.y), std::min(top, high.y));
    ReadTiles(opacity, rows, all, tiles);
    uint8_t* const coveredInRow = &covered_[static_cast<size_t>(row * columns_)];
    const Range* columns = tilesOfColumns_.data();
    // The pointers advance in the loop's head, so that they stay in step with the column when a
    // square is skipped.
    for (int column = squares.left; column < squares.right; ++column, ++isSeen, ++columns) {
      uint8_t& covered = coveredInRow[column];
      if (covered) continue;
      uint8_t traits = 255;
      // A trait holds for the square if all of its tiles have it. One tile that is not empty makes
      // the square seen, and one that is not opaque keeps it from hiding anything.
      for (int i = columns->from; i < columns->to; ++i) traits &= tiles[i];
      if (traits & OpacityMap::Empty) continue;
      *isSeen = 1;
      ++seen;
      if (!hides || !(traits & OpacityMap::Opaque)) continue;
      const auto left = static_cast<float>(column * square_);
      // An opaque picture may still end inside the square or fade there, so the square counts as
      // covered only if the quad's core fills it.
      covered = quad.Covers(left, bottom, std::min(left + square_, screen_.x), top);
      uncovered_ -= covered;
    }
  }
  // A quad seen in all its squares is copied as it is and does not mark the call as cut, so
  // EndCall can still fall back on the call's own mesh.
  if (seen == seen_.size()) {
    vertices_.insert(vertices_.end(), quad.corners, quad.corners + 4);
    return;
  }
  isCut_ = true;
  if (seen > 0) AddPieces(quad, squares);
}

// Uses up seen_ as it goes. With the rows 110 and 111 from the bottom, the first piece takes two
// squares in both rows and clears them in the upper one, which leaves 001 for a second piece.
void CallTrimmer::AddPieces(const Quad& quad, const Squares& squares) {
  auto add = [&](int left, int bottom, int right, int top) {
    const float sides[] = {static_cast<float>(left * square_), static_cast<float>(right * square_)};
    const float ends[] = {static_cast<float>(bottom * square_), static_cast<float>(top * square_)};
    for (auto [x, y] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
      // At and Uv clamp to the quad's own ends, so a square that sticks out beyond the quad adds
      // nothing outside it.
      vertices_.push_back({{quad.x.At(sides[x]), quad.y.At(ends[y])},
                           {quad.x.Uv(sides[x]), quad.y.Uv(ends[y])},
                           quad.corners->color});
    }
  };
  // Rows that are alike become one piece.
  const int width = squares.right - squares.left, height = squares.top - squares.bottom;
  auto rowAt = [&](int row) { return &seen_[static_cast<size_t>(row * width)]; };
  for (int row = 0; row < height; ++row) {
    for (int from = 0; from < width; ++from) {
      if (!rowAt(row)[from]) continue;
      int to = from;
      while (to < width && rowAt(row)[to]) ++to;
      const auto length = static_cast<size_t>(to - from);
      int top = row + 1;
      for (; top < height && !std::memchr(rowAt(top) + from, 0, length); ++top) {
        std::memset(rowAt(top) + from, 0, length);
      }
      add(squares.left + from, squares.bottom + row, squares.left + to, squares.bottom + top);
      // The square at `to` is not seen or lies past the row, so the loop's own step may skip it.
      from = to;
    }
  }
}

void CallTrimmer::EndCall(const DrawCall& call) {
  const size_t count = vertices_.size() - firstOfCall_;
  if (count > 0) {
    DrawCall& kept = calls_.emplace_back(call);
    kept.veil = veil_;
    // A call that lost something draws the collected vertices, with a start that Trim turns round
    // later. One that lost nothing keeps its own mesh, and the copies are thrown away. With no
    // vertices left, the call is gone.
    if (isCut_) {
      kept.mesh = &mesh_;
      kept.first = static_cast<uint32_t>(firstOfCall_);
      kept.count = static_cast<uint32_t>(count);
    } else {
      vertices_.resize(firstOfCall_);
    }
  }
  firstOfCall_ = vertices_.size();
}
