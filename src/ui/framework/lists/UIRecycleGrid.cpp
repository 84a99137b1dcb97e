/*
 * Keeps a window of live rows over a longer list and refills them as the player scrolls. Showing a
 * list runs SetUp, Clear, then ResetToBegin, which counts the rows, hooks the panel's clip moves
 * and makes the first cells, at once or one per frame. From then on OnPanelLoopClipMove turns the
 * scrolled distance into a first row, and MoveWindow rotates m_items and refills the rows that
 * changed sides. m_items[i] stands for row m_minIndex + i; the window and the refills rest on
 * that. Cells no longer needed go back to a pool.
 */
#include "ui/framework/lists/UIRecycleGrid.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/widgets/Areas.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/lists/UIEventNotifyHelper.h"
#include "ui/framework/lists/UIRecycleScrollBar.h"

REGISTER_COMPONENT(UIRecycleGrid);

namespace {
constexpr float kPopSeconds = 0.15f;
constexpr float kBackStrength = 8;
// Of a cell: what may be out of sight while the list still counts as seen to its end.
constexpr float kHiddenRest = 0.05f;

// Negative values become 0, and huge ones are cut at 1e9 so that the conversion to int cannot
// overflow.
int ClampedIndex(float value) { return static_cast<int>(std::clamp(value, 0.0f, 1e9f)); }
}  // namespace

// ---- What is shown

bool UIRecycleGrid::SetUp(bool isInitSetting) {
  // Once this has succeeded, later calls change nothing until InvalidatePanel, so their
  // isInitSetting has no effect. A failed attempt leaves m_initiated false and the next list tries
  // again.
  if (m_initiated) return true;
  const Object* holder = GetObject().Parent();
  m_scrollView = holder ? holder->Get<ScrollView>() : nullptr;
  if (!m_scrollView) return LogError("No ScrollView"), false;
  m_panel = m_scrollView->GetPanel();
  if (!m_panel) return LogError(holder->Path() + " has no panel"), false;
  if (!InterfaceRoot::First()) throw std::runtime_error("A list needs an interface root.");

  // This position is the zero from which Distance measures and to which ResetToBegin and
  // OnMoveBack return.
  m_panelInitPos = isInitSetting ? Vec2() : holder->Position().XY();
  m_initOffset = isInitSetting ? Vec2() : m_panel->ClipOffset();
  if (itemTemplate) itemTemplate->SetActive(false);
  if (scrollBarForView) scrollBarForView->Setup(m_scrollView.Get());
  return m_initiated = true;
}

void UIRecycleGrid::CreateScrollView(std::shared_ptr<DataList> datas, const ComponentType& t,
                                     SetupFunction setup, bool isInitSetting) {
  // Sections of an earlier list would otherwise still add gaps and titles to this one.
  m_sections.clear();
  Show(std::move(datas), t, std::move(setup), isInitSetting);
}

std::shared_ptr<DataList> UIRecycleGrid::CreateScrollView(const Sections& dict,
                                                          const ComponentType& t,
                                                          SetupFunction setup) {
  auto list = std::make_shared<DataList>();
  const size_t perLine = static_cast<size_t>(std::max(maxPerLine, 1));
  // Fills the last line up with empty entries so that the next section starts on a row of its own:
  // with 3 per line, 4 entries grow to (4 + 2) / 3 * 3 = 6. FillItem hides the cells of such
  // entries.
  auto endLine = [&] { list->resize((list->size() + perLine - 1) / perLine * perLine); };
  const bool hasGaps = m_splitePadding > 0;
  m_sections.clear();
  for (const auto& [title, entries] : dict) {
    const int row = static_cast<int>(list->size() / perLine);
    const float gaps = m_splitePadding * static_cast<float>(m_sections.size() + 1);
    // The distance includes the section's own gap. With rows of 100 and gaps of 20, a second
    // section at row 2 gets 200 + 40 = 240. cellLength() is called, not CellLength(), because the
    // direction is known only after SetUp, which has not run yet for a first list.
    m_sections.push_back(
        {row, title, hasGaps && entries.empty(), cellLength() * static_cast<float>(row) + gaps});
    if (!hasGaps) {
      list->push_back(title);
      endLine();
    }
    list->insert(list->end(), entries.begin(), entries.end());
    // One empty entry gives an empty section a row; without it the next section would begin at the
    // same row.
    if (hasGaps && entries.empty()) list->emplace_back();
    endLine();
  }
  Show(list, t, std::move(setup), false);
  return list;
}

void UIRecycleGrid::Show(std::shared_ptr<DataList> datas, const ComponentType& t,
                         SetupFunction setup, bool isInitSetting) {
  // The sections are already written at this point, which is why Clear leaves them alone. A
  // missing list or template is only logged: AddNextItem then makes no cells.
  if (!SetUp(isInitSetting)) return;
  if (!datas) LogError("binding null");
  if (!itemTemplate) LogError("template null");
  setupFunc = std::move(setup);
  // Only the address is kept, so the type must live as long as the grid makes cells from it.
  m_loopGridType = &t;
  Clear();
  m_datas = std::move(datas);
  ResetToBegin();
  RefreshBar();
}

void UIRecycleGrid::Count() {
  // With rows of 100, a view of 450, 20 rows, 3 spare ones and no gaps: 5 rows fit rounded up and
  // 4 rounded down, min(20, 5 + 3) = 8 are held live, and m_maxDistance is 100 * 19.95 - 450 =
  // 1545, just short of the true end at 1550.
  const float length = CellLength();
  const float view = IsHorizontal() ? m_panel->ViewSize().x : m_panel->ViewSize().y;
  m_dataArrangeNum = LineCount(EntryCount());
  m_fillCount = length > 0 ? ClampedIndex(std::ceil(view / length)) : 0;
  m_floorFillCount = length > 0 ? ClampedIndex(std::floor(view / length)) : 0;
  m_maxArrangeNum = std::min(m_dataArrangeNum, m_fillCount + m_cacheNum);
  m_maxDistance = length * (static_cast<float>(m_dataArrangeNum) - kHiddenRest) +
                  m_splitePadding * static_cast<float>(m_sections.size()) - view;
}

int UIRecycleGrid::LineCount(int entries) const {
  // Rounds up: 7 entries at 3 per line take 3 rows.
  return maxPerLine > 0 ? (entries + maxPerLine - 1) / maxPerLine : 0;
}

void UIRecycleGrid::ResetToBegin() {
  if (!m_scrollView || !m_panel) return;
  // Unhooked before the holder and the clip are put back, so that these moves do not shift rows of
  // the former state. It is hooked again once the counts and indices are new.
  m_panel->onClipMove = nullptr;
  m_scrollView->StopSpring();
  m_scrollView->SetMomentum({});
  Object& holder = m_scrollView->GetObject();
  holder.SetPosition({m_panelInitPos.x, m_panelInitPos.y, holder.Position().z});
  m_panel->SetClipOffset(m_initOffset);

  Count();
  m_lastDataIndex = m_minIndex = m_forwardCacheNum = 0;
  if (upArrow) {
    upArrow->SetActive(false);
    UIEventNotifyHelper::RegistUIButton(*upArrow, [this](Object&) { UpArrowClick(); });
  }
  if (downArrow) {
    downArrow->SetActive(m_floorFillCount < m_dataArrangeNum);
    UIEventNotifyHelper::RegistUIButton(*downArrow, [this](Object&) { DownArrowClick(); });
  }
  // A list shorter than the view that may still be dragged springs back to its start when let go.
  const bool returns = !m_scrollView->disableDragIfFits && m_dataArrangeNum < m_fillCount;
  const Signal<>::Listener back = [self = Ref<UIRecycleGrid>(this)] {
    if (self) self->OnMoveBack();
  };
  m_scrollView->onDragFinished = returns ? back : nullptr;
  m_scrollView->onMomentumMove = returns ? back : nullptr;
  m_panel->onClipMove = [self = Ref<UIRecycleGrid>(this)](Panel& panel) {
    if (self) self->OnPanelLoopClipMove(panel);
  };

  m_addItemTimer.Stop();
  // Only a fill that ran to its end over several frames sets m_isNotNeedAsync; later fills then
  // happen at once, until ResetChild.
  if (asyncLoad && !m_isNotNeedAsync) {
    m_addItemTimer = InterfaceRoot::First()->StartRoutine(AddItemsAsync(), "list cells");
  } else {
    Park();
    while (AddNextItem()) continue;
  }
  m_scrollView->UpdateScrollBars();
}

void UIRecycleGrid::RefreshData() {
  if (!m_scrollView || !m_panel) return;
  AddRemainingItems();
  Count();
  // Live rows are refilled in place only if their number still fits the new counts. Otherwise
  // everything is built anew and the list scrolled back to where it stood, along its own direction
  // only.
  const bool isLong = m_dataArrangeNum >= m_fillCount + m_cacheNum;
  if (!isLong || m_items.size() != static_cast<size_t>(m_maxArrangeNum)) {
    Vec2 way = m_scrollView->GetObject().Position().XY() - m_panelInitPos;
    (IsHorizontal() ? way.y : way.x) = 0;
    ResetToBegin();
    if (way != Vec2()) m_scrollView->MoveRelative(way);
  } else {
    for (size_t i = 0; i < m_items.size(); ++i) {
      Row& cells = m_items[i];
      const size_t filled = FillRow(cells, m_minIndex + static_cast<int>(i), nullptr);
      // A row that lost entries hides its leftover cells, as FillRow does not touch those past the
      // end of the list.
      for (size_t p = filled; p < cells.size(); ++p) cells[p]->SetActive(false);
    }
  }
  m_scrollView->UpdateScrollBars();
  // After entries were removed, the old scroll distance may lie beyond the new end.
  m_scrollView->RestrictWithinBounds(true);
  RefreshBar();
}

void UIRecycleGrid::ClearAll() {
  // Stopped first so that no further cells appear. The hidden cells stay in m_items until the next
  // fill parks them.
  m_addItemTimer.Stop();
  for (const Row& cells : m_items) {
    for (const auto& cell : cells) cell->SetActive(false);
  }
  Clear();
  RefreshBar();
  if (m_scrollView) m_scrollView->UpdateScrollBars();
}

void UIRecycleGrid::Clear() {
  m_datas = nullptr;
  m_maxArrangeNum = m_dataArrangeNum = m_fillCount = m_floorFillCount = 0;
  m_maxDistance = 0;
  m_lastDataIndex = m_minIndex = m_forwardCacheNum = 0;
}

void UIRecycleGrid::InvalidatePanel() {
  m_initiated = false;
  m_sections.clear();
}

void UIRecycleGrid::ResetChild() {
  m_addItemTimer.Stop();
  // Live cells go to the pool first, so that the loop over the pool destroys them too.
  Park();
  for (const Ref<Object>& object : m_itemCOPool.GetIter()) {
    if (object) object->Destroy();
  }
  m_itemCOPool.Clear();
  if (m_poolGo) m_poolGo->Destroy();
  m_sections.clear();
  m_datas = nullptr;
  m_isNotNeedAsync = false;
}

void UIRecycleGrid::RefreshBar() {
  if (!scrollBarForView) return;
  scrollBarForView->Refresh(m_dataArrangeNum, m_fillCount, m_lastDataIndex, m_floorFillCount);
}

// ---- Where it stands

bool UIRecycleGrid::IsHorizontal() const {
  return m_scrollView && m_scrollView->movement == ScrollMovement::Horizontal;
}

float UIRecycleGrid::Distance() const {
  const Vec2 place = m_scrollView->GetObject().Position().XY();
  // Scrolling on moves the holder left in a horizontal list and up in a vertical one, hence the
  // opposite signs.
  return std::max(0.0f, IsHorizontal() ? m_panelInitPos.x - place.x : place.y - m_panelInitPos.y);
}

int UIRecycleGrid::RowAt(float distance) const {
  const float length = CellLength();
  if (length <= 0) return 0;
  // Gaps are taken off before dividing. With rows of 100 and gaps of 20, where sections begin at
  // rows 0 and 2, a distance of 250 has passed two gaps: (250 - 40) / 100 gives row 2. Inside the
  // very first gap the answer is row 0.
  if (m_splitePadding != 0) {
    const float gaps = GetSplitSpaceByDist(distance);
    distance = gaps != 0 ? distance - gaps : 0;
  }
  return ClampedIndex(std::floor(distance / length));
}

Vec2 UIRecycleGrid::PlaceOfCell(int row, int position) const {
  // In that same layout, row 2 lies 40 + 200 = 240 along the list.
  const float along = GetSpliteSpaceByIndex(row) + CellLength() * static_cast<float>(row);
  const float across = static_cast<float>(position);
  return IsHorizontal() ? Vec2{along, -cellHeight * across} : Vec2{cellWidth * across, -along};
}

std::optional<Rect> UIRecycleGrid::WholeArea() const {
  // Worked out from the first and the last row instead of the live cells, so rows that have no
  // cell count as well. The template's scale is applied because every copy takes it.
  if (m_dataArrangeNum == 0 || !itemTemplate) return Rect();
  Rect cell = ContentArea(*itemTemplate, *itemTemplate).value_or(Rect());
  const Vec3 scale = itemTemplate->Scale();
  cell = {{cell.center.x * scale.x, cell.center.y * scale.y},
          {cell.size.x * scale.x, cell.size.y * scale.y}};
  auto at = [&](int row, int position) {
    return Rect{cell.center + PlaceOfCell(row, position), cell.size};
  };
  return Union(at(0, 0), at(m_dataArrangeNum - 1, std::min(maxPerLine, EntryCount()) - 1));
}

int UIRecycleGrid::GetCurrentDataIndex() const {
  return m_scrollView && m_panel ? maxPerLine * RowAt(Distance()) : 0;
}

void UIRecycleGrid::MoveToIndex(int index) { MoveRelative(LineCount(index)); }

void UIRecycleGrid::MoveRelative(int row) {
  if (!m_scrollView || !m_panel) return;
  m_scrollView->StopSpring();
  m_scrollView->SetMomentum({});
  // The way is measured between the starts of two rows, so a part of a row already scrolled off
  // remains so. UpArrowClick can ask for row -1; the bounds then bring the list back.
  m_scrollView->MoveRelative(PlaceOfCell(m_lastDataIndex, 0) - PlaceOfCell(row, 0));
  m_scrollView->RestrictWithinBounds(true);
  m_scrollView->UpdateScrollBars();
}

void UIRecycleGrid::RestoreToDataIndex(int dataIndex) {
  if (dataIndex <= 0 || !m_initiated) return;
  // Capped so that the last rows still fill the view: 20 rows of which 5 fit allow row 15 at most.
  // A list that fits stays at its start.
  const int row = std::min(LineCount(dataIndex), m_dataArrangeNum - m_fillCount);
  if (row >= 1) MoveRelative(row);
}

void UIRecycleGrid::ShowArrow(int row, float distance) {
  // Within the first row the up arrow appears only after half a cell.
  if (row == 0 && distance >= CellLength() / 2) row = 1;
  if (upArrow) upArrow->SetActive(row > 0);
  if (downArrow) downArrow->SetActive(distance < m_maxDistance);
}

void UIRecycleGrid::OnMoveBack() { m_scrollView->SpringTo(m_panelInitPos, kBackStrength); }

// ---- Rows that follow the player

void UIRecycleGrid::OnPanelLoopClipMove(Panel&) {
  if (!m_scrollView) return;
  // Cells are made for rows counted from 0, so a fill under way must end before the window leaves
  // its start.
  AddRemainingItems();
  const float distance = Distance();
  int row = RowAt(distance);
  ShowArrow(row, distance);
  // The arrows above use the unclamped row. From here on the first row stops where the last ones
  // fill the view, even if the list is dragged past its end.
  row = std::clamp(row, 0, std::max(0, m_dataArrangeNum - m_fillCount));
  const int moved = row - m_lastDataIndex;
  if (moved == 0) return;

  // One spare row stays before the first one seen, except at the start and right before the end.
  int& before = m_forwardCacheNum;
  if (moved > 0) {
    before = std::min(before, 1);
    if (row + m_maxArrangeNum == m_dataArrangeNum) before = 0;
  } else {
    // Going back from row 5 to 4 with no spare row gives max(0 - 1, 1) = 1, so the window begins
    // at row 3.
    before = std::max(before + moved, row >= 1 ? 1 : 0);
  }
  m_lastDataIndex = row;
  // The window may reach past the list: with 20 rows, 8 of them live, row 15 first and none before
  // it, it covers 15 to 22, and FillRow fills nothing from row 20 on.
  MoveWindow(row - before);
  RefreshBar();
}

void UIRecycleGrid::MoveWindow(int firstRow) {
  const int live = static_cast<int>(m_items.size());
  int shift = firstRow - m_minIndex;
  // After a jump each row is filled once, wherever it was.
  const int steps = std::clamp(shift, -live, live);
  // Skips the rows that no cell needs to pass through. With 8 live rows, going from row 0 to 30
  // sets m_minIndex to 22; eight moves then fill rows 30 to 37 and leave it at 30.
  m_minIndex += shift - steps;
  for (shift = steps; shift > 0; --shift) MoveGridItem(true);
  for (; shift < 0; ++shift) MoveGridItem(false);
}

void UIRecycleGrid::MoveGridItem(bool toBack) {
  const int live = static_cast<int>(m_items.size());
  if (toBack) {
    // Needs at least one live row; MoveWindow takes no steps when there is none.
    std::rotate(m_items.begin(), m_items.begin() + 1, m_items.end());
    FillRow(m_items.back(), m_minIndex + live, m_panel.Get());
    ++m_minIndex;
  } else {
    std::rotate(m_items.begin(), m_items.end() - 1, m_items.end());
    FillRow(m_items.front(), m_minIndex - 1, m_panel.Get());
    --m_minIndex;
  }
}

size_t UIRecycleGrid::FillRow(Row& cells, int row, Panel* panel) {
  if (row < 0) return 0;
  const int first = row * maxPerLine;
  // With 7 entries at 3 per line, row 2 begins at entry 6 and gets 1 cell. Past the end the count
  // is 0.
  const int count = std::clamp(EntryCount() - first, 0, maxPerLine);
  for (int p = 0; p < count; ++p) {
    // A row made when it was the short last one may lack cells; they are added as they are needed.
    if (static_cast<size_t>(p) == cells.size()) {
      AddOneItem(cells, row);
    } else {
      cells[static_cast<size_t>(p)]->FillItem(m_datas, first + p, row, p, panel);
    }
  }
  return static_cast<size_t>(count);
}

// ---- Making cells

void UIRecycleGrid::Park() {
  for (const Row& cells : m_items) {
    for (const auto& cell : cells) {
      if (cell) m_itemCOPool.Store(cell->GetObject());
    }
  }
  m_items.clear();
  m_madeCount = 0;
}

Routine UIRecycleGrid::AddItemsAsync() {
  // The grid may be destroyed between two frames, so the reference is checked before any member is
  // touched again.
  const Ref<UIRecycleGrid> self(this);
  Park();
  m_isAsyncLoadDone = false;
  while (AddNextItem()) {
    co_await NextFrame();
    if (!self) co_return;
  }
  m_isNotNeedAsync = m_isAsyncLoadDone = true;
}

void UIRecycleGrid::AddRemainingItems() {
  if (!m_addItemTimer.IsRunning()) return;
  m_addItemTimer.Stop();
  while (AddNextItem()) continue;
  m_isNotNeedAsync = m_isAsyncLoadDone = true;
}

bool UIRecycleGrid::AddNextItem() {
  // The limit is 0 when maxPerLine is 0, which also keeps the division below from being reached.
  if (!itemTemplate || m_madeCount >= std::min(EntryCount(), m_maxArrangeNum * maxPerLine)) {
    return false;
  }
  const int row = m_madeCount++ / maxPerLine;
  if (static_cast<size_t>(row) == m_items.size()) m_items.emplace_back();
  AddOneItem(m_items.back(), row);
  return true;
}

void UIRecycleGrid::MakePool() {
  // Parked cells hang beside the grid under the scroll view, inactive and below a parent of zero
  // scale.
  m_poolGo = Object::Create("pool", &m_scrollView->GetObject());
  m_poolGo->SetScale({});
  m_itemCOPool.Init(
      1,
      [this]() -> Ref<Object> {
        return Object::Copy(*itemTemplate, {m_poolGo.Get(), Object::CopyOptions::Active::No});
      },
      [this](Ref<Object>& object) {
        object->SetActive(false);
        object->SetParent(m_poolGo.Get());
      });
}

void UIRecycleGrid::AddOneItem(Row& cells, int row) {
  if (!m_poolGo) MakePool();
  Object& object = *m_itemCOPool.GetObject();
  auto* cell = dynamic_cast<UIRecycleObjectBase*>(object.Get(*m_loopGridType));
  // The component must derive from UIRecycleObjectBase; a copy without one is destroyed before the
  // throw.
  if (!cell) {
    object.Destroy();
    throw std::runtime_error("UI上面沒有" + std::string(m_loopGridType->Name()));
  }
  const int position = static_cast<int>(cells.size());
  const int index = row * maxPerLine + position;
  cells.push_back(cell);
  // The grid must be set before FillItem, which reads the setup function and the place from it.
  // The entry is set before InitItem so that it is known there.
  cell->SetGrid(*this);
  cell->SetFirstItemData(m_datas, index);
  cell->InitItem();
  const Vec3 scale = itemTemplate->Scale();
  object.SetParent(&GetObject());
  object.SetScale(scale);
  object.SetActive(true);
  cell->FillItem(m_datas, index, row, position, m_panel.Get());
  if (!cell->InitPopupAnimation) return;
  // The cell is already filled and placed; it grows from nothing to the template's scale.
  object.SetScale({});
  TweenScale::Begin(object, kPopSeconds, scale);
}

std::vector<BaseScrollViewObject*> UIRecycleGrid::GetObjects() const {
  std::vector<BaseScrollViewObject*> objects;
  for (auto row = m_items.rbegin(); row != m_items.rend(); ++row) {
    for (auto cell = row->rbegin(); cell != row->rend(); ++cell) {
      // Throws std::bad_cast if a cell is not a BaseScrollViewObject.
      objects.push_back(&dynamic_cast<BaseScrollViewObject&>(**cell));
    }
  }
  return objects;
}

// ---- Sections

int UIRecycleGrid::GetTitleIndex(int row) const {
  auto found = std::find_if(m_sections.begin(), m_sections.end(),
                            [row](const Section& section) { return section.row == row; });
  return static_cast<int>(found - m_sections.begin());
}

bool UIRecycleGrid::TryGetTitleData(int row, std::any& title) const {
  const size_t index = static_cast<size_t>(GetTitleIndex(row));
  if (index == m_sections.size()) return false;
  title = m_sections[index].title;
  return true;
}

bool UIRecycleGrid::TryGetNextTitleData(int row, int& nextRow) const {
  // Works only from a row where a section begins; from any other row the answer is false and
  // nextRow is the row itself.
  const size_t next = static_cast<size_t>(GetTitleIndex(row)) + 1;
  nextRow = next < m_sections.size() ? m_sections[next].row : row;
  return next < m_sections.size();
}

bool UIRecycleGrid::CheckAllLineDataNull(int row) const {
  const size_t index = static_cast<size_t>(GetTitleIndex(row));
  return index < m_sections.size() && m_sections[index].isEmpty;
}

float UIRecycleGrid::GetSpliteSpaceByIndex(int row) const {
  // Sections lie in rising order of rows, so the position found is the number that begin at or
  // before this row, each adding one gap.
  auto next = std::find_if(m_sections.begin(), m_sections.end(),
                           [row](const Section& section) { return section.row > row; });
  return m_splitePadding * static_cast<float>(next - m_sections.begin());
}

float UIRecycleGrid::GetSplitSpaceByDist(float distance) const {
  // A section counts only once its own gap has been passed, since its distance includes that gap.
  auto next = std::find_if(m_sections.begin(), m_sections.end(),
                           [distance](const Section& s) { return s.distance > distance; });
  return m_splitePadding * static_cast<float>(next - m_sections.begin());
}
