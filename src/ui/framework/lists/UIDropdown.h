// A button that shows what is chosen, and a menu of any length that drops from it.
//
//   { "include": "interface/dropdown", "name": "areas" }
//
//   areas->Setup({{"Lantern Quay", 1, [this](const std::any& id) { Go(std::any_cast<int>(id)); }}},
//   0);
#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ui/framework/lists/BaseScrollViewObject.h"

class Label;
class UIDropdown;

class UIDropdownItem : public BaseScrollViewObject {
 public:
  struct Data {
    std::string name;
    // Handed back when the entry is chosen.
    std::any data;
    std::function<void(const std::any& data)> selectCallback;
  };

  void Setup(Data entry, UIDropdown& menu);
  const Data& ItemData() const { return entry_; }
  // Unlike other cells it goes on listening.
  void FillItem(std::shared_ptr<DataList> datas, int index, int gridIndex, int lineIndex,
                Panel* panel) override;

  Ref<Label> valueLabel;

 private:
  Data entry_;
  Ref<UIDropdown> menu_;

  FIELDS(UIDropdownItem, BaseScrollViewObject, valueLabel)
};

class UIDropdown : public Component {
 public:
  // Chooses the entry of that index, which must be one of them unless there are none.
  void Setup(std::vector<UIDropdownItem::Data> entries, int firstIndex);
  void Select(UIDropdownItem::Data entry);
  void Show();
  void Close();

  virtual void Highlight(Object* item, bool instant = false);
  virtual void OnItemHover(Object& item, bool isOver);
  virtual void OnItemPress(Object& item, bool isPressed);
  virtual void OnItemClick(Object& item);

  // A recycling list.
  Ref<BaseScrollView> menuScrollView;
  // Any of these may be missing.
  Ref<Label> currentValueLabel;
  Ref<Object> dropdownObject;
  // Moves onto the entry under the pointer.
  Ref<Object> highlightObject;

  std::vector<UIDropdownItem::Data> itemDataList;

 private:
  void FillMenu();

  // Where the marker waits while it is on no entry.
  Ref<Object> highlightHome_;

  FIELDS(UIDropdown, Component, menuScrollView, currentValueLabel, dropdownObject, highlightObject)
  OPERATIONS(UIDropdown, Show, Close)
};
