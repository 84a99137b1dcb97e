// Does something when its scope is left, also when that is a routine which is stopped halfway:
//
//   const AtEnd hide([panel] { SetShown(panel, false); });
#pragma once

#include <functional>
#include <utility>

class AtEnd {
 public:
  explicit AtEnd(std::function<void()> action) : action_(std::move(action)) {}
  ~AtEnd() { action_(); }
  AtEnd(const AtEnd&) = delete;

 private:
  std::function<void()> action_;
};
