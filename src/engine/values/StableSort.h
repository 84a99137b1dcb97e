// Sorts a list and keeps equal entries in their order. Comparisons that contradict each other only
// make the order odd, and one that throws leaves the list as it was: rows are compared by widgets
// that may be gone.
#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

// The sorted order of so many entries, as their indices. `less` answers whether the first of two
// entries has to stand before the second.
std::vector<size_t> StableOrder(size_t count, const std::function<bool(size_t, size_t)>& less);

template <typename T, typename Less>
requires std::same_as < std::invoke_result_t<Less&, T&, T&>,
bool > void StableSort(std::vector<T>& list, Less less) {
  std::vector<size_t> order =
      StableOrder(list.size(), [&](size_t a, size_t b) { return less(list[a], list[b]); });
  std::vector<T> sorted;
  sorted.reserve(list.size());
  for (size_t index : order) sorted.push_back(std::move(list[index]));
  list = std::move(sorted);
}
