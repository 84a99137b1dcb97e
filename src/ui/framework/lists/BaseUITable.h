// A short list inside a larger screen. Unlike BaseScrollView it shows every entry: a row is added
// and shown before it is set up, and what the callback answers does not hide it. It is
// filled by Show (TypedList.h).
#pragma once

#include <functional>
#include <string>
#include <type_traits>
#include <vector>

#include "ui/framework/lists/ListRows.h"
#include "ui/framework/lists/TypedList.h"

class BaseUITableObject;
class Label;
class ScrollView;

class BaseUITable : public TypedList {
 public:
  using SetupFunction = std::function<void(int index, BaseUITableObject& obj, bool& res)>;
  template <typename T>
  using SetupFunctionWithInfo =
      std::function<void(int index, const T& info, BaseUITableObject& obj, bool& res)>;

  // `toTop` and `toValue` as in ListPlace.
  template <typename T>
  Routine ShowList(const std::vector<T>& list, SetupFunction setupFuc = {},
                   std::function<void()> endCallback = {}, int toTop = 0, float toValue = -1) {
    return Fill(static_cast<int>(list.size()), std::move(setupFuc), std::move(endCallback), toTop,
                toValue);
  }
  template <typename T>
  Routine ShowListWithInfo(std::vector<T> list,
                           std::type_identity_t<SetupFunctionWithInfo<T>> setupFuc = {},
                           std::function<void()> endCallback = {});
  // How many rows the last fill set up.
  int counter() const { return _counter; }
  void SetEmptyHint(int listSize, const std::string& hint = {});

  // In the order in which they were added, hidden ones too.
  const std::vector<Ref<BaseUITableObject>>& GetAllObjects() const { return objects.rows; }
  std::vector<Object*> GetSortObjects() const override { return SortedRows(Grid.Get()); }
  BaseUITableObject* GetObject(int index) const { return objects.At(index); }
  BaseUITableObject* GetObject(const std::string& uuid) const;
  BaseUITableObject* GetLastObject() const { return objects.Last(); }
  using Component::GetObject;

  // A hidden row; null when there is no template.
  BaseUITableObject* CreateObject();
  BaseUITableObject* CreateObject(const Object& prefab);
  // Shows the row and takes it in, unless one with its uid is there.
  void AddObject(BaseUITableObject& obj);
  void Clear();
  // Lays the rows out anew, over three frames, and leaves the scroll position.
  void Refresh();
  void SetSort(Arrangement::Comparison sortFunc);

  // Carries a Grid or a TableLayout.
  Ref<WidgetContainer> Grid;
  Ref<BaseUITableObject> ObjectPrefab;
  Ref<Label> HintEmptyLabel;
  std::vector<Ref<Object>> HintEmptyObject;
  Ref<::ScrollView> ScrollView;

  void created() override;

 private:
  void ShowRows(int count, DrawRow draw, ListPlace place) override;
  void FillRows(int count, const SetupFunction& setup);
  Routine Fill(int count, SetupFunction setup, std::function<void()> endCallback, int toTop,
               float toValue);
  Routine RefreshFlow(int toTop, float toValue);

  int _counter = 0;
  // Grows with each fill, so that an older one stops.
  int fills_ = 0;
  ListRows<BaseUITableObject> objects;
  Arrangement::Comparison currentSortFunc;

  FIELDS(BaseUITable, TypedList, Grid, ObjectPrefab, HintEmptyLabel, HintEmptyObject, ScrollView)
};

template <typename T>
Routine BaseUITable::ShowListWithInfo(std::vector<T> list,
                                      std::type_identity_t<SetupFunctionWithInfo<T>> setupFuc,
                                      std::function<void()> endCallback) {
  const int count = static_cast<int>(list.size());
  SetupFunction setup = [list = std::move(list), setupFuc = std::move(setupFuc)](
                            int index, BaseUITableObject& row, bool& res) {
    res = false;
    if (setupFuc) setupFuc(index, list[static_cast<size_t>(index)], row, res);
  };
  return Fill(count, std::move(setup), std::move(endCallback), kListStays, -1);
}
