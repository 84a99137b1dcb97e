// A bar of tabs, which are the rows of a scroll list or of a table. It is built once, so that the
// chosen tab outlasts the closing of its screen.
//
//   { "include": "interface/tab-bar", "name": "tabs",
//     "with": { "tab": { "UITabObject": { "displayType": "task" } } } }
//
//   uiTab->Initialize("TaskPanel", [this] { Fill(uiTab->activeTab); });
//
// The configuration switches a tab off with "uitab_state_" + the cell's type + "_" + its name = 1.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "ui/framework/sorting/SortOrder.h"

class BaseScrollView;
class BaseUITable;
class UITabObject;

class UITab : public Component {
 public:
  using Action = std::function<void()>;
  // Lets the screen decorate a tab.
  using SetupTab = std::function<void(UITabObject& tab, const std::string& name)>;

  // The tabs that screens of that type have. `cb` is told when the tab or the order changes.
  void Initialize(const std::string& displayType, Action cb, SetupTab setupTabCB = {});
  // The screen's own tabs; other ones than before build the bar anew. It begins on the first, or
  // where it descends on the last.
  void Initialize(const std::string& displayType, std::vector<std::string> tabList, bool ascending,
                  Action cb, SetupTab setupTabCB = {});
  void SetForceInitialize() { isInitialize = false; }
  bool IsInitializeFinished() const { return isInitialize; }

  void SelectTabCB(const std::string& tab);
  void ChangeOrder();
  // After the screen has set `activeTab` itself.
  void RefreshTabSelection();
  void RefreshOrderUI();

  // Scrolls back to the start at each change, and not only when it is built.
  bool isToTop = true;
  Ref<Sprite> order_ascending, order_descending;
  // One of the two.
  Ref<BaseScrollView> scrollView;
  Ref<BaseUITable> uiTable;

  bool isInitialize = false;
  std::string displayType;
  std::vector<std::string> tabList;
  std::string activeTab;
  SortOrder order = SortOrder::ASCENDING;

 private:
  void Rebuild();
  Routine RefreshTabUI();
  Routine SetupScrollView();
  Routine SetupUITable();
  // False when the row is not to be shown.
  bool SetupCell(int index, const std::string& name, Object& row);

  bool isDynamicTabList = false;
  RoutineHandle rebuild_;
  Action okCB;
  SetupTab setupTabCallback;

  FIELDS(UITab, Component, isToTop, order_ascending, order_descending, scrollView, uiTable)
  OPERATIONS(UITab, ChangeOrder)
};
