// One batch of an item that expires, with its last day.
#pragma once

#include <memory>

#include "ui/framework/lists/BaseScrollViewObject.h"

class Label;
class UITemplateCard;
struct Item;

class UIItemAsset : public BaseScrollViewObject {
 public:
  void Setup(std::shared_ptr<Item> item);

  Ref<UITemplateCard> stuffCard;
  Ref<Label> timeLabel;

 private:
  FIELDS(UIItemAsset, BaseScrollViewObject, stuffCard, timeLabel)
};
