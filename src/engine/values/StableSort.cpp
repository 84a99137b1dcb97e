#include "engine/values/StableSort.h"

#include <algorithm>
#include <iterator>
#include <numeric>

namespace {
using Order = std::vector<size_t>;

// Merges two neighbouring sorted stretches. An entry of the second one overtakes only those that it
// has to stand before.
void Merge(Order::const_iterator first, Order::const_iterator middle, Order::const_iterator last,
           Order::iterator out, const std::function<bool(size_t, size_t)>& less) {
  auto second = middle;
  // Lists are mostly sorted already when they are sorted again.
  bool inOrder = second == last || !less(*second, *std::prev(middle));
  while (!inOrder && first != middle && second != last) {
    *out++ = less(*second, *first) ? *second++ : *first++;
  }
  std::copy(second, last, std::copy(first, middle, out));
}
}  // namespace

std::vector<size_t> StableOrder(size_t count, const std::function<bool(size_t, size_t)>& less) {
  Order order(count), merged(count);
  std::iota(order.begin(), order.end(), size_t{0});
  for (size_t width = 1; width < count; width *= 2) {
    for (size_t start = 0; start < count; start += 2 * width) {
      auto first = order.cbegin() + start;
      auto middle = order.cbegin() + std::min(start + width, count);
      auto last = order.cbegin() + std::min(start + 2 * width, count);
      Merge(first, middle, last, merged.begin() + start, less);
    }
    order.swap(merged);
  }
  return order;
}
