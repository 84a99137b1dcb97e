// The lighter bar of tabs: a copy of a template for each entry. A feature derives its own entries
// and its own tab, which draws them in UpdateDisplay and hears clicks through AddOnClickListener.
//
//   { "include": "interface/tab-strip", "name": "kinds", "UITabVer2": { "tabPrefab": "tab" },
//     "with": { "tab": { "EquipmentTypeTab": { "selectingObject": "chosen" } } } }
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/values/Signal.h"

class Arrangement;
class Label;

struct IUITabVer2Data {
  virtual ~IUITabVer2Data() = default;
};

class UITabObjectVer2 : public Component {
 public:
  using Listener = std::function<void(UITabObjectVer2& tab)>;

  const std::shared_ptr<IUITabVer2Data>& GetData() const { return data; }
  virtual void Setup(std::shared_ptr<IUITabVer2Data> data);
  virtual void ClickTab() { onClick(*this); }
  virtual void SetSelectState(bool isSelecting);
  virtual void UpdateDisplay();
  // The number takes the listener off again.
  virtual int AddOnClickListener(Listener listener) { return onClick.Add(std::move(listener)); }
  virtual void RemoveOnClickListener(int number) { onClick.Remove(number); }

  // Shown while the tab is the chosen one.
  Ref<Object> selectingObject;

 protected:
  std::shared_ptr<IUITabVer2Data> data;
  bool isSelecting = false;

 private:
  Signal<UITabObjectVer2&> onClick;

  FIELDS(UITabObjectVer2, Component, selectingObject)
  OPERATIONS(UITabObjectVer2, ClickTab)
};

class UITabVer2 : public Component {
 public:
  using DataList = std::vector<std::shared_ptr<IUITabVer2Data>>;

  // Tabs that are left over hide.
  void Initialize(DataList dataList);
  void ClickTabCallback(UITabObjectVer2& clicked);

  Ref<Arrangement> table;
  Ref<UITabObjectVer2> tabPrefab;
  bool clickFirstOnEnable = false;

  std::vector<Ref<UITabObjectVer2>> tabObjectList;
  DataList tabDataList;

  void enabled() override;

 private:
  void AddTab();

  FIELDS(UITabVer2, Component, table, tabPrefab, clickFirstOnEnable)
};

// The least that a tab can be: its screen sets the members, and then shows it.
class UITabObject_light : public Component {
 public:
  void OnClk();

  Ref<Label> valueLabel;
  Ref<Object> isSelectThis;
  bool isThis = false;
  std::string key;
  std::function<void(const std::string& key)> cb;

  void enabled() override;

 private:
  FIELDS(UITabObject_light, Component, valueLabel, isSelectThis)
  OPERATIONS(UITabObject_light, OnClk)
};
