// What plain, table and recycling lists are filled by. Rows stand in the entries' order, and a
// newer fill takes the place of an older one.
//
//   list->Show<UIGift>(gifts, [this](UIGift& row, const auto& gift) { row.Show(*gift); });
//
// The row's type is that of any component on the row's object. The function may take the entry's
// index as a third argument. A recycling list calls it again whenever the player scrolls, so it
// captures nothing that ends before the list does.
#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/objects/Object.h"
#include "ui/framework/lists/ListRows.h"

class Label;

class TypedList : public Component {
 public:
  template <typename Row, typename Entry, typename Fill>
  void Show(std::vector<Entry> entries, Fill fill, ListPlace place = kListToStart) {
    const auto kept = std::make_shared<const std::vector<Entry>>(std::move(entries));
    const auto draw = [kept, fill = std::move(fill)](Object& object, int index) {
      Row* row = object.Get<Row>();
      if (!row) throw std::runtime_error("the row lacks the component that fills it");
      const Entry& entry = (*kept)[static_cast<size_t>(index)];
      if constexpr (std::is_invocable_v<const Fill&, Row&, const Entry&>) {
        fill(*row, entry);
      } else {
        fill(*row, entry, index);
      }
    };
    ShowRows(static_cast<int>(kept->size()), draw, place);
  }

  // The rows that are there now: of a recycling list only those in and near the view.
  template <typename Row>
  std::vector<Row*> Rows() const {
    std::vector<Row*> rows;
    for (Object* object : GetSortObjects()) {
      if (Row* row = object->Get<Row>()) rows.push_back(row);
    }
    return rows;
  }
  // In the order in which they are shown.
  virtual std::vector<Object*> GetSortObjects() const = 0;

  // How many rows the last fill showed.
  int counter() const { return _counter; }
  // Shows the hint for a list without entries; a text that is not empty replaces its own.
  virtual void SetEmptyHint(int listSize, const std::string& hint = {});
  virtual void SetSort(Arrangement::Comparison sortFunc);

  // Carries a Grid or a TableLayout.
  Ref<WidgetContainer> Grid;
  Ref<Label> HintEmptyLabel;
  Ref<::ScrollView> ScrollView;

 protected:
  using DrawRow = std::function<void(Object& row, int index)>;
  virtual void ShowRows(int count, DrawRow draw, ListPlace place) = 0;
  // An order that leaves the rows as they were made.
  static int AsMade(const Object&, const Object&) { return 0; }

  // Lays out what was filled by hand. A newer fill takes its place.
  Routine EndFill(std::function<void()> endCallback, int toTop, float toValue);
  virtual Routine RefreshFlow(int toTop, float toValue) = 0;

  int _counter = 0;
  // Grows with each fill, so that an older one stops.
  int fills_ = 0;
  bool isSorted_ = false;

 private:
  FIELDS(TypedList, Component, Grid, HintEmptyLabel, ScrollView)
};
