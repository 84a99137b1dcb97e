// The screen that shows what the player has been given.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "masterdata/items/Stuff.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Label;

class UIRewardRes : public UIViewFlow {
 public:
  using Action = std::function<void()>;

  // The title is the id of a caption; an empty one leaves the title as it is. Without a list the
  // screen closes at once.
  virtual void Setup(const std::string& titleKey, const std::vector<Stuff>* list, Action close = {},
                     Action ok = {});
  void Close() override;
  // Leaves without the close callback.
  virtual void OK();
  virtual void ClearList();

  Ref<Label> title;
  Ref<BaseScrollView> scrollView;
  std::string uidFormat = "{0:0000}";
  Action okCB;

 protected:
  virtual Routine ShowList(std::vector<Stuff> list);

 private:
  // Grows with each list and each closing, so that an earlier list stops where it is.
  int request_ = 0;

  FIELDS(UIRewardRes, UIViewFlow, title, scrollView, uidFormat)
  OPERATIONS(UIRewardRes, OK)
};
