/*
 * Hands a named signal to each enabled listener on an object; a receiver answers with the first
 * reaction of that name.
 */
#include "engine/clips/SignalReceiver.h"

#include "engine/objects/Object.h"

REGISTER_COMPONENT(SignalReceiver);

void SignalListener::TellAll(Object& object, const std::string& name) {
  const std::vector<SignalListener*> found = object.GetAll<SignalListener>();
  // A reference turns null if an earlier listener's handler destroys its component, which is then
  // passed over.
  for (const auto& listener : std::vector<Ref<SignalListener>>(found.begin(), found.end())) {
    if (listener && listener->IsEnabled()) listener->OnSignal(name);
  }
}

EventList& SignalReceiver::ReactionTo(const std::string& name) {
  for (Reaction& reaction : reactions) {
    if (reaction.signal == name) return reaction.action;
  }
  return added_[name];
}

void SignalReceiver::OnSignal(const std::string& name) { ReactionTo(name).Invoke(GetObject()); }
