/*
 * Lays its text out when asked and draws it from an atlas of glyph images, with pictures in
 * between. Setters that alter the arrangement go through Change, which drops layout_; Layout makes
 * a new one when there is none or when the object's size differs from laidOutIn_. Arrange, Fitted
 * and Shrunk choose letter size, width and line count by the overflow. Drawing works in screen
 * pixels to place the glyphs and hands over quads in interface units.
 */
#include "engine/widgets/Label.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/graphics/Font.h"
#include "engine/graphics/GlyphAtlas.h"
#include "engine/graphics/Texture.h"
#include "engine/widgets/Painter.h"

REGISTER_COMPONENT(Label);

namespace {
constexpr float kSmallestShare = 1 / 3.f;
// How much closer letters may stand before they get smaller, as shares of their size. So neighbours
// of about the same length keep one size.
constexpr float kCloser[] = {0.02f, 0.04f};

// The hundredth absorbs rounding. A single line is judged by its width alone, however low the room
// is.
bool Fits(const TextLayout& layout, Vec2 room) {
  return !layout.IsCut() && layout.Size().x <= room.x + 0.01f &&
         (layout.Lines().size() == 1 || layout.Size().y <= room.y + 0.01f);
}
}  // namespace

// One pass over the letters: the letters themselves, or what lies below them.
struct Label::Brush {
  Vec2 shift;
  float outline = 0;
  // Takes the place of all colours.
  std::optional<uint32_t> color;
};

void Label::SetText(std::string_view text, std::string_view toCome) {
  // Setting the same text again keeps the layout, so callers may do it every frame.
  if (text_ == text && toCome_ == toCome) return;
  text_ = text;
  toCome_ = toCome;
  Change();
}

void Label::SetPlain(bool plain) {
  plain_ = plain;
  Change();
}

void Label::SetFontSize(float size) {
  size_ = size;
  Change();
}

void Label::SetBold(bool bold) {
  bold_ = bold;
  Change();
}

void Label::SetAlign(TextAlign align) {
  align_ = align;
  Change();
}

void Label::SetVerticalAlign(::VerticalAlign align) {
  valign_ = align;
  // The layout stays valid, because the vertical place is worked out in LayoutOrigin.
  Redraw();
}

void Label::SetOverflow(Overflow overflow) {
  overflow_ = overflow;
  Change();
}

void Label::SetMaxLines(int lines) {
  lines_ = lines;
  Change();
}

void Label::SetEffect(TextEffect effect, const ::Color& color, float width) {
  effect_ = effect;
  effectColor_ = color;
  effectWidth_ = width;
  Redraw();
}

void Label::Change() {
  // Has to come first: FitObject asks Layout, which would return the old arrangement while the
  // size is the same.
  layout_ = nullptr;
  FitObject();
  Redraw();
}

// Though const, it may resize the object. The reference holds until the text, a setting or the
// size changes and a new layout replaces this one.
const TextLayout& Label::Layout() const {
  Vec2 size = Size();
  if (layout_ && laidOutIn_ == size) return *layout_;
  layout_ = Arrange();
  if (overflow_ == Overflow::Wrap) size.y = layout_->Size().y;
  if (overflow_ == Overflow::Resize) size = layout_->Size();
  // Notes the fitted size and not the one found above. A wrapping label of 300 by 50 whose text is
  // 80 high is noted as 300 by 80, so the next call finds a match and does not arrange again.
  laidOutIn_ = size;
  GetObject().SetSize(size);
  return *layout_;
}

// Others ask for the object's size, so it has to be right as soon as the text is.
void Label::FitObject() const {
  if (overflow_ == Overflow::Wrap || overflow_ == Overflow::Resize) Layout();
}

TextStyle Label::Style(float size) const {
  return {std::clamp(size, 1.f, 500.f), bold_, letterGap_, lineGap_, plain_};
}

RichText Label::Read(std::string_view text) const {
  return plain_ ? RichText::Plain(text) : RichText::Parse(text);
}

std::shared_ptr<const TextLayout> Label::Arrange() const {
  auto whole = Fitted(std::make_shared<RichText>(Read(text_ + toCome_)));
  if (toCome_.empty()) return whole;
  // The whole text is laid out first and a copy of that ended after the begun part, so line breaks
  // and letter size are already the final ones.
  auto begun = std::make_shared<TextLayout>(*whole);
  begun->EndAfter(Read(text_));
  return begun;
}

std::shared_ptr<const TextLayout> Label::Fitted(std::shared_ptr<const RichText> text) const {
  if (overflow_ == Overflow::Shrink) return Shrunk(text);
  // A width of 0 sets no limit, so the text alone decides how wide it gets.
  float width = overflow_ == Overflow::Resize ? 0 : Size().x;
  int lines = lines_;
  if (overflow_ == Overflow::Clamp) {
    // Whole lines that the height holds, at least one: a height of 100 with a pitch of 40 gives 2.
    // The hundredth keeps an exact fit from losing a line to rounding.
    int room = std::max(1, static_cast<int>(Size().y / Style(size_).LinePitch() + 0.01f));
    lines = lines_ > 0 ? std::min(lines_, room) : room;
  }
  return std::make_shared<TextLayout>(text, Style(size_), width, lines, align_);
}

// The largest whole size at which the text fits its place, at first with its letters closer.
std::shared_ptr<const TextLayout> Label::Shrunk(std::shared_ptr<const RichText> text) const {
  Vec2 room = Size();
  auto arrange = [&](float size) {
    return std::make_shared<const TextLayout>(text, Style(size), room.x, lines_, align_);
  };
  std::shared_ptr<const TextLayout> layout = arrange(size_);
  // Without a width nothing could ever fit, so the text keeps its full size.
  if (room.x <= 0 || Fits(*layout, room)) return layout;
  for (float share : kCloser) {
    TextStyle style = Style(size_);
    // At size 50 the letters move closer by 1 unit in the first try and by 2 in the second.
    style.letterGap -= share * style.size;
    layout = std::make_shared<const TextLayout>(text, style, room.x, lines_, align_);
    if (Fits(*layout, room)) return layout;
  }
  // Halves the range between low and high. high has been tried and does not fit; low fits or is
  // the smallest size allowed, which is returned even if the text is still too large. From size 34
  // the range is 12 to 34 and the first try is 23.
  float low = std::max(1.f, std::ceil(size_ * kSmallestShare)), high = size_;
  layout = arrange(low);
  while (high - low > 1) {
    float middle = std::floor((low + high) / 2);
    std::shared_ptr<const TextLayout> tried = arrange(middle);
    if (Fits(*tried, room)) {
      low = middle;
      layout = tried;
    } else {
      high = middle;
    }
  }
  return layout;
}

Vec2 Label::LayoutOrigin() const {
  const TextLayout& layout = Layout();
  Rect area = Area();
  // Lines are already placed within the object's width; a text without one has its own.
  float width = area.size.x > 0 ? area.size.x : layout.Size().x;
  // Top, center and bottom put none, half or all of the free height above the text: 60 free units
  // move centered text down by 30. For text higher than its area the value is negative, and
  // centered text sticks out equally above and below.
  float free = area.size.y - layout.Size().y;
  return {area.center.x - width / 2, area.Top() - free * static_cast<float>(valign_) / 2};
}

std::string Label::LinkAt(Vec3 world) const {
  const TextLayout& layout = Layout();
  int stretch = layout.StretchAt(GetObject().ToLocal(world).XY() - LayoutOrigin());
  if (stretch < 0) return {};
  int link = layout.Text().stretches[static_cast<size_t>(stretch)].link;
  return link < 0 ? std::string() : layout.Text().links[static_cast<size_t>(link)];
}

void Label::Draw(Quads& quads) {
  if (text_.empty()) return;
  // The effect fades with the label, and its pass comes first so that the letters lie on top of
  // it.
  uint32_t below = (effectColor_ * ::Color{1, 1, 1, Alpha()}).Packed();
  if (effect_ == TextEffect::Shadow) {
    DrawGlyphs(quads, {{effectWidth_, -effectWidth_}, 0, below});
  } else if (effect_ == TextEffect::Outline) {
    DrawGlyphs(quads, {{}, effectWidth_, below});
  }
  DrawGlyphs(quads, {});
}

void Label::DrawGlyphs(Quads& quads, const Brush& brush) const {
  const TextLayout& layout = Layout();
  const std::vector<RichText::Stretch>& stretches = layout.Text().stretches;
  float scale = PixelScale();
  // Glyph images are looked up by size in eighths of a screen pixel: 34 units at a scale of 1.5
  // are 51 pixels, or 408. The upper bound keeps the value within 16 bits.
  auto eighths = [scale](float units) {
    return static_cast<uint16_t>(std::clamp(std::lround(units * scale * 8), 0l, 8000l));
  };
  Vec2 origin = LayoutOrigin() + brush.shift;
  for (const TextLayout::Line& line : layout.Lines()) {
    for (size_t i = line.first; i < line.last; ++i) {
      const TextLayout::Glyph& glyph = layout.Glyphs()[i];
      const RichText::Stretch& stretch = stretches[glyph.stretch];
      // Pictures are left out of the pass for a shadow or outline, which is the one with a color,
      // and so are drawn once.
      if (glyph.pictureHeight > 0) {
        if (!brush.color) DrawPicture(quads, glyph, origin);
        continue;
      }
      // The pen on the screen, to a quarter of a pixel across and to a whole one down.
      Vec2 pen = (glyph.at + origin) * scale;
      // A pen at 10.3 rounds to 41 quarters, which is pixel 10 and a remainder of 1 for the key.
      // Since floor rounds down below zero too, the remainder stays between 0 and 3.
      float quarters = std::round(pen.x * 4);
      float left = std::floor(quarters / 4);
      GlyphKey key{glyph.glyph, glyph.bold, eighths(layout.Style().size), eighths(brush.outline),
                   static_cast<uint8_t>(quarters - left * 4)};
      const GlyphImage& image = GlyphAtlas::Find(key);
      if (!image.page) continue;
      Vec2 size{static_cast<float>(image.width), static_cast<float>(image.height)};
      Vec2 topLeft{left + static_cast<float>(image.left),
                   std::round(pen.y) + static_cast<float>(image.top)};
      Rect area{{topLeft.x + size.x / 2, topLeft.y - size.y / 2}, size};
      ::Color color = stretch.hasColor ? stretch.color * ::Color{1, 1, 1, Alpha()} : Color();
      quads.Use(image.page);
      // The area was set in whole pixels to keep the glyphs sharp; dividing by the scale brings it
      // back to interface units.
      quads.Add({area.center * (1 / scale), size * (1 / scale)}, image.uvTopLeft,
                image.uvBottomRight, brush.color.value_or(color.Packed()));
    }
  }
}

void Label::DrawPicture(Quads& quads, const TextLayout::Glyph& glyph, Vec2 origin) const {
  const RichText& text = Layout().Text();
  const TextPicture& picture =
      text.pictures[static_cast<size_t>(text.stretches[glyph.stretch].picture)];
  Vec2 texel{1 / picture.texture->Size().x, 1 / picture.texture->Size().y};
  Vec2 end = picture.topLeft + picture.size;
  // Centers the picture at half the height of a capital letter, so it sits level with the text
  // beside it. Of the label's color only the alpha applies to it.
  float middle = Layout().Style().size * Font::kCapitals / 2;
  quads.Use(picture.texture);
  quads.Add(
      {glyph.at + origin + Vec2{glyph.advance / 2, middle}, {glyph.advance, glyph.pictureHeight}},
      {picture.topLeft.x * texel.x, picture.topLeft.y * texel.y},
      {end.x * texel.x, end.y * texel.y}, ::Color{1, 1, 1, Alpha()}.Packed());
}
