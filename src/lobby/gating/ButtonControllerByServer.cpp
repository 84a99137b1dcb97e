/*
 * Each time it is enabled, the button fetches the record for its key, lets the base class show or
 * hide it by that record, and then loads the picture. The kept record also supplies the message
 * box.
 */
#include "lobby/gating/ButtonControllerByServer.h"

#include "core/texts/Localizer_Widget2D.h"
#include "engine/objects/Object.h"
#include "model/ClientData.h"
#include "model/features/ButtonControllerDataByServer.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(ButtonControllerByServer);

void ButtonControllerByServer::enabled() {
  controllerData = ClientData::instance().GetButtonControllerData(key);
  Apply(controllerData.get());
  if (!picture) return;
  picture->SetActive(GetObject().IsActiveSelf());
  // Apply hides the button when there is no record, so this return also guards the uses of
  // controllerData below.
  if (!GetObject().IsActiveSelf()) return;
  picture->bundleName = controllerData->pictrue_bundleName;
  picture->assetName = controllerData->pictrue_assetName;
  picture->LoadLocalizer2D();
}

void ButtonControllerByServer::ShowMessageBox() {
  if (!controllerData) return;
  UIPopUp_::Open(controllerData->GetPopupTitle(), controllerData->GetPopupMsg(), [] {});
}
