// Orders rows by the names of their objects, and texts alike: whole numbers by value, all else as
// text.
#pragma once

#include <string_view>

#include "engine/objects/Object.h"
#include "engine/values/NameOrder.h"

struct NumericNameOrder {
  int direction;  // 1 or -1

  int operator()(std::string_view a, std::string_view b) const {
    return direction * CompareNames(a, b);
  }
  int operator()(const Object& a, const Object& b) const { return (*this)(a.Name(), b.Name()); }
};
