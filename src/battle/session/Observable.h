// A value that tells its listeners when it really changes:
//
//   unit.hp.OnValueChangedTo.Add([bar](int hp) { if (bar) bar->SetHP(hp); });
//   unit.hp.Set(120);
//
// The new value is there before the first listener hears of it. Setting it allocates nothing.
#pragma once

#include <functional>
#include <list>
#include <utility>

// Like a Signal, for what changes in every frame: it tells without copying its list.
template <typename... Arguments>
class ChangeListeners {
 public:
  // The number takes the listener off again.
  int Add(std::function<void(Arguments...)> listener) {
    entries_.push_back({++last_, true, std::move(listener)});
    return last_;
  }
  void Remove(int number) {
    for (Entry& entry : entries_) entry.isOn &= entry.number != number;
  }
  // Those that are added meanwhile hear of the next change.
  void operator()(Arguments... arguments) const {
    const int last = last_;
    for (const Entry& entry : entries_) {
      if (entry.isOn && entry.number <= last) entry.listener(arguments...);
    }
  }

 private:
  struct Entry {
    int number;
    bool isOn;
    std::function<void(Arguments...)> listener;
  };
  std::list<Entry> entries_;
  int last_ = 0;
};

template <typename T>
class Observable {
 public:
  const T& Value() const { return _value; }
  void Set(T value) {
    if (value == _value) return;
    const T old = std::exchange(_value, value);
    OnValueChanged();
    OnValueChangedTo(value);
    OnValueChangedFromTo(old, value);
  }

  // Told in this order.
  ChangeListeners<> OnValueChanged;
  ChangeListeners<T> OnValueChangedTo;
  ChangeListeners<T, T> OnValueChangedFromTo;

 private:
  T _value{};
};
