// The dialog that asks for two lines of text, each under a title of its own.
#pragma once

#include <functional>
#include <string>

#include "ui/framework/screens/UIPopUpInput.h"

struct UIPopUpDoubleInputData : UIPopUpInputData {
  UIPopUpDoubleInputData() = default;
  UIPopUpDoubleInputData(std::string defaultText, std::string value, int limit,
                         TextValidation validation, bool reachLeast, std::string InputTitle,
                         int changeHint = 2, int least = -1)
      : UIPopUpInputData(std::move(defaultText), std::move(value), limit, validation, changeHint,
                         least),
        reachLeast(reachLeast),
        InputTitle(std::move(InputTitle)) {}

  // The least length counts while typing from the start.
  bool reachLeast = false;
  // Shown above the field, and names it in refusals.
  std::string InputTitle;
};

class UIPopUpDoubleInput : public UIPopUp_ {
 public:
  using TextsAction = std::function<void(const std::string& first, const std::string& second)>;
  using Data = UIPopUpDoubleInputData;

  // ---- On the default dialog. Without one, the first confirms two empty texts, the second
  // declines.
  static void Open(const std::string& caption, const std::string& message, TextsAction confirm,
                   const Data& data1, const Data& data2, const std::string& confirmText = {});
  static void Open(const std::string& caption, const std::string& message, TextsAction confirm,
                   Action decline, const Data& data1, const Data& data2,
                   const std::string& confirmText = {}, const std::string& declineText = {});
  // Finds a dialog, or makes it where a parent is given. Empty names mean the default one.
  static UIPopUpDoubleInput* InitUIPopUp(Object* parent, std::string bundleName = {},
                                         std::string assetName = {});

  // ---- The same on this dialog.
  using UIPopUp_::Msg;
  void Msg(const std::string& caption, const std::string& message, TextsAction confirm,
           const Data& data1, const Data& data2, const std::string& confirmText = {});
  void Msg(const std::string& caption, const std::string& message, TextsAction confirm,
           Action decline, const Data& data1, const Data& data2,
           const std::string& confirmText = {}, const std::string& declineText = {});

  void InitialCallback() override;
  void OK() override;
  void CheckChangeFor1() { CheckChange(lines_[0]); }
  void CheckChangeFor2() { CheckChange(lines_[1]); }

  Ref<Label> Input1Title;
  Ref<InputField> Input1;
  Ref<Label> Input2Title;
  Ref<InputField> Input2;
  Ref<Object> ErrorGameObject;
  Ref<Label> ErrorCaption;

 private:
  struct Line {
    Ref<InputField> input;
    Data data;
    void CheckReachLeast();
  };
  void InitializeInput(TextsAction confirm, const Data& data1, const Data& data2);
  void CheckChange(Line& line);
  bool IsSizeOk(Line& line, bool isTyping);
  // Says what is wrong until it is mended.
  bool AreSizesOk(bool isTyping);

  Line lines_[2];
  TextsAction callbackOk_;

  FIELDS(UIPopUpDoubleInput, UIPopUp_, Input1Title, Input1, Input2Title, Input2, ErrorGameObject,
         ErrorCaption)
  OPERATIONS(UIPopUpDoubleInput, CheckChangeFor1, CheckChangeFor2)
};
