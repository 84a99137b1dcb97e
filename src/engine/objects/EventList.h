// What happens at a control's event: the operations that the screen's author named, then whatever
// code added. A copy of the control keeps only the authored ones.
#pragma once

#include <functional>

#include "engine/objects/AuthoredEvent.h"
#include "engine/values/Signal.h"

class EventList {
 public:
  EventList() = default;
  EventList(const EventList& other) : authored_(other.authored_) {}
  EventList& operator=(const EventList& other);

  // The number takes the listener off again.
  int Add(std::function<void()> listener) { return listeners_.Add(std::move(listener)); }
  void Remove(int number) { listeners_.Remove(number); }
  // In place of everything, the authored operations included.
  void Set(std::function<void()> listener);
  void Clear();
  bool IsEmpty() const { return authored_.IsEmpty() && listeners_.IsEmpty(); }

  // `from` is the control's object, `value` what an operation gets for $value.
  void Invoke(Object& from, const Argument& value = {}) const;

 private:
  friend struct ValueTraits<EventList>;
  AuthoredEvent authored_;
  Signal<> listeners_;
};

template <>
struct ValueTraits<EventList> {
  using Authored = ValueTraits<AuthoredEvent>;
  static bool Read(EventList& list, JsonCursor& json) {
    return Authored::Read(list.authored_, json);
  }
  static void Write(const EventList& list, std::string& json) {
    Authored::Write(list.authored_, json);
  }
  static void Redirect(EventList& list, const CopyMap& copies) {
    Authored::Redirect(list.authored_, copies);
  }
};
