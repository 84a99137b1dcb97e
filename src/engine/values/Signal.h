// Something that others may want to hear of. Listeners may add and remove listeners, themselves
// included, while they are being told.
#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

template <typename... Arguments>
class Signal {
 public:
  using Listener = std::function<void(Arguments...)>;

  // The number takes the listener off again.
  int Add(Listener listener) {
    listeners_.emplace_back(++last_, std::move(listener));
    return last_;
  }
  void Remove(int number) {
    std::erase_if(listeners_, [number](const auto& entry) { return entry.first == number; });
  }
  void Clear() { listeners_.clear(); }
  bool IsEmpty() const { return listeners_.empty(); }

  void operator()(Arguments... arguments) const {
    auto told = listeners_;
    for (const auto& [number, listener] : told) {
      bool isStillOn = std::any_of(listeners_.begin(), listeners_.end(),
                                   [n = number](const auto& entry) { return entry.first == n; });
      if (isStillOn) listener(arguments...);
    }
  }

 private:
  std::vector<std::pair<int, Listener>> listeners_;
  int last_ = 0;
};
