// A line that the player types. The system's keyboard comes up while it is selected. Its own sprite
// shows the picture NAME-active meanwhile, where the atlas has one.
#pragma once

#include <string>

#include "engine/input/TextEdit.h"
#include "engine/objects/EventList.h"
#include "engine/widgets/TouchTarget.h"

class Label;
class TextCaret;

constexpr std::string_view kTextValidationNames[] = {"none", "alphanumeric"};
constexpr auto& NamesOf(TextValidation) { return kTextValidationNames; }

class InputField : public TouchTarget {
 public:
  const std::string& Text() const { return edit_.Text(); }
  // Cut to the limit, without what the validation refuses. Counts as a change.
  void SetText(std::string_view text);
  // Shown while there is no text.
  const std::string& Placeholder() const { return placeholder_; }
  void SetPlaceholder(std::string_view text);
  // In UTF-16 units; none when 0 or less.
  int Limit() const { return edit_.limit; }
  void SetLimit(int limit) { edit_.limit = limit; }
  TextValidation Validation() const { return edit_.validation; }
  void SetValidation(TextValidation validation) { edit_.validation = validation; }

  // For passwords: shows a dot for each character, and lets nothing be copied.
  bool isSecret = false;

  EventList onChange;
  // The enter key.
  EventList onSubmit;

  Ref<Label> label;
  Color textColor{0.118f, 0.137f, 0.251f}, placeholderColor{0.357f, 0.373f, 0.549f};

  bool IsSelected() const { return isSelected_; }
  void Select();

  void created() override;
  void disabled() override;
  void frame() override;
  void OnSelect(bool isSelected) override;
  void OnClick() override;
  bool IsControl() const override { return true; }

 private:
  std::string placeholder_;
  TextEdit edit_;
  std::string composition_;
  size_t shownFrom_ = 0;  // a long line shows the part around the caret
  Ref<TextCaret> caret_;
  bool isSelected_ = false;
  double blinkSince_ = 0;

  void SetAuthoredText(std::string_view text) { edit_.SetText(text); }
  void HandleKeyboard();
  bool HandleClipboard(const InputEvent& event);
  // How a text stands on the label, and where a place of the typed text is in that.
  std::string Shown(std::string_view text) const;
  size_t ShownPlace(size_t place) const;
  size_t TypedPlace(size_t shown) const;
  void ShowText();
  void ShowCaret();
  std::string VisiblePart(const std::string& whole, size_t caret);
  void PlaceKeyboard() const;

  FIELDS(InputField, TouchTarget, onChange, onSubmit, label, textColor, placeholderColor,
         placeholder_, isSecret, (limit, Limit, SetLimit), (validation, Validation, SetValidation),
         (text, Text, SetAuthoredText))
};
