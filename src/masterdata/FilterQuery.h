// What a list's filter lets through. Its texts are "RARE_3": a key, and one value chosen for it.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"

class FilterQuery {
 public:
  // Texts of another form are logged and left out.
  explicit FilterQuery(const std::vector<std::string>& filterList);

  // The value that a record has for a key; the chosen ones come with it.
  using Chosen = std::vector<int>;
  using GetCheckValue = std::function<int(std::string_view key, const Chosen& chosen)>;

  // Whether the record has one of the chosen values of some key; with `isIntersection` all of the
  // chosen values of all keys. Everything passes a filter in which nothing was chosen.
  bool CheckMatch(const GetCheckValue& value, bool isIntersection) const;

 private:
  OrderedMap<std::string, Chosen> matchList_;
};
