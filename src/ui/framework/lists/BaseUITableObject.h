// The base of a BaseUITable's rows; most carry it beside a cell component of their own.
// Source: BaseUITable.cpp
#pragma once

#include <string>

#include "engine/objects/Object.h"

class BaseUITable;

class BaseUITableObject : public Component {
 public:
  // The row's key, which also names the object.
  void SetupUID(const std::string& _uid);
  const std::string& GetUID() const { return uid; }

  Ref<BaseUITable> BaseTable;
  // Passes each uid on to a BaseScrollViewObject on the same object.
  bool checBaseScrollViewObject = false;

 private:
  std::string uid;

  FIELDS(BaseUITableObject, Component, checBaseScrollViewObject)
};
