/*
 * Turns byte offsets in a label's text into rectangles to draw, and a point back into a byte
 * offset. Show works out caret and selection from the label's finished layout and keeps only the
 * rectangles, so it has to be called again when that layout changes; Draw paints them.
 */
#include "engine/widgets/TextCaret.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Texture.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(TextCaret);

namespace {
constexpr float kWidth = 4;
constexpr float kSelectionAlpha = 0.35f;

// How far from its line's left end the place before that byte lies.
float PenAt(const Label& label, const TextLayout::Line& line, size_t byte) {
  const auto& glyphs = label.Layout().Glyphs();
  float pen = line.first < line.last ? glyphs[line.first].at.x : 0;
  // A byte before the line gives the line's left end and one beyond it the right end, so Show can
  // ask this of lines that the selection only passes through.
  for (size_t i = line.first; i < line.last && glyphs[i].byte < byte; ++i)
    pen = glyphs[i].at.x + glyphs[i].advance;
  return pen;
}

size_t LineOf(const Label& label, size_t byte) {
  const auto& layout = label.Layout();
  size_t line = 0;
  for (size_t i = 0; i < layout.Lines().size(); ++i) {
    const auto& candidate = layout.Lines()[i];
    // The last match wins, so a caret at a place where the text was wrapped shows at the start of
    // the lower line.
    if (candidate.first < candidate.last && layout.Glyphs()[candidate.first].byte <= byte) line = i;
  }
  return line;
}

float EmptyPen(const Label& label) {
  return label.Size().x * static_cast<float>(label.Align()) / 2;
}

// A stretch of a line, in the label's object.
Rect Part(const Label& label, size_t line, float from, float to) {
  const float pitch = label.Layout().Style().LinePitch();
  const Vec2 origin = label.LayoutOrigin();
  return {{origin.x + (from + to) / 2, origin.y - (static_cast<float>(line) + 0.5f) * pitch},
          {to - from, pitch}};
}
}  // namespace

void TextCaret::Show(const Label& label, size_t caret, size_t anchor) {
  const auto& lines = label.Layout().Lines();
  selection_.clear();
  const size_t from = std::min(caret, anchor), to = std::max(caret, anchor);
  for (size_t i = 0; i < lines.size() && from < to; ++i) {
    // Lines outside the selection get the same place for both ends and so no rectangle.
    const float left = PenAt(label, lines[i], from), right = PenAt(label, lines[i], to);
    if (right > left) selection_.push_back(Part(label, i, left, right));
  }
  const size_t line = LineOf(label, caret);
  const bool isEmpty = line >= lines.size() || lines[line].first == lines[line].last;
  const float pen = isEmpty ? EmptyPen(label) : PenAt(label, lines[line], caret);
  caret_ = Part(label, line, pen - kWidth / 2, pen + kWidth / 2);
  Redraw();
}

void TextCaret::SetCaretVisible(bool visible) {
  if (isCaretVisible_ == visible) return;
  isCaretVisible_ = visible;
  Redraw();
}

size_t TextCaret::PlaceAt(const Label& label, Vec2 point) {
  const auto& layout = label.Layout();
  if (layout.Lines().empty()) return 0;
  const Vec2 at = point - label.LayoutOrigin();
  const float last = static_cast<float>(layout.Lines().size() - 1);
  const float row = std::clamp(std::floor(-at.y / layout.Style().LinePitch()), 0.0f, last);
  const auto& line = layout.Lines()[static_cast<size_t>(row)];
  for (size_t i = line.first; i < line.last; ++i) {
    const auto& glyph = layout.Glyphs()[i];
    // From the middle of a glyph on, the place behind it is nearer: for one at 10 with an advance
    // of 8, a point at 13 gives its byte and one at 14 goes on.
    if (at.x < glyph.at.x + glyph.advance / 2) return glyph.byte;
  }
  const bool isLast = line.last >= layout.Glyphs().size();
  // Behind the line's last glyph lies the place before whatever follows, be it a line feed or the
  // next line's first letter.
  return isLast ? layout.Text().letters.size() : layout.Glyphs()[line.last].byte;
}

void TextCaret::Draw(Quads& quads) {
  quads.Use(Texture::White());
  for (const Rect& area : selection_)
    quads.Add(area, {}, {1, 1}, Color().WithAlpha(Alpha() * kSelectionAlpha).Packed());
  if (isCaretVisible_) quads.Add(caret_, {}, {1, 1}, Color().Packed());
}
