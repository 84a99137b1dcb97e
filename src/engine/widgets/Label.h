// Text with its marks (see RichText.h). How it fits its place is told by the overflow:
//   shrink  smaller letters, down to a third
//   clamp   what does not fit ends in "…"
//   wrap    lines as wide as the object, whose height follows at once
//   resize  the object takes the size of the text
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/widgets/TextLayout.h"
#include "engine/widgets/Widget.h"

enum class Overflow : uint8_t { Shrink, Clamp, Wrap, Resize };
constexpr std::string_view kOverflowNames[] = {"shrink", "clamp", "wrap", "resize"};
constexpr auto& NamesOf(Overflow) { return kOverflowNames; }

enum class TextEffect : uint8_t { None, Shadow, Outline };
constexpr std::string_view kTextEffectNames[] = {"none", "shadow", "outline"};
constexpr auto& NamesOf(TextEffect) { return kTextEffectNames; }

enum class VerticalAlign : uint8_t { Top, Center, Bottom };
constexpr std::string_view kVerticalAlignNames[] = {"top", "center", "bottom"};
constexpr auto& NamesOf(VerticalAlign) { return kVerticalAlignNames; }

class Label : public Widget {
 public:
  const std::string& Text() const { return text_; }
  void SetText(std::string_view text) { SetText(text, {}); }
  // While a text is being typed: what is still to come has its place already, so no letter moves.
  void SetText(std::string_view text, std::string_view toCome);
  // Shows marks and tokens as they were typed: for whatever players write.
  bool IsPlain() const { return plain_; }
  void SetPlain(bool plain);

  float FontSize() const { return size_; }
  void SetFontSize(float size);
  bool IsBold() const { return bold_; }
  void SetBold(bool bold);
  TextAlign Align() const { return align_; }
  void SetAlign(TextAlign align);
  ::VerticalAlign VerticalAlign() const { return valign_; }
  void SetVerticalAlign(::VerticalAlign align);
  Overflow GetOverflow() const { return overflow_; }
  void SetOverflow(Overflow overflow);
  // At most so many; 0 for as many as there is room for.
  int MaxLines() const { return lines_; }
  void SetMaxLines(int lines);
  // The width is in interface units: how far a shadow lies, or how thick an outline is.
  void SetEffect(TextEffect effect, const ::Color& color, float width);

  // How much room the text takes as it stands now, also while hidden.
  Vec2 PrintedSize() const { return Layout().Size(); }
  int LineCount() const { return static_cast<int>(Layout().Lines().size()); }
  // The target of the link under that point of the world; empty where there is none.
  std::string LinkAt(Vec3 world) const;
  // Where each letter stands, for carets and for effects that follow the text.
  const TextLayout& Layout() const;
  // Of the layout's upper left corner, in the object's own space.
  Vec2 LayoutOrigin() const;

 protected:
  void Draw(Quads& quads) override;
  void FitObject() const override;
  bool IsText() const override { return true; }

 private:
  struct Brush;

  void Change();
  TextStyle Style(float size) const;
  RichText Read(std::string_view text) const;
  std::shared_ptr<const TextLayout> Arrange() const;
  std::shared_ptr<const TextLayout> Fitted(std::shared_ptr<const RichText> text) const;
  std::shared_ptr<const TextLayout> Shrunk(std::shared_ptr<const RichText> text) const;
  void DrawGlyphs(Quads& quads, const Brush& brush) const;
  void DrawPicture(Quads& quads, const TextLayout::Glyph& glyph, Vec2 origin) const;

  std::string text_, toCome_;
  bool plain_ = false;
  float size_ = 34;
  bool bold_ = false;
  TextAlign align_ = TextAlign::Center;
  ::VerticalAlign valign_ = ::VerticalAlign::Center;
  Overflow overflow_ = Overflow::Shrink;
  int lines_ = 0;
  float letterGap_ = 0, lineGap_ = 0;
  TextEffect effect_ = TextEffect::None;
  ::Color effectColor_{0, 0, 0, 1};
  float effectWidth_ = 2;

  // Made when first asked for, and anew when the object's size is another one.
  mutable std::shared_ptr<const TextLayout> layout_;
  mutable Vec2 laidOutIn_;

  FIELDS(Label, Widget, text_, plain_, size_, bold_, align_, valign_, overflow_, lines_, letterGap_,
         lineGap_, effect_, effectColor_, effectWidth_)
};
