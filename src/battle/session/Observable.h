// A value that tells its listeners when it really changes:
//
//   unit.hp.OnValueChangedTo.Add([bar](int hp) { if (bar) bar->SetHP(hp); });
//   unit.hp.Set(120);
//
// The new value is there before the first listener hears of it. Setting it allocates nothing.
#pragma once

#include <utility>

#include "engine/values/Signal.h"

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
  Signal<> OnValueChanged;
  Signal<T> OnValueChangedTo;
  Signal<T, T> OnValueChangedFromTo;

 private:
  T _value{};
};
