// Tells the player why they must sign in again, and takes them back to the title.
#pragma once

#include <string>

#include "core/scenes/MySceneManager.h"
#include "engine/objects/ComponentType.h"

class Label;
class UIPopUp_;

class ForceReLoginMode : public Component {
 public:
  // Set by whoever sends the player here.
  static inline std::string reason;
  static inline MySceneManager::Type GoScene = MySceneManager::Type::NONE;

  void ClickOK();
  void created() override;

 private:
  Routine LeaveForTitle();

  Ref<UIPopUp_> MsgBox;
  Ref<Label> title, msg;
  FIELDS(ForceReLoginMode, Component, MsgBox, title, msg)
  OPERATIONS(ForceReLoginMode, ClickOK)
};
