#include "startup/platform/MsgBox.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

namespace VuzevaZovazidu::SDK {

REGISTER_COMPONENT(MsgBox);
REGISTER_COMPONENT(ActiveObject);

void MsgBox::created() {
  instance = this;
  // They show words of the server and of links.
  Msg->SetPlain(true);
  Caption->SetPlain(true);
  SetActive(false);
}

void MsgBox::ShowMsg(std::string_view caption, std::string_view msg, callback ok) {
  if (!instance) return;
  instance->Open(Kind::Message, caption, msg);
  instance->cb_ok = std::move(ok);
}

void MsgBox::Show(std::string_view caption, std::string_view msg, callback ok, callback cancel) {
  if (!instance) return;
  instance->Open(Kind::Question, caption, msg);
  instance->cb_ok = std::move(ok);
  instance->cb_cancel = std::move(cancel);
}

void MsgBox::Open(Kind kind, std::string_view caption, std::string_view msg) {
  Msg->SetText(msg);
  Caption->SetText(caption);
  SetActive(true);
  ButtonOK->SetActive(kind == Kind::Message);
  ButtonYes->SetActive(kind == Kind::Question);
  ButtonCancel->SetActive(kind == Kind::Question);
}

void MsgBox::Answer(callback action) {
  if (action) action();
  SetActive(false);
}

}  // namespace VuzevaZovazidu::SDK
