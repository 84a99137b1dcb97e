/*
 * Fills a list with rows, lays them out and scrolls it, in one of two ways. An ordinary list keeps
 * its row copies in Objects, matches them to entries by position, and leaves layout and scrolling
 * to a routine named "refresh" that works a frame later. A recycling list hands its entries and
 * its draw function to RecycleGrid and skips that routine. Filling a hidden list through ShowRows
 * only notes the wanted place, which enabled() then applies. Most changes by hand alter Objects
 * first and then call Refresh.
 */
#include "ui/framework/lists/BaseScrollView.h"

#include <unordered_set>

#include "engine/Log.h"
#include "engine/loop/FrameLoop.h"
#include "engine/widgets/Areas.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/lists/UIBar.h"

REGISTER_COMPONENT(BaseScrollView);

namespace {
constexpr float kFadeSeconds = 0.3f;

std::unordered_set<std::string> UIDs(const std::vector<BaseScrollViewObject*>& rows) {
  std::unordered_set<std::string> uids;
  for (const BaseScrollViewObject* row : rows) uids.insert(row->GetUID());
  return uids;
}

bool IsLongerThanItsView(const UIRecycleGrid& grid) {
  return grid.m_floorFillCount < grid.m_dataArrangeNum;
}

// How far one direction of the view has to go to hold a target; its near edge wins when the target
// is too long.
float WayToHold(float low, float high, float from, float to, bool isUpperNear) {
  // For a view from -200 to 200, a target from 180 to 260 gives 60 and one that fits gives 0. One
  // from -300 to 250 is too long: it gives 50 when the upper edge is near, otherwise -100.
  const float below = low < from ? low - from : 0, above = high > to ? high - to : 0;
  return isUpperNear ? (above != 0 ? above : below) : (below != 0 ? below : above);
}
}  // namespace

// ---- Life

void BaseScrollView::created() {
  if (Grid) {
    gridOriginTransform = Grid->GetObject();
    gridOriginPosition = Grid->GetObject().Position();
  }
  // A sort that was chosen before creation is kept.
  if (!isSorted_) SetSort(SortByNumericNameDesc);
  refreshAlpha = -1;
  DisableSupportUI();
}

void BaseScrollView::enabled() {
  if (const auto place = std::exchange(placeWhenShown_, {})) Refresh(*place);
}

void BaseScrollView::disabled() {
  // The routine that would do this ends with the list.
  refreshing = false;
  // RefreshFlow makes the panel transparent and a tween brings it back. A list hidden between the
  // two would otherwise return unseen or half faded.
  Panel* panel = ScrollView ? ScrollView->GetPanel() : nullptr;
  if (panel && isTweenAlpha && refreshAlpha >= 0) panel->alpha = refreshAlpha;
}

void BaseScrollView::DisableSupportUI() {
  if (isDisableSupportUI) return;
  isDisableSupportUI = true;
  if (ObjectPrefab) ObjectPrefab->SetActive(false);
}

// ---- Filling

void BaseScrollView::ShowRows(int count, DrawRow draw, ListPlace place) {
  DisableSupportUI();
  SetEmptyHint(count);
  if (IsRecycling()) return ShowRecycled(count, std::move(draw), place);
  // The first fill finds no place to stay at.
  if (fills_ == 0 && place == kListStays) place = kListToStart;
  // The entries come in the order to be shown, so the default sort by name must not rearrange
  // them.
  SetSort(AsMade);
  FillRows(count, [&](int index, BaseScrollViewObject& row, bool&) {
    row.SetActive(true);
    draw(row.GetObject(), index);
  });
  Grid->GetComponent<Arrangement>()->RepositionLater();
  // Refresh does nothing while the list is inactive, so the place is kept for enabled(). If it is
  // filled several times while hidden, the last place counts.
  if (!IsActive()) {
    placeWhenShown_ = place;
    return;
  }
  if (ScrollView) PlaceList(*ScrollView, place, -1);
  // Rows that were shown for the first time have their sizes a frame later.
  StopRoutine("refresh");
  // The routine stopped above may still be waiting from an earlier call, and would place the list
  // by that call's arguments.
  Refresh();
}

void BaseScrollView::ShowRecycled(int count, DrawRow draw, ListPlace place) {
  _counter = count;
  const auto setup = [draw = std::move(draw)](const DataList&, int index, UIRecycleObjectBase& cell,
                                              Panel*) { draw(cell.GetObject(), index); };
  // The entries are with the function; the grid only needs to know how many there are.
  DataList places(static_cast<size_t>(count), true);
  // Changing the contents of the grid's present list, rather than creating the view anew, is what
  // keeps the scroll position. The first fill has no such list and goes on to CreateRecycle.
  if (place == kListStays && RecycleGrid->GetDatas()) {
    RecycleGrid->setupFunc = setup;
    *RecycleGrid->GetDatas() = std::move(places);
    RecycleGrid->RefreshData();
    if (scrollViewBar) scrollViewBar->SetActive(IsLongerThanItsView(*RecycleGrid));
    return;
  }
  CreateRecycle(std::make_shared<DataList>(std::move(places)),
                ComponentTypeOf<UIRecycleObjectBase>(), setup);
  // An empty list has no last entry; its index would be -1.
  if (place == kListToEnd && count > 0) RecycleGrid->MoveToIndex(count - 1);
}

void BaseScrollView::FillRows(int count, const FillFunction& setup) {
  ++fills_;
  _counter = 0;
  // Rows are found by position, so destroyed ones have to go before the first lookup.
  Objects.ForgetDestroyed();
  for (int i = 0; i < count; ++i) {
    // Counts the rows that are shown, not the entries: if setup rejects one of three, _counter
    // ends at 2, while the rejected row keeps its position and is hidden.
    if (FillRow(i, setup)) ++_counter;
  }
  // With five rows from an earlier fill and three entries now, rows 3 and 4 are hidden and stay
  // ready for a longer list.
  for (int i = count; i < Objects.Count(); ++i) Objects.At(i)->SetActive(false);
}

bool BaseScrollView::FillRow(int index, const FillFunction& setup) {
  BaseScrollViewObject* row = Objects.At(index);
  const bool isNew = !row;
  if (isNew) row = CreateObject();
  if (!row) return false;
  bool res = true;
  if (setup) {
    FrameLoop::Guard([&] { setup(index, *row, res); },
                     [row] { return row->GetObject().Path() + " (row)"; });
  }
  if (isNew) {
    // Setup has run by now, so a uid that it gave the new row is kept. Until the next line the row
    // cannot be found through GetObject.
    if (row->GetUID().empty()) row->SetupUID(DefaultUID(_counter));
    Objects.rows.push_back(*row);
    row->BaseScrollView = this;
  }
  row->SetActive(res);
  return res;
}

void BaseScrollView::CreateRecycle(std::shared_ptr<DataList> list, const ComponentType& t,
                                   UIRecycleGrid::SetupFunction setupFunc, bool isInitSetting) {
  if (!IsRecycling()) return;
  RecycleGrid->CreateScrollView(std::move(list), t, std::move(setupFunc), isInitSetting);
  if (!scrollViewBar) return;
  const bool isNeeded = IsLongerThanItsView(*RecycleGrid);
  scrollViewBar->SetActive(isNeeded);
  if (!isNeeded) return;
  scrollViewBar->ResetBar();
  scrollViewBar->Setup(ScrollView.Get());
}

bool BaseScrollView::IsAsycLoadInitDone() const {
  return !IsRecycleObjectPool || RecycleGrid->IsAsyncLoading();
}

// ---- Laying out

void BaseScrollView::Refresh(int toTop, float toValue) {
  if (!IsActive()) return;
  refreshing = true;
  StartRoutine(RefreshFlow(toTop, toValue), "refresh");
}

Routine BaseScrollView::RefreshFlow(int toTop, float toValue) {
  refreshing = !IsRecycleObjectPool;
  if (!refreshing) co_return;
  const Ref<BaseScrollView> self(this);
  Panel* panel = ScrollView ? ScrollView->GetPanel() : nullptr;
  if (panel && isTweenAlpha) {
    // Taken only once. A refresh that starts while the last fade is still running would otherwise
    // take the half-faded value for the final one.
    if (refreshAlpha < 0) refreshAlpha = panel->alpha;
    panel->alpha = 0;
  }
  co_await NextFrame();
  // The list may have been destroyed during the wait; no member may be touched before this check.
  if (!self) co_return;

  if (auto* arrangement = Grid ? Grid->GetComponent<Arrangement>() : nullptr) {
    arrangement->RepositionLater();
  }
  if (ScrollView) {
    PlaceList(*ScrollView, toTop, toValue);
    if (isTweenAlpha) TweenAlpha::Begin(ScrollView->GetObject(), kFadeSeconds, refreshAlpha);
  }
  refreshing = false;
}

void BaseScrollView::SetSort(Arrangement::Comparison sortFunc) {
  // A recycling list ignores sorting, so its data must already be in order.
  if (!IsRecycling()) TypedList::SetSort(std::move(sortFunc));
}

// ---- Rows

std::vector<Ref<BaseScrollViewObject>> BaseScrollView::GetObjects() const {
  if (!IsRecycling()) return Objects.rows;
  // These are the grid's live cells, not one for each entry.
  const auto live = RecycleGrid->GetObjects();
  return {live.begin(), live.end()};
}

std::vector<Object*> BaseScrollView::GetSortObjects() const {
  if (!IsRecycleObjectPool) return SortedRows(Grid.Get());
  std::vector<Object*> rows;
  if (!RecycleGrid) return rows;
  for (Object* row : RecycleGrid->GetObject().Children()) {
    if (row->IsActiveSelf()) rows.push_back(row);
  }
  return rows;
}

BaseScrollViewObject* BaseScrollView::GetObject(const std::string& uuid) const {
  return Objects.Find(uuid);
}

BaseScrollViewObject* BaseScrollView::CreateObject() {
  if (IsRecycling()) return LogError("[CreateObject] IsRecycleObjectPool"), nullptr;
  if (!ObjectPrefab) {
    return LogError("ObjectPrefab is missing. The list is " + GetObject().Path()), nullptr;
  }
  return CreateObject(ObjectPrefab->GetObject());
}

BaseScrollViewObject* BaseScrollView::CreateObject(const Object& prefab) {
  if (IsRecycling()) return LogError("[CreateObject] IsRecycleObjectPool"), nullptr;
  // The copy is not in Objects yet; FillRow or AddObject puts it there.
  return ListRows<BaseScrollViewObject>::Copy(prefab, Grid.Get());
}

void BaseScrollView::AddObject(BaseScrollViewObject& obj) {
  // Adding a row that is already held shows it again without entering it twice, which MergeUpdate
  // relies on.
  if (!Objects.Find(obj.GetUID())) Objects.rows.push_back(obj);
  obj.BaseScrollView = this;
  obj.SetActive(true);
}

void BaseScrollView::MergeUpdate(const std::vector<BaseScrollViewObject*>& objs, int toTop) {
  const auto uids = UIDs(objs);
  // The old rows must go first, or AddObject would find their uids and not take in the new ones.
  // Given a new b and c, a list of a and b becomes a, new b, c. A given row that is already in the
  // list survives.
  Objects.Destroy([&](const BaseScrollViewObject& row) {
    const bool isGiven = std::find(objs.begin(), objs.end(), &row) != objs.end();
    return !isGiven && uids.contains(row.GetUID());
  });
  for (BaseScrollViewObject* row : objs) AddObject(*row);
  Refresh(toTop);
}

bool BaseScrollView::Remove(const std::string& uid) {
  const BaseScrollViewObject* found = Objects.Find(uid);
  if (!found) return false;
  Objects.Destroy([found](const BaseScrollViewObject& row) { return &row == found; });
  Refresh();
  return true;
}

bool BaseScrollView::RemoveList(const std::vector<std::string>& uidList) {
  for (const std::string& uid : uidList) {
    if (!Objects.Find(uid)) return false;
  }
  // All uids were found above, so nothing is destroyed on failure. An empty list of uids succeeds
  // and just refreshes.
  const std::unordered_set<std::string> uids(uidList.begin(), uidList.end());
  Objects.Destroy([&](const BaseScrollViewObject& row) { return uids.contains(row.GetUID()); });
  Refresh();
  return true;
}

void BaseScrollView::RemoveOldest() {
  const BaseScrollViewObject* oldest = GetObject(0);
  // In an empty list oldest is null and matches no row. No layout is started here; that is left to
  // the caller.
  Objects.Destroy([oldest](const BaseScrollViewObject& row) { return &row == oldest; });
}

void BaseScrollView::RemoveOld(const std::vector<BaseScrollViewObject*>& objs, int toTop) {
  const auto uids = UIDs(objs);
  // This only removes: given rows that are not in the list are not added, and an empty objs
  // destroys every row.
  Objects.Destroy([&](const BaseScrollViewObject& row) { return !uids.contains(row.GetUID()); });
  Refresh(toTop);
}

void BaseScrollView::Clear() {
  if (IsRecycling()) {
    RecycleGrid->ClearAll();
    if (scrollViewBar) scrollViewBar->SetActive(false);
    return;
  }
  Objects.Destroy([](const BaseScrollViewObject&) { return true; });
  Refresh();
}

// ---- The place

void BaseScrollView::FocusItem(const Object& target, bool smooth, float strength) {
  if (!ScrollView) return;
  const Object& holder = ScrollView->GetObject();
  const Rect view = ScrollView->GetPanel()->FinalClip();
  const Rect there = ContentArea(holder, target).value_or(AreaIn(holder, target, AreaOf(target)));
  Vec2 way;
  if (ScrollView->CanMoveVertically()) {
    way.y = WayToHold(there.Bottom(), there.Top(), view.Bottom(), view.Top(), true);
  }
  if (ScrollView->CanMoveHorizontally()) {
    way.x = WayToHold(there.Left(), there.Right(), view.Left(), view.Right(), false);
  }
  // The target is already in full view, so a spring that is under way may go on.
  if (way == Vec2()) return;
  ScrollView->StopSpring();
  if (smooth) {
    // The content moves against the way of the view: to see 60 further up, the holder goes down by
    // 60.
    ScrollView->SpringTo(holder.Position().XY() - way, strength);
  } else {
    ScrollView->MoveRelative(way * -1);
    ScrollView->UpdateScrollBars();
  }
}

void BaseScrollView::GetPanelSize(float& x, float& y) const {
  // Needs a ScrollView that has a panel.
  const Vec2 size = ScrollView->GetPanel()->ViewSize();
  x = size.x;
  y = size.y;
}
