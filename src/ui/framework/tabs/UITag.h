// The names of a card's or a story's tags, in one label.
// Source: Tags.cpp
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"
#include "masterdata/lobby/TagData.h"

class Label;

class UITag : public Component {
 public:
  void Setup(const TagData::Infos& tags, bool isOverwrite = false);

  Ref<Label> tagLabel;
  // Hidden without tags.
  Ref<Object> tagRoot;
  // Shown whatever the screen says.
  std::vector<int> overwriteIDs;

  void enabled() override;

 private:
  FIELDS(UITag, Component, tagLabel, tagRoot, overwriteIDs)
};
