/*
 * Takes over the enabled state of the receiver beside it, switches that receiver off, and calls it
 * directly for signals whose reaction had a non-empty action.
 */
#include "ui/display/artwork/SignalReceiverProxy.h"

#include "engine/objects/Object.h"

REGISTER_COMPONENT(SignalReceiverProxy);

void SignalReceiverProxy::created() {
  sr = GetComponent<SignalReceiver>();
  if (!sr) return;
  SetEnabled(sr->IsEnabled());
  sr->SetEnabled(false);
  for (const SignalReceiver::Reaction& reaction : sr->reactions) {
    if (!reaction.action.IsEmpty()) names_.insert(reaction.signal);
  }
}

void SignalReceiverProxy::OnSignal(const std::string& name) {
  if (sr && names_.contains(name)) sr->OnSignal(name);
}
