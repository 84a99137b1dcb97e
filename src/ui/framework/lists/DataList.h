// What a long list shows: entries of any kind, read by whoever fills its rows. An empty entry
// leaves its place free.
#pragma once

#include <any>
#include <memory>
#include <type_traits>
#include <vector>

using DataList = std::vector<std::any>;

// Null pointers become empty entries.
template <typename T>
std::shared_ptr<DataList> MakeDataList(const std::vector<T>& entries) {
  auto list = std::make_shared<DataList>();
  list->reserve(entries.size());
  for (const T& entry : entries) {
    bool isEmpty = false;
    if constexpr (std::is_constructible_v<T, std::nullptr_t>) isEmpty = entry == nullptr;
    list->push_back(isEmpty ? std::any() : std::any(entry));
  }
  return list;
}

// Throws where the entry is of another type.
template <typename T>
const T& EntryOf(const DataList& list, int index) {
  const T* entry = std::any_cast<T>(&list.at(static_cast<size_t>(index)));
  if (!entry) throw std::bad_any_cast();
  return *entry;
}
