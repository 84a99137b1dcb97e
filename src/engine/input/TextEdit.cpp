/*
 * Edits UTF-8 text by byte offsets. SetText and Insert both filter through Allowed, which applies
 * validation and limit, and Handle turns typed text and keys into Insert, Erase and MoveTo. Before
 * and Behind step over a character together with its marks, so the keys do not part an accent from
 * its letter. Nothing is selected when caret_ and anchor_ are equal.
 */
#include "engine/input/TextEdit.h"

#include <algorithm>
#include <climits>

#include "engine/input/Input.h"

namespace {
// In UTF-8 every byte after a character's first has the form 10xxxxxx.
bool Continues(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

size_t NextCode(std::string_view text, size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && Continues(text[at])) ++at;
  return at;
}

// Needs a place inside the text. The first byte tells by its size how many of its bits count, and
// each further byte adds six: C3 A9 gives 3, then 3 * 64 + 0x29 = 0xE9.
char32_t CodeAt(std::string_view text, size_t at) {
  const auto first = static_cast<unsigned char>(text[at]);
  char32_t code = first < 0x80   ? first
                  : first < 0xE0 ? first & 0x1F
                  : first < 0xF0 ? first & 0x0F
                                 : first & 0x07;
  for (size_t end = NextCode(text, at++); at < end; ++at)
    code = code << 6 | (static_cast<unsigned char>(text[at]) & 0x3F);
  return code;
}

// Accents, picture variants and skin tones stand on the character before them.
bool IsMark(char32_t code) {
  constexpr char32_t kMarks[][2] = {{0x0300, 0x036F}, {0x200D, 0x200D}, {0x20D0, 0x20FF},
                                    {0x3099, 0x309A}, {0xFE00, 0xFE0F}, {0x1F3FB, 0x1F3FF}};
  return std::any_of(std::begin(kMarks), std::end(kMarks),
                     [&](auto& range) { return code >= range[0] && code <= range[1]; });
}

bool IsAllowed(char32_t code, TextValidation validation) {
  // Control characters, line breaks and tabs among them, are left out under either validation.
  if (code < 0x20 || code == 0x7F) return false;
  if (validation == TextValidation::None) return true;
  return (code >= '0' && code <= '9') || (code >= 'a' && code <= 'z') ||
         (code >= 'A' && code <= 'Z');
}

int Units(char32_t code) { return code >= 0x10000 ? 2 : 1; }
}  // namespace

int Utf16Length(std::string_view text) {
  int length = 0;
  for (size_t at = 0; at < text.size(); at = NextCode(text, at)) length += Units(CodeAt(text, at));
  return length;
}

void TextEdit::SetText(std::string_view text) {
  text_ = Allowed(text, limit > 0 ? limit : INT_MAX);
  caret_ = anchor_ = text_.size();
}

void TextEdit::MoveTo(size_t place, bool selecting) {
  caret_ = std::min(place, text_.size());
  if (!selecting) anchor_ = caret_;
}

std::string TextEdit::Selected() const {
  return text_.substr(std::min(caret_, anchor_),
                      std::max(caret_, anchor_) - std::min(caret_, anchor_));
}

void TextEdit::Insert(std::string_view text) {
  // Erased first, so that the selection's units are free again: with a limit of 10 and 3 of 8
  // units selected, 5 may come in.
  Erase(caret_, anchor_);
  const std::string allowed = Allowed(text, limit > 0 ? limit - Utf16Length(text_) : INT_MAX);
  text_.insert(caret_, allowed);
  MoveTo(caret_ + allowed.size());
}

void TextEdit::Handle(const InputEvent& event) {
  if (event.kind == InputEvent::Text) return Insert(event.text);
  if (event.kind != InputEvent::KeyDown) return;
  const bool selects = caret_ != anchor_;
  switch (event.key) {
    case Key::Backspace:
      // Erase puts its two ends in order, so the anchor may lie on either side. At the start of
      // the text Before gives 0 and nothing goes.
      return Erase(selects ? anchor_ : Before(caret_), caret_);
    case Key::Delete:
      return Erase(selects ? anchor_ : Behind(caret_), caret_);
    case Key::Left:
      // Without shift a selection collapses to its near edge instead of moving one character.
      return MoveTo(selects && !event.shift ? std::min(caret_, anchor_) : Before(caret_),
                    event.shift);
    case Key::Right:
      return MoveTo(selects && !event.shift ? std::max(caret_, anchor_) : Behind(caret_),
                    event.shift);
    case Key::Home:
      return MoveTo(0, event.shift);
    case Key::End:
      return MoveTo(text_.size(), event.shift);
    case Key::A:
      if (event.control) SelectAll();
      return;
    default:
      return;
  }
}

// Goes back until it meets something that is no mark. For an e with a separate two-byte accent, 3
// leads to 1, which is a mark, and on to 0.
size_t TextEdit::Before(size_t place) const {
  while (place > 0) {
    do --place;
    while (place > 0 && Continues(text_[place]));
    if (!IsMark(CodeAt(text_, place))) break;
  }
  return place;
}

size_t TextEdit::Behind(size_t place) const {
  place = NextCode(text_, place);
  while (place < text_.size() && IsMark(CodeAt(text_, place))) place = NextCode(text_, place);
  return place;
}

void TextEdit::Erase(size_t from, size_t to) {
  if (from > to) std::swap(from, to);
  text_.erase(from, to - from);
  MoveTo(from);
}

std::string TextEdit::Allowed(std::string_view text, int room) const {
  std::string allowed;
  for (size_t at = 0, next; at < text.size(); at = next) {
    next = NextCode(text, at);
    const char32_t code = CodeAt(text, at);
    if (!IsAllowed(code, validation)) continue;
    room -= Units(code);
    // Stops instead of skipping, so that no later, shorter character slips in behind one that did
    // not fit. A room below 0 lets nothing in.
    if (room < 0) break;
    allowed += text.substr(at, next - at);
  }
  return allowed;
}
