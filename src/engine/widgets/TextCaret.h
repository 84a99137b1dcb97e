// Shows where typing goes on, and what is selected. It stands at the origin of a label's object.
#pragma once

#include "engine/widgets/Widget.h"

class Label;

class TextCaret : public Widget {
 public:
  // Between the places before two letters of what the label shows, as byte offsets.
  void Show(const Label& label, size_t caret, size_t anchor);
  void SetCaretVisible(bool visible);

  // The place between letters that is nearest to a point of the label's object.
  static size_t PlaceAt(const Label& label, Vec2 point);

 protected:
  void Draw(Quads& quads) override;

 private:
  Rect caret_;
  std::vector<Rect> selection_;
  bool isCaretVisible_ = true;

  FIELDS(TextCaret, Widget)
};
