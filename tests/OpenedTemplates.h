// What the game has opened so far in this program, as "screens/UIGiftPanel". main.cpp hears it in
// the log, but not with SHOW_LOG.
#pragma once

#include <set>
#include <string>

struct OpenedTemplates {
  static inline std::set<std::string> names;
};
