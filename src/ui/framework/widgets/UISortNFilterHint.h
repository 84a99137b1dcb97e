// The bar over a list that says how it is sorted and filtered.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class UISortNFilterHint : public Component {
 public:
  std::string sortType;
  // Texts as "RARE_3".
  std::vector<std::string> filterList;
  // All of them must hold, not just one.
  bool isIntersection = false;

 private:
  FIELDS(UISortNFilterHint, Component, sortType, filterList, isIntersection)
};
