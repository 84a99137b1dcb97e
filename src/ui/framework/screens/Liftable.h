// What keeps sorting orders of its own for things that it draws later or elsewhere: a character
// display, the lines of a map, a campaign's background. A screen that is opened above another one
// is lifted with everything in it; panels and renderers are known to it already.
#pragma once

#include <vector>

class Liftable {
 public:
  virtual ~Liftable() = default;
  virtual std::vector<int> SortingOrders() const = 0;
  // As many, in the same order.
  virtual void SetSortingOrders(const std::vector<int>& orders) = 0;
};
