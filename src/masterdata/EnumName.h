// The names of an enumeration's values, for the log.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

// The number for a value without a name.
template <typename Enum, size_t kCount>
std::string NameOf(const std::pair<Enum, std::string_view> (&names)[kCount], Enum value) {
  auto found = std::find_if(std::begin(names), std::end(names),
                            [value](const auto& name) { return name.first == value; });
  return found == std::end(names) ? std::to_string(static_cast<int>(value))
                                  : std::string(found->second);
}
