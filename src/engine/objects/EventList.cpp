#include "engine/objects/EventList.h"

#include "engine/loop/FrameLoop.h"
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
  // Taken first: what is called may end the control that holds this list.
  const Signal<> listeners = listeners_;
  authored_.Invoke(from, value);
  FrameLoop::Guard([&] { listeners(); }, [&] { return from.Path() + " (event)"; });
}
