/*
 * Fills a table by index: rows from earlier fills are used again, missing ones are copied from the
 * template and surplus ones are hidden. Each way of filling goes through FillRows and then
 * RefreshFlow, which waits for the layout before it places the scroll view. The fill count that
 * FillRows raises lets the base class drop the ending of an older fill.
 */
#include "ui/framework/lists/BaseUITable.h"

#include "engine/loop/FrameLoop.h"
#include "engine/widgets/ScrollView.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/lists/BaseUITableObject.h"

REGISTER_COMPONENT(BaseUITable);
REGISTER_COMPONENT(BaseUITableObject);

void BaseUITableObject::SetupUID(const std::string& _uid) {
  uid = _uid;
  GetObject().SetName(uid);
  auto* twin = checBaseScrollViewObject ? GetComponent<BaseScrollViewObject>() : nullptr;
  if (twin) twin->SetupUID(uid);
}

void BaseUITable::created() {
  // An order chosen before this runs is kept.
  if (!isSorted_) SetSort(BaseScrollView::SortByNumericNameDesc);
  if (ObjectPrefab) ObjectPrefab->SetActive(false);
}

// ---- Filling

void BaseUITable::ShowRows(int count, DrawRow draw, ListPlace place) {
  if (ObjectPrefab) ObjectPrefab->SetActive(false);
  // The first fill has no earlier position to keep. This has to be tested before FillRows raises
  // fills_.
  if (fills_ == 0 && place == kListStays) place = kListToStart;
  SetSort(AsMade);
  FillRows(count, [&](int index, BaseUITableObject& row, bool&) { draw(row.GetObject(), index); });
  SetEmptyHint(count);
  Grid->GetComponent<Arrangement>()->RepositionLater();
  // An inactive table has its rows filled all the same, but no routine is started and the scroll
  // position is left alone.
  if (!IsActive()) return;
  StopRoutine("refresh");
  StartRoutine(RefreshFlow(place, -1), "refresh");
}

void BaseUITable::FillRows(int count, const SetupFunction& setup) {
  ++fills_;
  _counter = 0;
  // Destroyed rows go first, so that index i below meets a living row or the end of the list.
  objects.ForgetDestroyed();
  bool res = false;
  for (int i = 0; i < count; ++i) {
    BaseUITableObject* row = objects.At(i);
    if (!row) {
      row = CreateObject();
      if (!row) continue;
      // The name follows the place: the first row becomes 000000 and the thirteenth 000012.
      if (row->GetUID().empty()) row->SetupUID(DefaultUID(_counter));
      objects.rows.push_back(*row);
      row->BaseTable = this;
    }
    row->SetActive(true);
    if (setup) {
      FrameLoop::Guard([&] { setup(i, *row, res); },
                       [row] { return row->GetObject().Path() + " (row)"; });
    }
    // Counts only rows that were really shown; one that could not be made is skipped above.
    ++_counter;
  }
  // After a fill of 5, a fill of 3 hides rows 3 and 4 and keeps them for the next longer one.
  for (int i = count; i < objects.Count(); ++i) objects.At(i)->SetActive(false);
}

void BaseUITable::SetEmptyHint(int listSize, const std::string& hint) {
  TypedList::SetEmptyHint(listSize, hint);
  for (const Ref<Object>& object : HintEmptyObject) {
    if (object) object->SetActive(listSize < 1);
  }
}

// ---- Laying out

void BaseUITable::Refresh() {
  if (IsActive()) StartRoutine(RefreshFlow(kListStays, -1), "refresh");
}

Routine BaseUITable::RefreshFlow(int toTop, float toValue) {
  // The table may be destroyed during either wait, so this reference is tested before members are
  // touched again.
  const Ref<BaseUITable> self(this);
  if (auto* arrangement = Grid ? Grid->GetComponent<Arrangement>() : nullptr) {
    arrangement->RepositionLater();
  }
  co_await NextFrame();
  // Rows that were shown for the first time have their sizes by now.
  if (self && Grid && Grid->GetComponent<Arrangement>()) {
    Grid->GetComponent<Arrangement>()->RepositionLater();
  }
  co_await NextFrame();
  // Placed last, because a share or the end of the list depends on the sizes from the layout.
  if (self && ScrollView) PlaceList(*ScrollView, toTop, toValue);
}

// ---- Rows

BaseUITableObject* BaseUITable::GetObject(const std::string& uuid) const {
  return objects.Find(uuid);
}

BaseUITableObject* BaseUITable::CreateObject() {
  return ObjectPrefab ? CreateObject(ObjectPrefab->GetObject()) : nullptr;
}

BaseUITableObject* BaseUITable::CreateObject(const Object& prefab) {
  return ListRows<BaseUITableObject>::Copy(prefab, Grid.Get());
}

void BaseUITable::AddObject(BaseUITableObject& obj) {
  // Adding the same row twice keeps a single entry, so one index never stands for it again.
  if (!objects.Find(obj.GetUID())) objects.rows.push_back(obj);
  obj.BaseTable = this;
  obj.SetActive(true);
}

void BaseUITable::Clear() {
  objects.Destroy([](const BaseUITableObject&) { return true; });
}
