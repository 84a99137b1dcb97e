// How often something can still be done today.
#pragma once

#include "engine/objects/ComponentType.h"
#include "masterdata/quests/DefPointData.h"

// Declares a component that shows the uses left and the limit for the type set in its fields.
class Label;

class UIPlayLog : public Component {
 public:
  void RefreshUI();

  DefPointData::Type type = DefPointData::Type::none;
  // Either may be absent. `playLog_now` gets what is left, not what has been used.
  Ref<Label> playLog_now, playLog_max;

  void created() override;
  void enabled() override;

 private:
  RecordPtr<DefPointInformation> pointInfo;

  FIELDS(UIPlayLog, Component, type, playLog_now, playLog_max)
  OPERATIONS(UIPlayLog, RefreshUI)
};
