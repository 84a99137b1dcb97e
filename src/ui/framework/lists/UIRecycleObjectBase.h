// The base of every cell of a long list. Such a cell is used again for other entries while the
// player scrolls, so whatever it shows is set anew at each fill.
#pragma once

#include "engine/objects/Object.h"
#include "ui/framework/lists/DataList.h"

class Panel;
class UIRecycleGrid;

class UIRecycleObjectBase : public Component {
 public:
  // A new cell grows to its size.
  bool InitPopupAnimation = true;

  UIRecycleGrid* grid() const { return m_grid.Get(); }
  void SetGrid(UIRecycleGrid& grid);
  // The screen that owns the grid.
  Component* handleUI() const;
  // Row and place in the row at the last fill.
  int gridIndex() const { return m_gridIndex; }
  int lineIndex() const { return m_lineIndex; }
  // The section's title on the first cell of a section, else empty.
  const std::any& titleData() const { return m_titleData; }

  virtual void SetFirstItemData(std::shared_ptr<DataList> datas, int index);
  // Where a new cell finds its widgets.
  virtual void InitItem() {}
  // Lets the list's owner draw the entry, then takes the cell's place and clears its listeners.
  virtual void FillItem(std::shared_ptr<DataList> datas, int index, int gridIndex, int lineIndex,
                        Panel* panel);
  // Draws the present entry anew; false when the list has become too short for it.
  bool UpdateItem();
  bool IsIndexExit() const;
  void SetItemPositionByIndex(int gridIndex, int lineIndex);

 private:
  Ref<UIRecycleGrid> m_grid;
  std::shared_ptr<DataList> m_datas;
  int m_index = 0;
  std::any m_titleData;
  int m_gridIndex = 0, m_lineIndex = 0;

  FIELDS(UIRecycleObjectBase, Component, InitPopupAnimation)
};
