// The dialog that lets the player choose one of several things, or none of them.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/framework/screens/UIPopUp_.h"

class BaseUITable;

struct UIPopUpOptionData {
  // The text itself.
  std::string option_langKey;
  std::function<void(int index)> clickCallback;
};

class UIPopUpOptions : public UIPopUp_ {
 public:
  using Options = std::vector<UIPopUpOptionData>;

  // On the scene's own dialog; without one the choice counts as declined.
  static void Open(const std::string& caption, const std::string& message, Options options,
                   Action decline, const std::string& declineText = {});
  static void InitUIPopUp(Object* parent, UIPopUpOptions* dialog = nullptr);
  static inline Ref<UIPopUpOptions> ins;

  // Shown once its rows are there.
  using UIPopUp_::Msg;
  void Msg(const std::string& caption, const std::string& message, Options options, Action decline,
           const std::string& declineText = {});

  Ref<BaseUITable> option_uiTable;

 private:
  Routine ShowOptions(Options options);
  void Choose(const UIPopUpOptionData& option, int index);

  // Of the latest request, so that an earlier one that still fills its rows gives way.
  int request_ = 0;

  FIELDS(UIPopUpOptions, UIPopUp_, option_uiTable)
};

class UIPopUpOptions_selection : public Component {
 public:
  void Setup(int index, std::function<void(int index)> clickCB, const std::string& text);
  void ClickThis();

  Ref<Label> label;

 private:
  int index_ = -1;
  std::function<void(int index)> clickCB_;

  FIELDS(UIPopUpOptions_selection, Component, label)
  OPERATIONS(UIPopUpOptions_selection, ClickThis)
};
