// A button that the master data shows or hides for a time.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class Label;
struct InvisibleButtonInformation;

class InvisibleButton : public Component {
 public:
  void SetTimeHint(const std::string& content);

  // Until when it stays.
  Ref<Label> restTime;
  std::string key;

  void created() override;

 protected:
  // Shows or hides the button; null hides it.
  void Apply(const InvisibleButtonInformation* info);

 private:
  FIELDS(InvisibleButton, Component, restTime, key)
};
