// Makes one group of a list of toggles, each with its key.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Toggle;

class UIToggleKeyGroup : public Component {
 public:
  int group = 0;
  std::vector<std::string> key;
  std::vector<Ref<Toggle>> list;

  void started() override;

 private:
  FIELDS(UIToggleKeyGroup, Component, group, key, list)
};
