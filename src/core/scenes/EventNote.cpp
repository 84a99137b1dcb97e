/*
 * Keeps one list of handlers for each kind of event, shared by the whole program. A listener
 * component adds itself to a list while it is enabled and passes what it hears to its authored
 * event.
 */
#include "core/scenes/EventNote.h"

#include <algorithm>

#include "core/scenes/EventNoteListener.h"
#include "engine/Singleton.h"

namespace EventNote {

namespace {
struct Registered {
  std::map<EventName, std::vector<EventHandler>> handlers;
};
auto& eventDictionary() { return Singleton<Registered>().handlers; }
}  // namespace

void EventHandler::operator()(const IEventData* data) const {
  // An ID of 0 skips the check, so such an object has to be removed before it dies.
  if (instanceID_ == 0 || Instance::IsAlive(instanceID_)) call_(object_, data);
}

void EventNote::RegisterEvent(EventName eventName, EventHandler eventHandler) {
  eventDictionary()[eventName].push_back(eventHandler);
}

void EventNote::RemoveEvent(EventName eventName, const EventHandler& eventHandler) {
  std::vector<EventHandler>& handlers = eventDictionary()[eventName];
  // Searched from the back: of A, B, A the last A goes and A, B stay. base() points one past the
  // found element, hence std::next.
  auto last = std::find(handlers.rbegin(), handlers.rend(), eventHandler);
  if (last != handlers.rend()) handlers.erase(std::next(last).base());
}

void EventNote::TriggerEvent(EventName eventName, const IEventData* eventData) {
  // Handlers may register and remove others, which counts from the next event on.
  std::vector<EventHandler> handlers = eventDictionary()[eventName];
  for (const EventHandler& handler : handlers) handler(eventData);
}

void EventNote::ClearAllEvent() { eventDictionary().clear(); }

void EventNoteListener::enabled() {
  EventNote::RegisterEvent(eventName, ::EventNote::Handler<&EventNoteListener::Forward>(this));
}

void EventNoteListener::disabled() {
  EventNote::RemoveEvent(eventName, ::EventNote::Handler<&EventNoteListener::Forward>(this));
}

void EventNoteListener::Forward(const IEventData* data) {
  // Held only during the call, as the data belongs to whoever triggered the event.
  data_ = data;
  TriggerEvent.Invoke(GetObject());
  data_ = nullptr;
}

REGISTER_COMPONENT(EventNoteListener);

}  // namespace EventNote
