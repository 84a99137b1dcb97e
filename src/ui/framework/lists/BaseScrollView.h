// The list of nearly every screen. It copies a row template for each entry, lets the screen fill
// the rows, lays them out and places the scroll position. Long lists set IsRecycleObjectPool and a
// RecycleGrid, which keeps only the rows that are seen.
//
//   { "name": "gifts", "size": [720, 560], "Panel": { "clipping": true }, "ScrollView": {},
//     "BaseScrollView": { "ScrollView": "gifts", "Grid": "gifts/rows",
//                         "ObjectPrefab": "gifts/row" },
//     "children": [
//       { "name": "rows", "at": [0, 232], "Grid": { "cellHeight": 112, "maxPerLine": 1 } },
//       { "name": "row", "size": [720, 96], "UIGift": {} } ] }
//
// It is filled by Show (TypedList.h). ShowList and CreateRecycle do so step by step, for rows that
// are sorted by their uids or hide themselves.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "ui/framework/lists/ListRows.h"
#include "ui/framework/lists/NumericNameOrder.h"
#include "ui/framework/lists/TypedList.h"
#include "ui/framework/lists/UIRecycleGrid.h"

class BaseScrollViewObject;
class UIBar;

class BaseScrollView : public TypedList {
 public:
  template <typename T>
  using SetupFunction =
      std::function<void(int index, const T& dataInfo, BaseScrollViewObject& bsvo, bool& res)>;

  // ---- Filling. Rows are matched to entries by position and used again; what is left over hides.
  // `toTop` and `toValue` as in ListPlace.
  template <typename T>
  Routine ShowList(std::vector<T> list, std::type_identity_t<SetupFunction<T>> setupFuc = {},
                   std::function<void()> endCallback = {}, int toTop = 0, float toValue = -1);
  // For long lists. The cells carry a component of the type `t`.
  void CreateRecycle(std::shared_ptr<DataList> list, const ComponentType& t,
                     UIRecycleGrid::SetupFunction setupFunc, bool isInitSetting = false);
  // False while the cells of a long list are still being made.
  bool IsAsycLoadInitDone() const;

  // ---- Rows, in the order in which they were added.
  std::vector<Ref<BaseScrollViewObject>> GetObjects() const;
  std::vector<Object*> GetSortObjects() const override;
  BaseScrollViewObject* GetObject(int index) const { return Objects.At(index); }
  BaseScrollViewObject* GetObject(const std::string& uuid) const;
  BaseScrollViewObject* GetLastObject() const { return Objects.Last(); }
  using Component::GetObject;

  // ---- Changing them by hand.
  // A hidden row; null when there is no template.
  BaseScrollViewObject* CreateObject();
  BaseScrollViewObject* CreateObject(const Object& prefab);
  // Shows the row and takes it in, unless one with its uid is there.
  void AddObject(BaseScrollViewObject& obj);
  // Replaces the rows that have the same uids and adds the others.
  void MergeUpdate(const std::vector<BaseScrollViewObject*>& objs, int toTop);
  bool Remove(const std::string& uid);
  // All of them, or none when one is missing.
  bool RemoveList(const std::vector<std::string>& uidList);
  void RemoveOldest();
  // Keeps only the rows whose uids occur in that list.
  void RemoveOld(const std::vector<BaseScrollViewObject*>& objs, int toTop);
  void Clear();
  // Lays out anew, over two frames.
  void Refresh(int toTop = 0, float toValue = -1);

  static constexpr NumericNameOrder SortByNumericNameAscending{1}, SortByNumericNameDesc{-1};
  void SetSort(Arrangement::Comparison sortFunc) override;

  // ---- The place.
  // Scrolls just as far as it takes to see the whole target.
  void FocusItem(const Object& target, bool smooth, float strength);
  void GetPanelSize(float& x, float& y) const;
  Object* GetGridOrigTransform() const { return gridOriginTransform.Get(); }
  // Where the grid stood at first.
  Vec3 GetGridOrigPosition() const { return gridOriginPosition; }
  void DisableSupportUI();

  bool IsRecycleObjectPool = false;
  Ref<UIRecycleGrid> RecycleGrid;
  Ref<UIBar> scrollViewBar;
  Ref<BaseScrollViewObject> ObjectPrefab;
  // Fades the list in after each refresh.
  bool isTweenAlpha = false;
  // What it fades to; below 0 until that is known.
  float refreshAlpha = -1;
  // The rows are being laid out.
  bool refreshing = false;

  void created() override;
  void enabled() override;
  void disabled() override;

 private:
  void ShowRows(int count, DrawRow draw, ListPlace place) override;
  void ShowRecycled(int count, DrawRow draw, ListPlace place);
  using FillFunction = std::function<void(int index, BaseScrollViewObject& row, bool& res)>;
  void FillRows(int count, const FillFunction& setup);
  bool FillRow(int index, const FillFunction& setup);
  Routine RefreshFlow(int toTop, float toValue) override;
  bool IsRecycling() const { return IsRecycleObjectPool && RecycleGrid; }

  // For a list that was filled while it was hidden.
  std::optional<ListPlace> placeWhenShown_;
  ListRows<BaseScrollViewObject> Objects;
  bool isDisableSupportUI = false;
  Ref<Object> gridOriginTransform;
  Vec3 gridOriginPosition;

  FIELDS(BaseScrollView, TypedList, IsRecycleObjectPool, RecycleGrid, scrollViewBar, ObjectPrefab,
         isTweenAlpha)
};

template <typename T>
Routine BaseScrollView::ShowList(std::vector<T> list,
                                 std::type_identity_t<SetupFunction<T>> setupFuc,
                                 std::function<void()> endCallback, int toTop, float toValue) {
  const int count = static_cast<int>(list.size());
  FillFunction setup;
  if (setupFuc) {
    setup = [list = std::move(list), setupFuc = std::move(setupFuc)](
                int index, BaseScrollViewObject& row, bool& res) {
      setupFuc(index, list[static_cast<size_t>(index)], row, res);
    };
  }
  FillRows(count, setup);
  return EndFill(std::move(endCallback), toTop, toValue);
}
