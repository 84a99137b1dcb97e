// A tip in the list of all tips.
#pragma once

#include <functional>

#include "masterdata/lobby/TipData.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Label;

class LibObject : public BaseScrollViewObject {
 public:
  using Callback = std::function<void(const TipInformation& tip)>;

  // The tip must not be null where there is a label, as its caption is read at once. Calling it
  // again replaces both tip and callback.
  void Setup(RecordPtr<TipInformation> tip, Callback callback);
  void ClickObject();

  Ref<Label> label;
  RecordPtr<TipInformation> info;
  // While this is empty, a click does nothing.
  Callback clickCB;

 private:
  FIELDS(LibObject, BaseScrollViewObject, label)
  OPERATIONS(LibObject, ClickObject)
};
