/*
 * Holds the vertices of a panel's widgets in one mesh, relative to the panel, and cuts them into
 * runs of one texture and shader. Update places and redraws a single widget and writes it over its
 * own room where it fits; otherwise it marks the mesh old, and Finish rebuilds it. AddCalls then
 * makes draw calls of the runs, so Finish has to come before it.
 */
#include "engine/widgets/PanelMesh.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/graphics/Texture.h"
#include "engine/loop/FrameLoop.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Widget.h"

namespace {
bool AreNear(Vec2 a, Vec2 b, float tolerance) {
  return std::abs(a.x - b.x) <= tolerance && std::abs(a.y - b.y) <= tolerance;
}

bool IsUpright(Vec2 x, Vec2 y) { return AreNear(x, {1, 0}, 1e-4f) && AreNear(y, {0, 1}, 1e-4f); }

uint32_t Faded(uint32_t color, float fade) {
  // Alpha is the top byte: 255 at a fade of 0.5 becomes 128. The fade must lie within 0 and 1, as
  // nothing limits the result here.
  auto alpha = static_cast<uint32_t>(std::lround(static_cast<float>(color >> 24) * fade));
  return (color & 0xffffff) | alpha << 24;
}

// Letters are drawn finer where they are shown larger. In steps, so that a label that pulses is not
// drawn anew all the time.
float LetterScale(const Affine& world) {
  float scale = std::max(world.x.XY().Length(), world.y.XY().Length());
  // A scale of 1.1 stays 1, 1.2 becomes 1.5, 1.6 becomes 2, and nothing goes beyond 4.
  return scale < 1.15f ? 1 : std::min(4.f, std::ceil(scale * 2) / 2);
}

// Whether what it is to show from now on is still being decoded.
bool WaitsForPicture(const Quads& quads, Texture* next) {
  // Only a widget that already shows another picture waits, keeping the old one meanwhile.
  if (!next || quads.Parts().empty() || quads.Parts()[0].texture.get() == next) return false;
  next->Want();
  return !next->IsReady();
}
}  // namespace

void PanelMesh::Add(Widget& widget) {
  widget.drawn_.slot = static_cast<int>(widgets_.size());
  widgets_.push_back(&widget);
  isOld_ = orderIsOld_ = true;
}

void PanelMesh::Remove(Widget& widget) {
  // The gap keeps the slots of the others valid until Rebuild closes it. Their order is not
  // disturbed, so no sorting is asked for.
  widgets_[static_cast<size_t>(widget.drawn_.slot)] = nullptr;
  widget.drawn_.slot = -1;
  isOld_ = true;
}

void PanelMesh::SetWorld(const Affine& world) {
  if (world == world_) return;
  world_ = world;
  back_ = world.Inverse();
  // A panel that is only shifted lets Place subtract origins instead of going through the inverse.
  isPlain_ = world.x == Vec3{1, 0, 0} && world.y == Vec3{0, 1, 0};
}

void PanelMesh::Update(Widget& widget) {
  // Place comes first, for it may find that the quads are old.
  bool isMoved = Place(widget);
  bool isRedrawn = widget.drawn_.quadsAreOld && Redraw(widget);
  bool isFaded = std::exchange(widget.drawn_.fadeIsOld, false);
  // With a rebuild ahead writing is pointless, and the room may be too small.
  if ((isMoved || isRedrawn || isFaded) && !isOld_) Write(widget);
}

// False when it moved so little that nobody could see it, as happens when the whole panel moves.
bool PanelMesh::Place(Widget& widget) const {
  Widget::Drawn& drawn = widget.drawn_;
  const Affine& world = widget.GetObject().World();
  if (drawn.size != widget.Size()) drawn.quadsAreOld = true;
  if (drawn.isText && drawn.letterScale != LetterScale(world)) drawn.quadsAreOld = true;
  Vec2 x = world.x.XY(), y = world.y.XY(), origin = world.origin.XY() - world_.origin.XY();
  if (!isPlain_) {
    x = back_.Direction(world.x).XY();
    y = back_.Direction(world.y).XY();
    origin = back_.Point(world.origin).XY();
  }
  // Compared with the place last stored, not the last one seen, so that many tiny moves add up and
  // are written once they pass the limit.
  if (AreNear(x, drawn.x, 1e-5f) && AreNear(y, drawn.y, 1e-5f) &&
      AreNear(origin, drawn.origin, 1 / 256.f)) {
    return false;
  }
  drawn.x = x;
  drawn.y = y;
  drawn.origin = origin;
  return true;
}

bool PanelMesh::Redraw(Widget& widget) {
  Widget::Drawn& drawn = widget.drawn_;
  if (WaitsForPicture(drawn.quads, widget.ShownTexture())) {
    // The quads stay marked as old, so the next frame tries again.
    Painter::ChangeLater(widget);
    return false;
  }
  drawn.quads.Clear();
  drawn.letterScale = LetterScale(widget.GetObject().World());
  FrameLoop::Guard([&] { widget.Draw(drawn.quads); }, [&] { return widget.GetObject().Path(); });
  drawn.quadsAreOld = false;
  drawn.size = widget.Size();
  const std::vector<Quads::Part>& parts = drawn.quads.Parts();
  // Within the room it has, a widget of one picture can be written over. A picture that shows
  // nothing any more gives its texture free.
  bool fits =
      drawn.quads.Vertices().size() <= drawn.room && parts.size() <= 1 &&
      (parts.empty() ? drawn.isText || !drawn.texture : parts[0].texture.get() == drawn.texture);
  if (!fits) isOld_ = true;
  return true;
}

void PanelMesh::Write(const Widget& widget) {
  const Widget::Drawn& drawn = widget.drawn_;
  // Without room `first` may lie behind the last vertex, where nothing can be addressed.
  if (drawn.room == 0) return;
  const std::vector<Vertex>& quads = drawn.quads.Vertices();
  Vertex* out = &mesh_.vertices[drawn.first];
  Vec2 origin = drawn.origin;
  bool isUpright = IsUpright(drawn.x, drawn.y);
  if (drawn.isText && isUpright) {
    float density = Painter::Density();
    // At a density of 2 an origin of 10.3 is rounded from 20.6 to 21 pixels, which is 10.5.
    origin = {std::round(origin.x * density) / density, std::round(origin.y * density) / density};
  }
  if (isUpright) {
    for (const Vertex& vertex : quads) *out++ = {vertex.at + origin, vertex.uv, vertex.color};
  } else {
    for (const Vertex& vertex : quads) {
      Vec2 at = drawn.x * vertex.at.x + drawn.y * vertex.at.y + origin;
      *out++ = {at, vertex.uv, vertex.color};
    }
  }
  Vertex* begin = &mesh_.vertices[drawn.first];
  if (drawn.fade != 1) {
    for (Vertex* vertex = begin; vertex != out; ++vertex) {
      vertex->color = Faded(vertex->color, drawn.fade);
    }
  }
  // Spare vertices all fall on one point, so their shapes have no area and show nothing. This also
  // wipes the end of a longer text.
  std::fill(out, begin + drawn.room, Vertex{origin, {}, 0});
  mesh_.Changed(drawn.first, drawn.room);
}

void PanelMesh::Finish() {
  if (isOld_) Rebuild();
}

void PanelMesh::Rebuild() {
  std::erase(widgets_, nullptr);
  // Only added widgets upset the order, by depth and then by age.
  if (orderIsOld_) {
    std::sort(widgets_.begin(), widgets_.end(), [](const Widget* a, const Widget* b) {
      return a->depth_ != b->depth_ ? a->depth_ < b->depth_ : a->drawn_.serial < b->drawn_.serial;
    });
  }
  runs_.clear();
  mesh_.vertices.clear();
  // All rooms are laid out before anything is written, as each Append may move the vertices in
  // memory.
  for (size_t i = 0; i < widgets_.size(); ++i) {
    widgets_[i]->drawn_.slot = static_cast<int>(i);
    Append(*widgets_[i]);
  }
  for (const Widget* widget : widgets_) Write(*widget);
  mesh_.ChangedAll();
  isOld_ = orderIsOld_ = false;
}

void PanelMesh::Append(Widget& widget) {
  Widget::Drawn& drawn = widget.drawn_;
  const std::vector<Quads::Part>& parts = drawn.quads.Parts();
  auto end = static_cast<uint32_t>(mesh_.vertices.size());
  drawn.first = end;
  uint32_t used = 0;
  for (const Quads::Part& part : parts) {
    // Parts end at indices within the widget: ends of 8 and 20 mean counts of 8 and 12. A text of
    // 40 vertices is then given 40 + 10, rounded up to 64.
    uint32_t count = part.end - used;
    used = part.end;
    // Texts change their length often; a little room spares building all anew.
    if (drawn.isText && parts.size() == 1) count = (count + count / 4 + 15) / 16 * 16;
    // Neighbours with the same texture and shader share a run and so a draw call.
    if (runs_.empty() || runs_.back().texture != part.texture ||
        runs_.back().shader != widget.shader_) {
      runs_.push_back({part.texture, widget.shader_, end, 0});
    }
    runs_.back().count += count;
    end += count;
  }
  drawn.room = end - drawn.first;
  drawn.texture = parts.size() == 1 ? parts[0].texture.get() : nullptr;
  mesh_.vertices.resize(end);
}

// Whether it has scrolled away by more than a page, as the pictures of a carousel do: they need not
// be kept. Long runs are left to the graphics card.
bool PanelMesh::IsFarOutside(const Run& run, const DrawCall& model) const {
  constexpr uint32_t kFewVertices = 16;
  if (!model.clipped || run.count > kFewVertices) return false;
  // Half a page from the centre to the edge and one page more: a clip 200 wide reaches 300 to each
  // side.
  const Vec2 reach = model.clip.size * 1.5f;
  // Both start at the opposite limit, so they pass the test below only if no vertex comes within
  // reach on that side.
  Vec2 low = reach, high = reach * -1.f;
  for (uint32_t i = run.first; i < run.first + run.count; ++i) {
    const Vec2 at = mesh_.vertices[i].at;
    const Vec2 from = model.place.Point({at.x, at.y, 0}).XY() - model.clip.center;
    low = {std::min(low.x, from.x), std::min(low.y, from.y)};
    high = {std::max(high.x, from.x), std::max(high.y, from.y)};
  }
  return low.x >= reach.x || low.y >= reach.y || high.x <= -reach.x || high.y <= -reach.y;
}

void PanelMesh::AddCalls(std::vector<DrawCall>& calls, DrawCall model) {
  // The calls point into this mesh, so they hold only as long as the panel does and its runs are
  // not rebuilt.
  model.mesh = &mesh_;
  for (const Run& run : runs_) {
    if (run.count == 0 || IsFarOutside(run, model)) continue;
    model.texture = run.texture.get();
    model.shader = run.shader;
    model.first = run.first;
    model.count = run.count;
    calls.push_back(model);
  }
}
