/*
 * Asks for one text and hands it to a callback once its length fits. Open finds the default
 * dialog, Msg has the base set up the box, and InitializeInput then takes over the rules and binds
 * the field. CheckChange and OK share IsSizeOk, which tolerates a short text during typing until
 * reachLeast_ is set, but not on OK.
 */
#include "ui/framework/screens/UIPopUpInput.h"

#include "core/texts/Caption.h"
#include "engine/Singleton.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "ui/framework/screens/DialogStore.h"
#include "ui/framework/screens/TypedText.h"

REGISTER_COMPONENT(UIPopUpInput);

UIPopUpInput* UIPopUpInput::InitUIPopUp(Object* parent, std::string bundleName,
                                        std::string assetName) {
  return Singleton<DialogStore<UIPopUpInput>>().Find(
      parent, DialogAsset(std::move(bundleName), std::move(assetName), "2_lobby_popupInput"));
}

void UIPopUpInput::Open(const std::string& caption, const std::string& message, TextAction confirm,
                        const UIPopUpInputData* data, const std::string& confirmText) {
  UIPopUpInput* dialog = InitUIPopUp(nullptr);
  // Without its field the dialog could never pass a text on, so it is treated like a missing one.
  if (dialog && dialog->Input) {
    dialog->Msg(caption, message, std::move(confirm), data, confirmText);
  } else if (confirm) {
    confirm({});
  }
}

void UIPopUpInput::Open(const std::string& caption, const std::string& message, TextAction confirm,
                        Action decline, const UIPopUpInputData* data,
                        const std::string& confirmText, const std::string& declineText) {
  UIPopUpInput* dialog = InitUIPopUp(nullptr);
  if (dialog && dialog->Input) {
    dialog->Msg(caption, message, std::move(confirm), std::move(decline), data, confirmText,
                declineText);
  } else if (decline) {
    decline();
  }
}

void UIPopUpInput::Msg(const std::string& caption, const std::string& message, TextAction confirm,
                       const UIPopUpInputData* data, const std::string& confirmText) {
  // The text callback is kept apart in callbackOk_, so the base gets an empty action. The base
  // call clears callbackOk_ through InitialCallback; InitializeInput must therefore follow it.
  UIPopUp_::Msg(caption, message, Action(), confirmText);
  InitializeInput(std::move(confirm), data);
}

void UIPopUpInput::Msg(const std::string& caption, const std::string& message, TextAction confirm,
                       Action decline, const UIPopUpInputData* data, const std::string& confirmText,
                       const std::string& declineText) {
  UIPopUp_::Msg(caption, message, Action(), std::move(decline), confirmText, declineText);
  InitializeInput(std::move(confirm), data);
}

void UIPopUpInput::InitialCallback() {
  UIPopUp_::InitialCallback();
  callbackOk_ = nullptr;
}

void UIPopUpInput::InitializeInput(TextAction confirm, const UIPopUpInputData* data) {
  // Without data the defaults hold: limit and least are -1, so no length is refused, and
  // changeHint is 2, which hides the hint.
  const UIPopUpInputData rules = data ? *data : UIPopUpInputData();
  callbackOk_ = std::move(confirm);
  // Lowered only here. Left over from the last request, it would report a short text at the first
  // key.
  reachLeast_ = false;
  limit_ = rules.limit;
  least_ = rules.least;
  if (Input) BindField(*Input, rules);
  if (ErrorGameObject) ErrorGameObject->SetActive(false);
  if (ChangeHint) {
    // 0 shows the "cannot change" text and 1 the "can change" text; 2 also picks the latter, but
    // the label is hidden then.
    ChangeHint->SetActive(rules.changeHint == 0 || rules.changeHint == 1);
    ChangeHint->SetText(
        ::Caption::Get(rules.changeHint ? "uipop_inputCanChange" : "uipop_inputCannotChange"));
  }
  CheckReachLeast();
  if (Input) BeginTyping(*Input);
}

void UIPopUpInput::CheckReachLeast() {
  if (!Input || Utf16Length(Input->Text()) >= least_) reachLeast_ = true;
}

bool UIPopUpInput::IsSizeOk(bool isTyping) {
  const int length = Input ? Utf16Length(Input->Text()) : 0;
  const bool isTooLong = limit_ > 0 && length > limit_;
  // With least_ 3, a first "ab" passes while typing, yet after "abc" the same "ab" is refused. On
  // OK it is refused either way.
  const bool isTooShort = least_ > 0 && length < least_ && (!isTyping || reachLeast_);
  const bool isRefused = isTooLong || isTooShort;
  if (isRefused) reachLeast_ = true;
  if (isRefused && ErrorCaption) {
    ErrorCaption->SetText(isTooLong ? ::Caption::Get("uipop_inputMax", std::to_string(limit_))
                                    : ::Caption::Get("uipop_inputMin", std::to_string(least_)));
  }
  // Told of passing texts too, so that the error can go once the text is mended.
  ShowRefusal(ErrorGameObject.Get(), isRefused);
  return !isRefused;
}

void UIPopUpInput::CheckChange() {
  CheckReachLeast();
  IsSizeOk(true);
}

void UIPopUpInput::OK() {
  // Comes before the check, so that the measured text is the one handed over.
  if (Input) RemoveLineBreaks(*Input);
  CheckReachLeast();
  if (!IsSizeOk(false)) return;
  // Holds its own copy of the callback, which may open this dialog again and so replace
  // callbackOk_ during the call.
  Answer([callback = callbackOk_, input = Input] {
    if (callback && input) callback(input->Text());
  });
}
