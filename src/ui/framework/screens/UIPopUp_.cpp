/*
 * Shows notices and questions in one shared box and passes the player's answer to a callback. The
 * static operations forward to the dialog in ins, and the ports filled here let lower layers reach
 * them. Each Msg form starts with Prepare, which wipes the last request, then sets up its own
 * buttons and callbacks and shows the box last. OK and No both end in Answer, which hides the box
 * before it runs the callback.
 */
#include "ui/framework/screens/UIPopUp_.h"

#include "core/Port.h"
#include "core/Ports.h"
#include "core/texts/Caption.h"
#include "core/texts/ReplaceAll.h"
#include "engine/device/SystemBrowser.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "model/Ports.h"
#include "net/Ports.h"
#include "ui/framework/screens/DialogStore.h"

REGISTER_COMPONENT(UIPopUp_);

namespace {
// ---- What the folders below have to say to the player.

const FillPort<CorePorts> core([](CorePorts& ports) {
  ports.ask = [](const std::string& title, const std::string& message,
                 std::function<void()> confirm) {
    // Title and message arrive as caption IDs and are looked up here, whereas the showMessage
    // ports below pass their texts on unchanged. The empty fourth argument selects the question
    // form, so declining just closes the box.
    UIPopUp_::Open(Caption::Get(title), Caption::Get(message), std::move(confirm),
                   UIPopUp_::Action());
  };
});
const FillPort<ModelPorts> model([](ModelPorts& ports) {
  ports.showMessage = [](const std::string& title, const std::string& message) {
    // The empty action matters: it selects the form with an OK button. With two arguments the box
    // would have no button and stay until Close.
    UIPopUp_::Open(title, message, UIPopUp_::Action());
  };
});
const FillPort<NetPorts> net([](NetPorts& ports) {
  ports.showMessage = [](const std::string& title, const std::string& message,
                         std::function<void()> closed) {
    UIPopUp_::Open(title, message, std::move(closed));
  };
});
// A page that cannot be opened can still be found by hand.
const bool tellsAddresses = [] {
  // Initializing the constant is what installs this handler at start-up; its value carries
  // nothing.
  SystemBrowser::onFailed = [](const std::string& address) {
    UIPopUp_::Open(Caption::Get("uipop_system"),
                   Caption::Get("lobby_web_noBrowser") + "\n" + address, UIPopUp_::Action());
  };
  return true;
}();
}  // namespace

// ---- The scene's own

void UIPopUp_::InitUIPopUp(Object* parent, UIPopUp_* dialog) {
  // The dialog registered first stays; further calls change nothing while ins is set.
  if (ins) return;
  if (parent) {
    Object* made = DialogAsset({}, {}, "2_lobby_popup").Open(*parent);
    if (made) ins = made->Get<UIPopUp_>();
  } else {
    ins = dialog;
  }
}

void UIPopUp_::Open(const std::string& caption, const std::string& message, Action confirm,
                    const std::string& confirmText) {
  // With a dialog, confirm has been moved into it and waits for the player, so the direct call
  // below must be skipped.
  if (ins) return ins->Msg(caption, message, std::move(confirm), confirmText);
  if (confirm) confirm();
}

void UIPopUp_::Open(const std::string& caption, const std::string& message, Action confirm,
                    Action decline, const std::string& confirmText,
                    const std::string& declineText) {
  if (ins) {
    return ins->Msg(caption, message, std::move(confirm), std::move(decline), confirmText,
                    declineText);
  }
  if (decline) decline();
}

void UIPopUp_::Open(const std::string& caption, const std::string& message) {
  if (ins) ins->Msg(caption, message);
}

void UIPopUp_::Close() {
  if (ins) ins->ForceClose();
}

void UIPopUp_::SetMsgAlignment(TextAlign alignment) {
  if (ins) ins->UpdateMsgAlignment(alignment);
}

// ---- Showing

void UIPopUp_::Prepare(const std::string& caption, const std::string& message) {
  // Clearing comes before a Msg form sets its own buttons and callbacks. Otherwise a notice that
  // replaces a question would keep the yes and no buttons.
  InitButton();
  InitialCallback();
  UnifiedCaption(caption);
  UnifiedMsg(message);
}

void UIPopUp_::Msg(const std::string& caption, const std::string& message) {
  Prepare(caption, message);
  SetActive(true);
}

void UIPopUp_::Msg(const std::string& caption, const std::string& message, Action confirm,
                   const std::string& confirmText) {
  Prepare(caption, message);
  SetShown(ButtonOK, true);
  SetShown(InvisibleOK, true);
  SetText(LabelOK, GetLanguage(confirmText, "ui_confirm"));
  callbackOk = std::move(confirm);
  SetActive(true);
}

void UIPopUp_::Msg(const std::string& caption, const std::string& message, Action confirm,
                   Action decline, const std::string& confirmText, const std::string& declineText) {
  Prepare(caption, message);
  SetShown(ButtonYes, true);
  SetText(LabelYes, GetLanguage(confirmText, "ui_yes"));
  // A question keeps its confirmation in the same member as a notice, so OK serves both forms.
  callbackOk = std::move(confirm);
  ShowDecline(std::move(decline), declineText);
  SetActive(true);
}

void UIPopUp_::ShowDecline(Action decline, const std::string& declineText) {
  SetShown(ButtonNo, true);
  SetShown(InvisibleNo, true);
  SetText(LabelNo, GetLanguage(declineText, "ui_no"));
  callbackNo = std::move(decline);
}

void UIPopUp_::InitButton() {
  // A new button has to join this list, or it would stay visible from one request to the next.
  for (const Ref<Object>* button : {&ButtonOK, &InvisibleOK, &ButtonYes, &ButtonNo, &InvisibleNo}) {
    SetShown(*button, false);
  }
}

void UIPopUp_::InitialCallback() { callbackOk = callbackNo = nullptr; }
void UIPopUp_::UnifiedCaption(const std::string& text) { SetText(Caption, text); }
void UIPopUp_::UnifiedMsg(const std::string& text) {
  // Turns a backslash followed by n, as two plain characters, into a real line break: the four
  // characters a\nb show as two lines.
  SetText(Message, ReplaceAll(text, "\\n", "\n"));
}

std::string UIPopUp_::GetLanguage(const std::string& text, const std::string& captionID) {
  // An empty confirmText thus becomes the caption "ui_confirm" in a notice and "ui_yes" in a
  // question.
  return text.empty() ? ::Caption::Get(captionID) : text;
}

void UIPopUp_::UpdateMsgAlignment(TextAlign alignment) {
  if (Message) Message->SetAlign(alignment);
}

// ---- Answers

void UIPopUp_::OK() { Answer(callbackOk); }
void UIPopUp_::No() { Answer(callbackNo); }

// Takes the callback by value, because OK and No pass a member. A callback that opens the dialog
// again makes InitialCallback clear that member, while the copy here goes on running.
void UIPopUp_::Answer(Action callback) {
  ForceClose();
  // Before the callback, which may open the dialog again and align its text.
  CompleteUIPopUp();
  if (callback) callback();
}

// Hides the box without an answer: neither callback runs, and both stay stored until the next
// Prepare.
void UIPopUp_::ForceClose() { SetActive(false); }
// Reached through Answer but not through Close, so a special alignment outlasts a mere closing.
void UIPopUp_::CompleteUIPopUp() { UpdateMsgAlignment(TextAlign::Center); }
