// Something that others may want to hear of, and the one kind of listener that there is:
//
//   scroll.onStoppedMoving = [this] { Load(); };            in place of whoever listened
//   const int number = player.onEnd.Add([] { ... });        besides the others
//
// While they are told, listeners may add and take off listeners, themselves included, or end the
// signal with all that it belongs to. Whoever is taken off by then is told no more, and whoever is
// new hears of the next time. What one throws is logged, and the next is told all the same.
// Telling allocates nothing.
#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/loop/FrameLoop.h"

template <typename... Arguments>
class Signal {
  struct Entry;

 public:
  using Listener = std::function<void(Arguments...)>;

  Signal() = default;
  Signal(Signal&& other) noexcept { *this = std::move(other); }
  Signal& operator=(Signal&& other) noexcept {
    Clear();
    first_ = std::exchange(other.first_, nullptr);
    last_ = other.last_;
    return *this;
  }
  ~Signal() { Clear(); }

  // The number takes the listener off again.
  int Add(Listener listener) {
    std::shared_ptr<Entry>* end = &first_;
    while (*end) end = &(*end)->next;
    *end = std::make_shared<Entry>(++last_, std::move(listener));
    return last_;
  }
  void Remove(int number) {
    for (std::shared_ptr<Entry>* at = &first_; *at; at = &(*at)->next) {
      if ((*at)->number == number) return TakeOff(*at);
    }
  }
  void Clear() {
    while (first_) TakeOff(first_);
  }
  // The only listener from now on; an empty function leaves none.
  Signal& operator=(Listener listener) {
    Clear();
    if (listener) Add(std::move(listener));
    return *this;
  }
  bool IsEmpty() const { return !first_; }
  explicit operator bool() const { return !IsEmpty(); }

  // False when one of them threw.
  bool operator()(Arguments... arguments) const {
    return Tell([] { return "a listener"; }, arguments...);
  }
  // The same; the log says `where` it was.
  template <typename Where>
  bool Tell(const Where& where, Arguments... arguments) const {
    return Present().Tell(where, arguments...);
  }

  // Whoever listens now, for telling them after something else that may change or end the signal.
  class Round {
   public:
    template <typename Where>
    bool Tell(const Where& where, Arguments... arguments) const {
      bool isFine = true;
      for (std::shared_ptr<Entry> entry = first_; entry && entry->number <= last_;) {
        if (entry->isOn)
          isFine = FrameLoop::Guard([&] { entry->listener(arguments...); }, where) && isFine;
        entry = std::shared_ptr<Entry>(entry->next);
      }
      return isFine;
    }

   private:
    friend class Signal;
    Round(std::shared_ptr<Entry> first, int last) : first_(std::move(first)), last_(last) {}
    const std::shared_ptr<Entry> first_;
    const int last_;
  };
  Round Present() const { return {first_, last_}; }

 private:
  // One that was taken off still leads to those behind it, for whoever is telling them.
  struct Entry {
    int number;
    Listener listener;
    bool isOn = true;
    std::shared_ptr<Entry> next = nullptr;

    // Those that only this one holds go one after the other, not inside each other.
    ~Entry() {
      while (next && next.use_count() == 1) next = std::shared_ptr<Entry>(std::move(next->next));
    }
  };
  static void TakeOff(std::shared_ptr<Entry>& place) {
    const std::shared_ptr<Entry> entry = place;
    entry->isOn = false;
    place = entry->next;
  }

  std::shared_ptr<Entry> first_;
  int last_ = 0;
};
