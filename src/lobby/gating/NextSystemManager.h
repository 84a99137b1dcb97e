// Tells the player which feature opens next, and what it takes. Hidden once all have opened.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"
#include "masterdata/lobby/NextData.h"

class HelpPage;
class Label;

class NextSystemManager : public Component {
 public:
  void ProcessingData();
  void RefreshUI();
  void TriggerUnlockHintPopup();
  void TriggerHelperPopup();

  int currentNextID = -1;
  std::string nextHint;
  bool nextHintIsSingleLine = true;
  RecordPtr<NextInformation> currentNextInfo;
  Ref<Sprite> icon_next;
  Ref<Label> name_next, info_next, unlockHint_next;
  Ref<HelpPage> helperPage;

  void frame() override;

 private:
  FIELDS(NextSystemManager, Component, nextHintIsSingleLine, icon_next, name_next, info_next,
         unlockHint_next, helperPage)
  OPERATIONS(NextSystemManager, TriggerUnlockHintPopup, TriggerHelperPopup)
};
