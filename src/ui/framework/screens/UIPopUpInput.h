// The dialog that asks for one line of text.
#pragma once

#include <functional>
#include <string>

#include "engine/input/TextEdit.h"
#include "ui/framework/screens/UIPopUp_.h"

class InputField;

// What may be typed. Lengths count in UTF-16 units; 0 or less means any.
struct UIPopUpInputData {
  UIPopUpInputData() = default;
  UIPopUpInputData(std::string defaultText, std::string value, int limit, TextValidation validation,
                   int changeHint = 2, int least = -1)
      : defaultText(std::move(defaultText)),
        value(std::move(value)),
        limit(limit),
        least(least),
        validation(validation),
        changeHint(changeHint) {}

  // Shown while the field is empty.
  std::string defaultText;
  std::string value;
  int limit = -1, least = -1;
  TextValidation validation = TextValidation::None;
  // 0 says that it cannot be changed later, 1 that it can, anything else nothing.
  int changeHint = 2;
};

class UIPopUpInput : public UIPopUp_ {
 public:
  using TextAction = std::function<void(const std::string& text)>;

  // ---- On the default dialog. Without one, the first confirms an empty text, the second declines.
  static void Open(const std::string& caption, const std::string& message, TextAction confirm,
                   const UIPopUpInputData* data = nullptr, const std::string& confirmText = {});
  static void Open(const std::string& caption, const std::string& message, TextAction confirm,
                   Action decline, const UIPopUpInputData* data = nullptr,
                   const std::string& confirmText = {}, const std::string& declineText = {});
  // Finds a dialog, or makes it where a parent is given. Empty names mean the default one.
  static UIPopUpInput* InitUIPopUp(Object* parent, std::string bundleName = {},
                                   std::string assetName = {});

  // ---- The same on this dialog.
  using UIPopUp_::Msg;
  void Msg(const std::string& caption, const std::string& message, TextAction confirm,
           const UIPopUpInputData* data, const std::string& confirmText = {});
  void Msg(const std::string& caption, const std::string& message, TextAction confirm,
           Action decline, const UIPopUpInputData* data, const std::string& confirmText = {},
           const std::string& declineText = {});

  void InitialCallback() override;
  // Takes the text when it is long and short enough; otherwise the dialog stays and says why.
  void OK() override;
  // While the player types: a text counts as too short only after it was long enough once, or was
  // refused.
  void CheckChange();

  Ref<InputField> Input;
  // Shown anew at each refusal.
  Ref<Object> ErrorGameObject;
  Ref<Label> ErrorCaption, ChangeHint;

 private:
  void InitializeInput(TextAction confirm, const UIPopUpInputData* data);
  void CheckReachLeast();
  // Says what is wrong until it is mended.
  bool IsSizeOk(bool isTyping);

  int limit_ = -1, least_ = -1;
  bool reachLeast_ = false;
  TextAction callbackOk_;

  FIELDS(UIPopUpInput, UIPopUp_, Input, ErrorGameObject, ErrorCaption, ChangeHint)
  OPERATIONS(UIPopUpInput, CheckChange)
};
