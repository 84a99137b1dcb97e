#pragma once

#include <string>
#include <string_view>

// Each `what` in the text becomes `by`, which is not searched again. Nothing happens when `what` is
// empty.
inline std::string ReplaceAll(std::string text, std::string_view what, std::string_view by) {
  if (what.empty()) return text;
  for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += by.size()) {
    text.replace(at, what.size(), by);
  }
  return text;
}
