/*
 * Asks for two texts at once and hands both to one callback when their lengths fit. A request goes
 * from Open to Msg, which lets the base dialog set up texts and buttons and then binds the two
 * fields through InitializeInput. While the player types, CheckChange judges the lengths
 * leniently; OK judges them strictly before it answers. Both work on lines_, which pairs each
 * field with its rules and remembers in reachLeast whether the minimum counts yet.
 */
#include "ui/framework/screens/UIPopUpDoubleInput.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "engine/Singleton.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "ui/framework/screens/DialogStore.h"
#include "ui/framework/screens/TypedText.h"

REGISTER_COMPONENT(UIPopUpDoubleInput);

UIPopUpDoubleInput* UIPopUpDoubleInput::InitUIPopUp(Object* parent, std::string bundleName,
                                                    std::string assetName) {
  return Singleton<DialogStore<UIPopUpDoubleInput>>().Find(
      parent, DialogAsset(std::move(bundleName), std::move(assetName), "2_lobby_popupDoubleInput"));
}

namespace {
// A dialog that lacks either field counts as none, because OK passes texts on only when both
// fields exist.
UIPopUpDoubleInput* DefaultDialog() {
  UIPopUpDoubleInput* dialog = UIPopUpDoubleInput::InitUIPopUp(nullptr);
  return dialog && dialog->Input1 && dialog->Input2 ? dialog : nullptr;
}
}  // namespace

void UIPopUpDoubleInput::Open(const std::string& caption, const std::string& message,
                              TextsAction confirm, const Data& data1, const Data& data2,
                              const std::string& confirmText) {
  if (UIPopUpDoubleInput* dialog = DefaultDialog()) {
    dialog->Msg(caption, message, std::move(confirm), data1, data2, confirmText);
  } else if (confirm) {
    confirm({}, {});
  }
}

void UIPopUpDoubleInput::Open(const std::string& caption, const std::string& message,
                              TextsAction confirm, Action decline, const Data& data1,
                              const Data& data2, const std::string& confirmText,
                              const std::string& declineText) {
  if (UIPopUpDoubleInput* dialog = DefaultDialog()) {
    dialog->Msg(caption, message, std::move(confirm), std::move(decline), data1, data2, confirmText,
                declineText);
  } else if (decline) {
    decline();
  }
}

void UIPopUpDoubleInput::Msg(const std::string& caption, const std::string& message,
                             TextsAction confirm, const Data& data1, const Data& data2,
                             const std::string& confirmText) {
  // The base gets an empty action, as its own callback takes no texts. It has to run first: its
  // Prepare calls InitialCallback, which clears callbackOk_, and InitializeInput then stores the
  // new callback there.
  UIPopUp_::Msg(caption, message, Action(), confirmText);
  InitializeInput(std::move(confirm), data1, data2);
}

void UIPopUpDoubleInput::Msg(const std::string& caption, const std::string& message,
                             TextsAction confirm, Action decline, const Data& data1,
                             const Data& data2, const std::string& confirmText,
                             const std::string& declineText) {
  UIPopUp_::Msg(caption, message, Action(), std::move(decline), confirmText, declineText);
  InitializeInput(std::move(confirm), data1, data2);
}

// Prepare runs this for each request, so the callback of an earlier one cannot answer a later one.
void UIPopUpDoubleInput::InitialCallback() {
  UIPopUp_::InitialCallback();
  callbackOk_ = nullptr;
}

void UIPopUpDoubleInput::InitializeInput(TextsAction confirm, const Data& data1,
                                         const Data& data2) {
  callbackOk_ = std::move(confirm);
  // Each line keeps its own copy of the rules, since the checks change reachLeast in it.
  lines_[0] = {Input1, data1};
  lines_[1] = {Input2, data2};
  if (Input1Title) Input1Title->SetText(data1.InputTitle);
  if (Input2Title) Input2Title->SetText(data2.InputTitle);
  for (Line& line : lines_) {
    if (line.input) BindField(*line.input, line.data);
    // Reads the field after BindField, so a text that is long enough at opening makes the minimum
    // count from the first key.
    line.CheckReachLeast();
  }
  if (ErrorGameObject) ErrorGameObject->SetActive(false);
  if (Input1) BeginTyping(*Input1);
}

// Only raises the flag; a new request resets it by copying fresh data. With a least of 5, typing
// up to 4 units leaves it as it was, the fifth sets it, and deleting back to 4 is then refused.
void UIPopUpDoubleInput::Line::CheckReachLeast() {
  if (!input || Utf16Length(input->Text()) >= data.least) data.reachLeast = true;
}

bool UIPopUpDoubleInput::IsSizeOk(Line& line, bool isTyping) {
  Data& data = line.data;
  const int length = line.input ? Utf16Length(line.input->Text()) : 0;
  const bool isTooLong = data.limit > 0 && length > data.limit;
  // With a least of 3, "ab" passes while typing as long as reachLeast is false, but is refused on
  // OK, where isTyping is false. A limit or least of 0 or less switches its check off.
  const bool isTooShort = data.least > 0 && length < data.least && (!isTyping || data.reachLeast);
  if (!isTooLong && !isTooShort) return true;
  // From the first refusal on, the minimum counts while typing too, so the error stays until the
  // text is long enough.
  data.reachLeast = true;
  if (ErrorCaption) {
    ErrorCaption->SetText(
        ::Caption::Get(isTooLong ? "uipop_inputMax_withTitle" : "uipop_inputMin_withTitle",
                       {data.InputTitle, std::to_string(isTooLong ? data.limit : data.least)}));
  }
  return false;
}

bool UIPopUpDoubleInput::AreSizesOk(bool isTyping) {
  const auto isOk = [this, isTyping](Line& line) { return IsSizeOk(line, isTyping); };
  // Stops at the first refused line, so ErrorCaption names that one, and the second line is judged
  // only once the first passes.
  const bool areOk = std::ranges::all_of(lines_, isOk);
  ShowRefusal(ErrorGameObject.Get(), !areOk);
  return areOk;
}

// Updates the flag of the changed line alone but judges both, so mending one line does not hide
// the error of the other.
void UIPopUpDoubleInput::CheckChange(Line& line) {
  line.CheckReachLeast();
  AreSizesOk(true);
}

void UIPopUpDoubleInput::OK() {
  for (Line& line : lines_) {
    // Done before measuring, so the lengths checked are those of the texts handed over.
    if (line.input) RemoveLineBreaks(*line.input);
    line.CheckReachLeast();
  }
  if (!AreSizesOk(false)) return;
  // The callback is captured as a copy because it may open this dialog again, which replaces
  // callbackOk_ while it still runs. The texts are read only after Answer has hidden the dialog.
  Answer([callback = callbackOk_, first = Input1, second = Input2] {
    if (callback && first && second) callback(first->Text(), second->Text());
  });
}
