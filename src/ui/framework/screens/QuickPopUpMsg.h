// Opens the message box from a control of an authored screen.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/objects/EventList.h"

class QuickPopUpMsg : public Component {
 public:
  void TriggerPopUpMsg();

  // Ids of captions, or texts after a "#".
  std::string titleKey, msgKey;
  EventList yseCallback;
  // Texts of the buttons; empty for the usual ones.
  std::string yesKey;
  bool useNoCallback = false;
  EventList noCallback;
  std::string noKey;

 private:
  FIELDS(QuickPopUpMsg, Component, titleKey, msgKey, yseCallback, yesKey, useNoCallback, noCallback,
         noKey)
  OPERATIONS(QuickPopUpMsg, TriggerPopUpMsg)
};
