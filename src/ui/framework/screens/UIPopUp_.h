// The message box. Each scene has one at most, which its controller registers; anyone shows a
// notice or asks a question through the static operations:
//
//   UIPopUp_::Open(Caption::Get("uipop_system"), Caption::Get("error_connect"), [] { Retry(); });
//
// A new request takes the place of one that still waits for its answer.
#pragma once

#include <functional>
#include <string>

#include "ui/framework/screens/UIViewAnimate.h"

class Label;
enum class TextAlign : uint8_t;

class UIPopUp_ : public UIViewAnimate {
 public:
  using Action = std::function<void()>;

  // ---- The scene's own. Where there is none, the call goes on at once: a notice counts as
  // confirmed, a question as declined.
  static void Open(const std::string& caption, const std::string& message, Action confirm,
                   const std::string& confirmText = {});
  static void Open(const std::string& caption, const std::string& message, Action confirm,
                   Action decline, const std::string& confirmText = {},
                   const std::string& declineText = {});
  // Without any button, until Close.
  static void Open(const std::string& caption, const std::string& message);
  static void Close();
  // Until the next answer.
  static void SetMsgAlignment(TextAlign alignment);

  // Makes `dialog` the scene's own, or with a parent one from the content packages.
  static void InitUIPopUp(Object* parent, UIPopUp_* dialog = nullptr);
  static inline Ref<UIPopUp_> ins;

  // ---- The same on this dialog.
  void Msg(const std::string& caption, const std::string& message);
  void Msg(const std::string& caption, const std::string& message, Action confirm,
           const std::string& confirmText = {});
  void Msg(const std::string& caption, const std::string& message, Action confirm, Action decline,
           const std::string& confirmText = {}, const std::string& declineText = {});
  void UpdateMsgAlignment(TextAlign alignment);

  // ---- The steps of these.
  virtual void InitButton();
  virtual void InitialCallback();
  virtual void UnifiedCaption(const std::string& text);
  virtual void UnifiedMsg(const std::string& text);
  // The player's answers.
  virtual void OK();
  virtual void No();
  virtual void ForceClose();
  virtual void CompleteUIPopUp();
  static std::string GetLanguage(const std::string& text, const std::string& captionID);

  Ref<Label> Caption, Message;
  // The invisible ones are shown together with their button.
  Ref<Object> ButtonOK, InvisibleOK, ButtonYes, ButtonNo, InvisibleNo;
  Ref<Label> LabelOK, LabelYes, LabelNo;
  Action callbackOk, callbackNo;

 protected:
  // Takes over the texts and forgets the last request.
  void Prepare(const std::string& caption, const std::string& message);
  void ShowDecline(Action decline, const std::string& declineText);
  // Hides the dialog, so that the answer's callback may use it again at once.
  void Answer(Action callback);

 private:
  FIELDS(UIPopUp_, UIViewAnimate, Caption, Message, ButtonOK, InvisibleOK, ButtonYes, ButtonNo,
         InvisibleNo, LabelOK, LabelYes, LabelNo)
  OPERATIONS(UIPopUp_, OK, No, ForceClose)
};
