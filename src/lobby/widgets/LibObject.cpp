/*
 * Holds one tip for a row, shows its caption and passes the tip to the callback when clicked.
 */
#include "lobby/widgets/LibObject.h"

#include "engine/widgets/Label.h"

REGISTER_COMPONENT(LibObject);

void LibObject::Setup(RecordPtr<TipInformation> tip, Callback callback) {
  info = std::move(tip);
  clickCB = std::move(callback);
  if (label) label->SetText(info->GetCaption());
}

void LibObject::ClickObject() {
  if (info && clickCB) clickCB(*info);
}
