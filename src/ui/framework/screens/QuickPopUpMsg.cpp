/*
 * Resolves the title and message, then opens the message box with callbacks that fire this
 * component's event lists. The flag useNoCallback decides whether a second button is passed.
 */
#include "ui/framework/screens/QuickPopUpMsg.h"

#include "core/texts/Caption.h"
#include "engine/objects/Object.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(QuickPopUpMsg);

void QuickPopUpMsg::TriggerPopUpMsg() {
  const auto text = [](const std::string& key) {
    // "#Hello" shows "Hello"; a key without the mark is looked up as a caption.
    return key.starts_with('#') ? key.substr(1) : Caption::Get(key);
  };
  // The box may outlive this component; the Ref then is empty and a press does nothing.
  const auto invoke = [self = Ref<QuickPopUpMsg>(this)](EventList QuickPopUpMsg::*event) {
    return [self, event] {
      if (self) ((*self).*event).Invoke(self->GetObject());
    };
  };
  if (useNoCallback) {
    UIPopUp_::Open(text(titleKey), text(msgKey), invoke(&QuickPopUpMsg::yseCallback),
                   invoke(&QuickPopUpMsg::noCallback), yesKey, noKey);
  } else {
    UIPopUp_::Open(text(titleKey), text(msgKey), invoke(&QuickPopUpMsg::yseCallback), yesKey);
  }
}
