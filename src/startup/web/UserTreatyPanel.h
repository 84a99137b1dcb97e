// The terms of use, which a player agrees to before the first sign-in on a device.
#pragma once

#include <functional>

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

class Button;
class Widget;
class WebViewPage;

class UserTreatyPanel : public Component {
 public:
  using Action = std::function<void(Object& panel)>;
  void Open(Action confirm, Action cancel);
  // Whether the box is ticked.
  bool AgreeTreaty() const;

  // Bound in the scene.
  void SetCheckBox();
  void OnOkCallback();
  void OnNoCallback();
  void Close();
  void OnWebLink();

  void enabled() override;

 private:
  void ShowWhetherReady();

  Ref<Widget> Checked;
  // Looks flat until the box is ticked.
  Ref<Button> okButton;
  Ref<WebViewPage> webViewPage;
  Ref<Object> checkBoxRoot;
  bool needCheckBox = true;
  Vec3 localScale{1, 1, 1};
  Action confirm_, cancel_;

  FIELDS(UserTreatyPanel, Component, Checked, okButton, webViewPage, checkBoxRoot, needCheckBox,
         localScale)
  OPERATIONS(UserTreatyPanel, SetCheckBox, OnOkCallback, OnNoCallback, Close, OnWebLink)
};
