// Shows a list of any length with the few cells that are seen and some spare ones. A row that the
// player scrolls out of sight moves to the other side and is filled with the entries of its new
// place. It sits on a child of the object with the scroll view and its clipping panel.
//
// Entry i stands in row i / maxPerLine. Rows run down from the grid's origin, or to the right where
// the scroll view moves horizontally.
#pragma once

#include <functional>
#include <vector>

#include "engine/widgets/WidgetContainer.h"
#include "ui/framework/lists/DataList.h"
#include "ui/framework/lists/ObjectPool.h"

class BaseScrollViewObject;
class Panel;
class ScrollView;
class UIRecycleObjectBase;
class UIRecycleScrollBar;

class UIRecycleGrid : public WidgetContainer {
 public:
  // Draws an entry on a cell, at each fill. The panel is none when only the data changed.
  using SetupFunction = std::function<void(const DataList& datas, int index,
                                           UIRecycleObjectBase& cell, Panel* panel)>;
  // Entries under titles, in their order.
  using Sections = std::vector<std::pair<std::any, DataList>>;

  // Shows a list from its start in copies of the template, which carry a component of the type `t`.
  // `isInitSetting` takes zero as the place where the list begins, in place of where it stands now.
  void CreateScrollView(std::shared_ptr<DataList> datas, const ComponentType& t,
                        SetupFunction setupFunc, bool isInitSetting = false);
  // With a splitePadding above 0 each section begins after such a gap and its first cell carries
  // the title; else the title has a row of its own. Answers the list that came of it.
  std::shared_ptr<DataList> CreateScrollView(const Sections& dict, const ComponentType& t,
                                             SetupFunction setupFunc);
  void ResetToBegin();
  // After entries were changed, added or removed in the list that is shown.
  void RefreshData();
  void ClearAll();
  void Clear();

  void MoveToIndex(int index);
  // Scrolls until that row is the first one seen.
  void MoveRelative(int row);
  int GetCurrentDataIndex() const;
  void RestoreToDataIndex(int dataIndex);
  void UpArrowClick() { MoveRelative(m_lastDataIndex - 1); }
  void DownArrowClick() { MoveRelative(m_lastDataIndex + 1); }

  // The last one first.
  std::vector<BaseScrollViewObject*> GetObjects() const;
  const std::shared_ptr<DataList>& GetDatas() const { return m_datas; }
  // Whether a fill over several frames has come to its end.
  bool IsAsyncLoading() const { return m_isAsyncLoadDone; }
  void RegistHandleUIClass(Component* ui) { m_handleUI = ui; }
  Component* handleUI() const { return m_handleUI.Get(); }

  // Takes the view and the place where the list begins anew at the next list.
  void InvalidatePanel();
  // Destroys every cell.
  void ResetChild();

  // ---- Sections
  bool TryGetTitleData(int row, std::any& title) const;
  // The section that begins there, counted from 0; their number when none does.
  int GetTitleIndex(int row) const;
  bool TryGetNextTitleData(int row, int& nextRow) const;
  bool CheckAllLineDataNull(int row) const;
  float GetSpliteSpaceByIndex(int row) const;
  float GetSplitSpaceByDist(float distance) const;

  // ---- Layout
  float cellLength() { return SetUp(false), CellLength(); }
  float splitePadding() const { return m_splitePadding; }
  Vec2 PlaceOfCell(int row, int position) const;
  std::optional<Rect> WholeArea() const override;
  // Lets the rows follow the panel. The panel calls it at each move; so does who moves it by hand.
  void OnPanelLoopClipMove(Panel& panel);

  int m_cacheNum = 3;  // spare rows beyond those that fit in the view
  Ref<Object> upArrow, downArrow;
  Ref<Object> itemTemplate;
  Ref<UIRecycleScrollBar> scrollBarForView;
  int maxPerLine = 1;
  float cellWidth = 200, cellHeight = 200;
  bool asyncLoad = true;  // the first fill makes one cell per frame
  SetupFunction setupFunc;

  // ---- Counts of rows, for bars and screens to read
  int m_dataArrangeNum = 0;  // of the whole list
  int m_fillCount = 0;       // that fit in the view, rounded up
  int m_floorFillCount = 0;  // and rounded down
  int m_lastDataIndex = 0;   // the first one seen
  float m_maxDistance = 0;   // from where on there is nothing more below

 private:
  using Row = std::vector<Ref<UIRecycleObjectBase>>;
  struct Section {
    int row;
    std::any title;
    bool isEmpty;
    float distance;
  };

  bool SetUp(bool isInitSetting);
  void Show(std::shared_ptr<DataList> datas, const ComponentType& t, SetupFunction setup,
            bool isInitSetting);
  void Count();
  void MakePool();
  void RefreshBar();
  bool IsHorizontal() const;
  float CellLength() const { return IsHorizontal() ? cellWidth : cellHeight; }
  int LineCount(int entries) const;
  int EntryCount() const { return m_datas ? static_cast<int>(m_datas->size()) : 0; }
  // How far the list has been scrolled from its start; 0 beyond that.
  float Distance() const;
  int RowAt(float distance) const;
  void ShowArrow(int row, float distance);
  void OnMoveBack();

  // ---- Cells
  void Park();
  Routine AddItemsAsync();
  // False when all are there.
  bool AddNextItem();
  void AddRemainingItems();
  void AddOneItem(Row& cells, int row);
  // Brings the live rows to where they begin with that one.
  void MoveWindow(int firstRow);
  void MoveGridItem(bool toBack);
  // Stops where the list ends and answers how many cells it filled.
  size_t FillRow(Row& cells, int row, Panel* panel);

  float m_splitePadding = 0;
  Ref<ScrollView> m_scrollView;
  Ref<Panel> m_panel;
  bool m_initiated = false;
  Vec2 m_panelInitPos, m_initOffset;
  const ComponentType* m_loopGridType = nullptr;
  std::shared_ptr<DataList> m_datas;
  std::vector<Section> m_sections;
  Ref<Component> m_handleUI;

  std::vector<Row> m_items;   // live cells, in the order of their rows
  int m_maxArrangeNum = 0;    // rows that are held as live cells
  int m_minIndex = 0;         // the first of them
  int m_forwardCacheNum = 0;  // how many of them lie before the first one seen
  int m_madeCount = 0;

  RoutineHandle m_addItemTimer;
  bool m_isNotNeedAsync = false;
  bool m_isAsyncLoadDone = false;
  Ref<Object> m_poolGo;
  ObjectPool<Ref<Object>> m_itemCOPool;

  FIELDS(UIRecycleGrid, WidgetContainer, m_cacheNum, upArrow, downArrow, itemTemplate,
         scrollBarForView, maxPerLine, cellWidth, cellHeight, asyncLoad, m_splitePadding)
  OPERATIONS(UIRecycleGrid, UpArrowClick, DownArrowClick, MoveToIndex, ResetToBegin)
};
