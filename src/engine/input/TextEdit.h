// A text that the player types: caret, selection, what may be entered and how much of it.
#pragma once

#include <string>
#include <string_view>

struct InputEvent;

enum class TextValidation { None, Alphanumeric };

class TextEdit {
 public:
  int limit = 0;  // in UTF-16 units, as the server counts; none when 0 or less
  TextValidation validation = TextValidation::None;

  const std::string& Text() const { return text_; }
  // The caret goes to the end. What may not stand in the text is left out.
  void SetText(std::string_view text);

  // Places between characters, as byte offsets. The selection lies between caret and anchor.
  size_t Caret() const { return caret_; }
  size_t Anchor() const { return anchor_; }
  void MoveTo(size_t place, bool selecting = false);
  void SelectAll() { anchor_ = 0, caret_ = text_.size(); }
  std::string Selected() const;

  // In place of the selection. Keeps what fits the limit.
  void Insert(std::string_view text);
  // Typed text and the keys that edit.
  void Handle(const InputEvent& event);

 private:
  std::string text_;
  size_t caret_ = 0, anchor_ = 0;

  size_t Before(size_t place) const;
  size_t Behind(size_t place) const;
  void Erase(size_t from, size_t to);
  std::string Allowed(std::string_view text, int room) const;
};

// How long a text is for the server: characters beyond the first 65,536 count twice.
int Utf16Length(std::string_view text);
