/*
 * Changes and runs a control's event, keeping authored operations and code's listeners apart so
 * that assignment copies only the former.
 */
#include "engine/objects/EventList.h"

#include "engine/objects/Object.h"

EventList& EventList::operator=(const EventList& other) {
  if (this == &other) return *this;
  authored_ = other.authored_;
  listeners_.Clear();
  return *this;
}

void EventList::Set(std::function<void()> listener) {
  Clear();
  Add(std::move(listener));
}

void EventList::Clear() {
  authored_ = {};
  listeners_.Clear();
}

void EventList::Invoke(Object& from, const Argument& value) const {
  // Taken before the authored operations run, since these may change the listeners.
  const auto listeners = listeners_.Present();
  authored_.Invoke(from, value);
  listeners.Tell([&] { return from.Path() + " (event)"; });
}
