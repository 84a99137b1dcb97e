// The account platform's own message box. There is no queue: a message takes the place of the one
// that is shown. Without a box in the scene nothing is shown.
#pragma once

#include <functional>
#include <string_view>

#include "engine/objects/ComponentType.h"

class Button;
class Label;

namespace VuzevaZovazidu::SDK {

class MsgBox : public Component {
 public:
  // Runs before the box hides, so what it shows at once is hidden too.
  using callback = std::function<void()>;

  static void ShowMsg(std::string_view caption, std::string_view msg, callback ok = {});
  // A question.
  static void Show(std::string_view caption, std::string_view msg, callback ok, callback cancel);

  void OnClickOK() { Answer(cb_ok); }
  void OnClickCancel() { Answer(cb_cancel); }

  void created() override;

 private:
  enum class Kind { Message, Question };
  void Open(Kind kind, std::string_view caption, std::string_view msg);
  void Answer(callback action);

  static inline Ref<MsgBox> instance;
  Ref<Button> ButtonOK, ButtonYes, ButtonCancel;
  Ref<Label> Msg, Caption;
  callback cb_ok, cb_cancel;

  FIELDS(MsgBox, Component, ButtonOK, ButtonYes, ButtonCancel, Msg, Caption)
  OPERATIONS(MsgBox, OnClickOK, OnClickCancel)
};

// Lets a template show and hide its object: "treaty:ActiveObject.Disactive".
class ActiveObject : public Component {
 public:
  void Active() { SetActive(true); }
  void Disactive() { SetActive(false); }

  FIELDS(ActiveObject, Component)
  OPERATIONS(ActiveObject, Active, Disactive, SetActive)
};

}  // namespace VuzevaZovazidu::SDK
