// Shows under a title what has changed: for each of its rows the value before, the value after and
// the difference.
//
//   panel->Setup(title, {{"player_level", 4, 5}, {"ap_now", 0, 57}});
// Source: Gains.cpp
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Label;

class SuccessUI : public Component {
 public:
  struct ParamValue {
    std::string key;
    int before = 0, after = 0;
  };
  struct ParamLabelContent {
    std::string key;
    // Before, after, the difference. Any may be missing, and further ones stay hidden.
    std::vector<Ref<Label>> label;
    Ref<Object> root;
    // Hides the row unless its value rose.
    bool invisibleIfVariationIsZero = true;
    FIELDS(ParamLabelContent, void, key, label, root, invisibleIfVariationIsZero)
  };
  static constexpr size_t PARAM_LABEL_VALID_SIZE = 3;

  void Setup(const std::string& title, const std::vector<ParamValue>& values);
  // With the values that it was last given.
  void Setup(const std::string& title);

  Ref<Label> titleLabel;
  std::vector<ParamLabelContent> paramLabel;

 private:
  void ShowRow(const ParamLabelContent& row) const;

  std::map<std::string, ParamValue> paramValueDic;

  FIELDS(SuccessUI, Component, titleLabel, paramLabel)
};
