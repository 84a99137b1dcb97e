/*
 * Keys a list row and, on request, scrolls it to the middle through a centring component that is
 * switched on for the move and off again when it finishes.
 */
#include "ui/framework/lists/BaseScrollViewObject.h"

#include "engine/widgets/CenterOnChild.h"
#include "engine/widgets/ScrollView.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/BaseUITableObject.h"

REGISTER_COMPONENT(BaseScrollViewObject);

void BaseScrollViewObject::SetupUID(const std::string& _uid) {
  uid = _uid;
  GetObject().SetName(uid);
  if (centerObject) centerObject->SetEnabled(false);
  // Only one of the two components may have its flag set, or each SetupUID would call the other
  // without end.
  auto* twin = checkBaseUITableObject ? GetComponent<BaseUITableObject>() : nullptr;
  if (twin) twin->SetupUID(uid);
}

void BaseScrollViewObject::CenterOnThis() {
  const auto* view = BaseScrollView ? BaseScrollView->ScrollView.Get() : nullptr;
  if (!centerObject || !view || !view->ContentCanMove()) return;
  centerObject->SetEnabled(true);
  centerObject->onFinished = [centering = centerObject] {
    if (centering) centering->SetEnabled(false);
  };
  centerObject->CenterOn(GetObject());
}
