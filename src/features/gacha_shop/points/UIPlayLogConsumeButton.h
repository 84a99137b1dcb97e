// Opens the dialog for one more use. The screen that holds it says of what.
#pragma once

#include <functional>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "masterdata/quests/DefPointData.h"

// Ties a screen to the dialog for one more use: the screen calls `Setup` with the parameters and a
// callback, a tap opens the dialog, and the callback follows a purchase.
class UIPlayLogConsumeButton : public Component {
 public:
  using Action = std::function<void()>;

  void Setup(std::vector<int> paramList, Action cb);
  void RecoverPoint();
  RecordPtr<DefPointInformation> GetInfo() const { return defPointInfo; }
  void RecoverCallback();

  // Must be set before `Setup`, which looks up the entry by it.
  DefPointData::Type type = DefPointData::Type::none;
  std::vector<int> paramList;
  Action recoverCB;
  // Stays false after `Setup` when the type has no entry. Disabling clears it, and only another
  // `Setup` sets it again.
  bool isInitializeFinished = false;

  void disabled() override { isInitializeFinished = false; }

 private:
  RecordPtr<DefPointInformation> defPointInfo;

  FIELDS(UIPlayLogConsumeButton, Component, type)
  OPERATIONS(UIPlayLogConsumeButton, RecoverPoint)
};
