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
    FillRows(static_cast<int>(list.size()), setupFuc);
    return EndFill(std::move(endCallback), toTop, toValue);
  }
  template <typename T>
  Routine ShowListWithInfo(std::vector<T> list,
                           std::type_identity_t<SetupFunctionWithInfo<T>> setupFuc = {},
                           std::function<void()> endCallback = {});
  void SetEmptyHint(int listSize, const std::string& hint = {}) override;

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

  Ref<BaseUITableObject> ObjectPrefab;
  std::vector<Ref<Object>> HintEmptyObject;

  void created() override;

 private:
  void ShowRows(int count, DrawRow draw, ListPlace place) override;
  void FillRows(int count, const SetupFunction& setup);
  Routine RefreshFlow(int toTop, float toValue) override;

  ListRows<BaseUITableObject> objects;

  FIELDS(BaseUITable, TypedList, ObjectPrefab, HintEmptyObject)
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
  FillRows(count, setup);
  return EndFill(std::move(endCallback), kListStays, -1);
}
