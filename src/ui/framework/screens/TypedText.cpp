/*
 * Prepares and tidies the input fields of text dialogs and switches their error hints.
 */
#include "ui/framework/screens/TypedText.h"

#include <algorithm>

#include "core/texts/ReplaceAll.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/widgets/InputField.h"
#include "ui/framework/screens/UIPopUpInput.h"

void BindField(InputField& field, const UIPopUpInputData& rules) {
  // More than anybody types. A whole book, pasted, would only hold up the frame.
  constexpr int kLongest = 1000;
  // The field takes more than the rule allows, so that an excess can be noticed: a limit of 100
  // gives 1000, a limit of 800 gives 1600.
  field.SetLimit(std::max(kLongest, 2 * rules.limit));
  field.SetValidation(rules.validation);
  field.SetPlaceholder(rules.defaultText);
  field.SetText(rules.value);
}

void BeginTyping(InputField& field) {
  if (field.IsActive()) field.Select();
}

void RemoveLineBreaks(InputField& field) {
  std::string text = field.Text();
  // The first entry is a backslash followed by the letter n, as two characters; the others are
  // real control characters, so "\r\n" goes in two passes.
  for (std::string_view lineBreak : {"\\n", "\r", "\n"}) {
    text = ReplaceAll(std::move(text), lineBreak, "");
  }
  // A text without breaks leaves the field untouched.
  if (text != field.Text()) field.SetText(text);
}

void ShowRefusal(Object* hint, bool isRefused) {
  if (!hint && isRefused) LogWarning("ErrorHint is null.");
  if (!hint) return;
  // Switched off first, so that a hint already showing is enabled anew.
  hint->SetActive(false);
  hint->SetActive(isRefused);
}
