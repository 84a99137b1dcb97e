// Calls what the screen's author wants when one kind of event comes, as long as it is enabled.
// Source: EventNote.cpp
#pragma once

#include "core/scenes/EventNote.h"
#include "engine/objects/AuthoredEvent.h"
#include "engine/objects/ComponentType.h"

namespace EventNote {

class EventNoteListener : public Component {
 public:
  void enabled() override;
  void disabled() override;

  // What the present event carries, for the operations it calls; null outside of them.
  const IEventData* Data() const { return data_; }

  EventName eventName = EventName::EquipmentLockChange;
  AuthoredEvent TriggerEvent;

 private:
  void Forward(const IEventData* data);
  const IEventData* data_ = nullptr;

  FIELDS(EventNoteListener, Component, eventName, TriggerEvent)
};

}  // namespace EventNote
