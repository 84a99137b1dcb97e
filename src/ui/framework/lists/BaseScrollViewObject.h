// The base of every row of a list, whether each entry has a row of its own or the rows are used
// again while the player scrolls.
#pragma once

#include <string>

#include "ui/framework/lists/UIRecycleObjectBase.h"

class BaseScrollView;
class CenterOnChild;

class BaseScrollViewObject : public UIRecycleObjectBase {
 public:
  // The row's key. It also names the object, and lists sort their rows by name.
  void SetupUID(const std::string& _uid);
  const std::string& GetUID() const { return uid; }
  // Scrolls the list until this row stands in its middle.
  void CenterOnThis();

  // Passes each uid on to a BaseUITableObject on the same object.
  bool checkBaseUITableObject = false;
  Ref<CenterOnChild> centerObject;
  // The list that owns the row; none while the rows are used again.
  Ref<::BaseScrollView> BaseScrollView;

 private:
  std::string uid;

  FIELDS(BaseScrollViewObject, UIRecycleObjectBase, checkBaseUITableObject, centerObject)
  OPERATIONS(BaseScrollViewObject, CenterOnThis)
};
