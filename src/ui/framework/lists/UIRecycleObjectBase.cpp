/*
 * Binds one recycled cell to an entry of the list. The grid calls SetGrid first, then FillItem at
 * each new place; UpdateItem repeats the last fill with no panel, after the entry itself has
 * changed.
 */
#include "ui/framework/lists/UIRecycleObjectBase.h"

#include "engine/loop/FrameLoop.h"
#include "ui/framework/lists/UIEventNotifyHelper.h"
#include "ui/framework/lists/UIRecycleGrid.h"

REGISTER_COMPONENT(UIRecycleObjectBase);

void UIRecycleObjectBase::SetGrid(UIRecycleGrid& grid) { m_grid = grid; }

Component* UIRecycleObjectBase::handleUI() const { return m_grid ? m_grid->handleUI() : nullptr; }

void UIRecycleObjectBase::SetFirstItemData(std::shared_ptr<DataList> datas, int index) {
  m_datas = std::move(datas);
  m_index = index;
}

void UIRecycleObjectBase::FillItem(std::shared_ptr<DataList> datas, int index, int gridIndex,
                                   int lineIndex, Panel* panel) {
  if (m_grid->setupFunc) {
    // One entry that cannot be drawn leaves the others alone.
    FrameLoop::Guard([&] { m_grid->setupFunc(*datas, index, *this, panel); },
                     [this] { return GetObject().Path() + " (cell)"; });
  }
  m_datas = datas;
  m_index = index;
  SetItemPositionByIndex(gridIndex, lineIndex);
  // This also clears what the setup function has just set on the cell's own object; listeners on
  // its children stay.
  UIEventNotifyHelper::UnRegistUIButton(GetObject());
  // TryGetTitleData leaves its argument alone where no section begins, so an old title would
  // linger.
  m_titleData.reset();
  if (lineIndex == 0) m_grid->TryGetTitleData(gridIndex, m_titleData);
  // Empty entries that fill up a line are hidden, but a first cell with a title stays visible even
  // if its section is empty.
  SetActive((*datas)[static_cast<size_t>(index)].has_value() || m_titleData.has_value());
}

bool UIRecycleObjectBase::UpdateItem() {
  if (!IsIndexExit()) return false;
  FillItem(m_datas, m_index, m_gridIndex, m_lineIndex, nullptr);
  return true;
}

bool UIRecycleObjectBase::IsIndexExit() const {
  return m_datas && m_index < static_cast<int>(m_datas->size());
}

void UIRecycleObjectBase::SetItemPositionByIndex(int gridIndex, int lineIndex) {
  m_gridIndex = gridIndex;
  m_lineIndex = lineIndex;
  const Vec2 place = m_grid->PlaceOfCell(gridIndex, lineIndex);
  GetObject().SetPosition({place.x, place.y, 0});
}
