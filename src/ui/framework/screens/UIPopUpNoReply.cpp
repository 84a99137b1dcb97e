/*
 * Shows a toast by filling the message box without buttons and playing its opening animation.
 */
#include "ui/framework/screens/UIPopUpNoReply.h"

#include "engine/Singleton.h"
#include "ui/framework/screens/DialogStore.h"

REGISTER_COMPONENT(UIPopUpNoReply);

UIPopUpNoReply* UIPopUpNoReply::InitUIPopUp(Object* parent, std::string bundleName,
                                            std::string assetName) {
  return Singleton<DialogStore<UIPopUpNoReply>>().Find(
      parent, DialogAsset(std::move(bundleName), std::move(assetName), "2_lobby_popupNoReply"));
}

void UIPopUpNoReply::Quick(const std::string& message) {
  if (UIPopUpNoReply* toast = InitUIPopUp(nullptr)) toast->QuickMsg(message);
}

void UIPopUpNoReply::QuickMsg(const std::string& message) {
  Msg({}, message);
  // Plays the animation from its beginning for each message, also when the toast of the previous
  // one is still on show.
  ResetAnimate();
}
