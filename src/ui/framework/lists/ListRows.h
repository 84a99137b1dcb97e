// What lists with a row for each entry have in common.
#pragma once

#include <algorithm>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/widgets/Arrangement.h"

class ScrollView;

// Where a list stands after its rows were laid out anew. Callers write the numbers.
enum ListPlace : int {
  kListStays = 0,
  kListToStart = 1,
  // As far along as its scroll bars tell, or as a given share from 0 to 1.
  kListToShare = 2,
  kListToEnd = 3,
};
void PlaceList(ScrollView& view, int toTop, float toValue);

// Rows that are named by their count when nobody gives them a uid.
std::string DefaultUID(int counter);

void SetRowOrder(WidgetContainer* container, const Arrangement::Comparison& order);
// The active rows in the order in which they are laid out.
std::vector<Object*> SortedRows(const WidgetContainer* container);

template <typename Row>
struct ListRows {
  std::vector<Ref<Row>> rows;

  int Count() const { return static_cast<int>(rows.size()); }
  Row* At(int index) const {
    return index >= 0 && index < Count() ? rows[static_cast<size_t>(index)].Get() : nullptr;
  }
  Row* Last() const { return At(Count() - 1); }
  Row* Find(std::string_view uid) const {
    auto found = std::find_if(rows.begin(), rows.end(),
                              [uid](const Ref<Row>& row) { return row && row->GetUID() == uid; });
    return found == rows.end() ? nullptr : found->Get();
  }

  void ForgetDestroyed() {
    std::erase_if(rows, [](const Ref<Row>& row) { return !row; });
  }
  // Destroys the objects of all rows that the condition picks.
  template <typename Condition>
  void Destroy(Condition condition) {
    ForgetDestroyed();
    const auto all = std::exchange(rows, {});
    for (const Ref<Row>& row : all) {
      if (condition(*row)) {
        row->GetObject().Destroy();
      } else {
        rows.push_back(row);
      }
    }
  }

  // A hidden copy of a row's object; null when it carries no such row.
  static Row* Copy(const Object& prefab, WidgetContainer* container) {
    Object* parent = container ? &container->GetObject() : nullptr;
    return Object::Copy(prefab, {parent, Object::CopyOptions::Active::No, true})
        .template Get<Row>();
  }
};
