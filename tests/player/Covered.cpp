#include "player/Covered.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <tuple>

#include "battle/session/hud/FloatingTexts.h"
#include "engine/graphics/OpacityMap.h"
#include "engine/graphics/Texture.h"
#include "engine/widgets/Areas.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Surroundings.h"
#include "engine/widgets/TouchTarget.h"
#include "player/Sight.h"
#include "ui/display/effects/WidgetSpiritGatherEffect.h"

namespace {

// Shares of what is covered: less is not seen, and more counts as all of it.
constexpr float kNothing = 0.03f, kMost = 0.9f, kAll = 0.97f;
// Of a picture's width and height: its free room, its round corners and the end of its glow.
constexpr float kEdge = 0.12f;
// What is fainter than that hides nothing, and a shade only what is below it as a whole.
constexpr float kSeen = 0.4f, kSolid = 0.9f;

struct Shown {
  const Widget* widget;
  // In pixels: what is seen of it, a text by its lines.
  std::vector<Rect> parts;
  // Later ones are drawn over earlier ones.
  std::tuple<int, int, int, size_t> order;
};

float SizeOf(const Rect& area) { return area.size.x * area.size.y; }

// Without what panels and the screen's edges cut off; nothing where no camera sees it.
Rect SeenOf(const Object& object, const Rect& area) {
  const Camera* camera = Camera::ForLayer(object.Layer());
  if (!camera) return {};
  Rect seen = AreaAround(CornersOf(area, object.World()));
  const Surroundings around = Surroundings::Of(object);
  if (around.clipped) seen = Overlap(seen, around.clip);
  const Vec2 from = camera->WorldToScreen({seen.Left(), seen.Bottom(), 0});
  const Vec2 to = camera->WorldToScreen({seen.Right(), seen.Top(), 0});
  return Overlap({(from + to) * 0.5f, to - from},
                 {Painter::ScreenSize() * 0.5f, Painter::ScreenSize()});
}

// What is drawn of it, in its object's space: a text line by line, without the free room above and
// below its letters.
std::vector<Rect> DrawnAreas(const Widget& widget) {
  const auto* label = dynamic_cast<const Label*>(&widget);
  if (!label) return {widget.Area()};
  const TextLayout& layout = label->Layout();
  const float pitch = layout.Style().LinePitch();
  Vec2 corner = label->LayoutOrigin();
  std::vector<Rect> lines;
  for (const TextLayout::Line& line : layout.Lines()) {
    corner.y -= pitch;
    if (line.first == line.last) continue;
    const float left = corner.x + layout.Glyphs()[line.first].at.x;
    lines.push_back({{left + line.width / 2, corner.y + pitch / 2}, {line.width, pitch / 2}});
  }
  return lines;
}

bool IsDrawn(const Widget& widget) {
  const bool isKind = dynamic_cast<const Label*>(&widget) || dynamic_cast<const Sprite*>(&widget) ||
                      dynamic_cast<const Picture*>(&widget);
  return isKind && widget.IsActiveAndEnabled() && widget.FinalAlpha() >= kSeen;
}

// A chart can be dragged out from under whatever lies on it.
bool IsOnAChart(const Object& object) {
  const ScrollView* view = object.GetInParents<ScrollView>();
  return view && view->movement == ScrollMovement::Unrestricted;
}

// Numbers of blows and gains on their way to the purse are gone in a moment.
bool IsFlying(const Object& object) {
  return object.GetInParents<RBattleSystem::Client::EffectResultObject>() ||
         object.GetInParents<WidgetSpiritGatherEffect>();
}

std::vector<Shown> ShownWidgets() {
  std::vector<Shown> shown;
  for (const Object* object : ShownObjects()) {
    if (IsFlying(*object)) continue;
    const Panel* panel = FindPanel(*object);
    for (const Widget* widget : object->GetAll<Widget>()) {
      if (!panel || !IsDrawn(*widget)) continue;
      std::vector<Rect> parts;
      for (const Rect& area : DrawnAreas(*widget)) parts.push_back(SeenOf(*object, area));
      std::erase_if(parts, [](const Rect& part) { return SizeOf(part) < 1; });
      if (parts.empty()) continue;
      const std::tuple order(panel->Order(), panel->depth, widget->Depth(), shown.size());
      shown.push_back({widget, std::move(parts), order});
    }
  }
  std::ranges::sort(shown, {}, &Shown::order);
  return shown;
}

// With `edge` as the share of the other's size that hides nothing.
float ShareUnder(const Shown& text, const Shown& other, float edge) {
  float whole = 0, covered = 0;
  for (const Rect& line : text.parts) {
    whole += SizeOf(line);
    for (const Rect& part : other.parts) {
      covered += SizeOf(Overlap(line, {part.center, part.size * (1 - 2 * edge)}));
    }
  }
  return covered / whole;
}

// Whether it shows nothing at that pixel, as a frame does within.
bool IsClearAt(const Widget& widget, Vec2 pixel) {
  struct Drawing : Widget {
    using Widget::Draw;
  };
  Quads quads;
  (const_cast<Widget&>(widget).*&Drawing::Draw)(quads);
  const Object& object = widget.GetObject();
  const Vec3 world = Camera::ForLayer(object.Layer())->ScreenToWorld(pixel);
  const Vec2 point = object.ToLocal(world).XY();
  auto share = [](float from, float to, float at) { return (at - from) / (to - from); };
  auto tile = [](float uv, int count) {
    return std::clamp(static_cast<int>(uv * static_cast<float>(count)), 0, count - 1);
  };
  size_t first = 0;
  for (const Quads::Part& part : quads.Parts()) {
    const OpacityMap* opacity = part.texture->Opacity();
    for (; first < part.end; first += 4) {
      const Vertex &from = quads.Vertices()[first], &to = quads.Vertices()[first + 2];
      const float x = share(from.at.x, to.at.x, point.x), y = share(from.at.y, to.at.y, point.y);
      if (std::min(x, y) < 0 || std::max(x, y) > 1) continue;
      if (!opacity) return false;
      const int column = tile(std::lerp(from.uv.x, to.uv.x, x), opacity->Columns());
      const int row = tile(std::lerp(from.uv.y, to.uv.y, y), opacity->Rows());
      if (!(opacity->Row(row)[static_cast<size_t>(column)] & OpacityMap::Empty)) return false;
    }
  }
  return true;
}

// Whether a text cannot be seen through it, where it lies on most of the text.
bool IsSolidOn(const Shown& text, const Shown& other) {
  if (dynamic_cast<const Label*>(other.widget)) return true;
  Rect most;
  for (const Rect& line : text.parts) {
    const Rect under = Overlap(line, other.parts.front());
    if (SizeOf(under) > SizeOf(most)) most = under;
  }
  return !IsClearAt(*other.widget, most.center);
}

// What a text stands on, such as the plate of a price: the smallest thing below all of it.
Shown GroundOf(const Shown& text, std::span<const Shown> below) {
  Shown ground{nullptr, {{Painter::ScreenSize() * 0.5f, Painter::ScreenSize()}}, {}};
  for (const Shown& other : below) {
    if (dynamic_cast<const Label*>(other.widget) || ShareUnder(text, other, 0) <= kAll) continue;
    const bool isSmaller = SizeOf(other.parts.front()) < SizeOf(ground.parts.front());
    if (isSmaller && IsSolidOn(text, other)) ground = other;
  }
  return ground;
}

// Of all of a text: as something of another screen, or of its ground too.
bool TakesThePlace(const Shown& other, const Shown& text, std::span<const Shown> below) {
  return std::get<0>(other.order) > std::get<0>(text.order) ||
         ShareUnder(GroundOf(text, below), other, 0) > kMost;
}

void LookAtTexts(std::vector<std::string>& flaws) {
  const std::vector<Shown> shown = ShownWidgets();
  for (auto text = shown.begin(); text != shown.end(); ++text) {
    const auto* label = dynamic_cast<const Label*>(text->widget);
    if (!label || IsOnAChart(label->GetObject())) continue;
    const Widget* on = nullptr;
    bool isReplaced = false;
    for (auto other = text + 1; other != shown.end() && !isReplaced; ++other) {
      const float share = ShareUnder(*text, *other, 0);
      if (share <= 0) continue;
      // A menu that has opened takes touches, and goes again.
      isReplaced = other->widget->GetComponent<TouchArea>() ||
                   (share > kAll && TakesThePlace(*other, *text, {shown.begin(), text}));
      if (other->widget->FinalAlpha() < kSolid) continue;
      const float edge = dynamic_cast<const Label*>(other->widget) ? 0 : kEdge;
      if (ShareUnder(*text, *other, edge) > kNothing && IsSolidOn(*text, *other))
        on = other->widget;
    }
    if (!on || isReplaced) continue;
    flaws.push_back(label->GetObject().Path() + " lies under " + on->GetObject().Path() + ": " +
                    label->Text());
  }
}

bool IsCut(const Widget& widget, const Rect& view, const Object& list) {
  const std::vector<Rect> areas = IsDrawn(widget) ? DrawnAreas(widget) : std::vector<Rect>();
  return std::ranges::any_of(areas, [&](const Rect& drawn) {
    const Rect area = AreaIn(list, widget.GetObject(), drawn);
    const float seen = Overlap(area, view).size.y / area.size.y;
    return area.size.y > 8 && seen > 0.08f && seen < 0.92f;
  });
}

void LookAtLists(std::vector<std::string>& flaws) {
  for (const Object* object : ShownObjects()) {
    const ScrollView* list = object->Get<ScrollView>();
    // Without a panel nothing is cut off.
    if (!list || !list->IsActiveAndEnabled() || !list->GetPanel() ||
        list->movement != ScrollMovement::Vertical) {
      continue;
    }
    const ScrollBar* bar = list->verticalScrollBar.Get();
    if (bar && bar->IsActive() && bar->BarSize() < 1) continue;
    const Rect view = list->GetPanel()->FinalClip();
    const std::vector<Widget*> below = object->GetAllInChildren<Widget>();
    const auto cut = std::ranges::find_if(
        below, [&](const Widget* widget) { return IsCut(*widget, view, *object); });
    if (cut == below.end()) continue;
    flaws.push_back(object->Path() + " ends in the middle of " + (*cut)->GetObject().Name() +
                    " and has no scroll bar");
  }
}

}  // namespace

std::vector<std::string> FindCovered() {
  std::vector<std::string> flaws;
  LookAtTexts(flaws);
  LookAtLists(flaws);
  return flaws;
}
