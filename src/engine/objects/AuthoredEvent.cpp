/*
 * Carries out an event's calls in order, finding each component by its target or by a walk up from
 * the owner. A call whose component is missing is logged and skipped, and the rest still run.
 */
#include "engine/objects/AuthoredEvent.h"

#include "engine/Log.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Object.h"

void AuthoredEvent::Invoke(Object& from, const Argument& value) const {
  // An operation may destroy the owner; the Ref then reads none, and the later calls can still
  // check it.
  Ref<Object> owner = from;
  // A copy, because an operation may change the control that is telling it.
  for (const Call& call : std::vector<Call>(calls_)) {
    Component* component = nullptr;
    if (call.hasTarget) {
      component = call.target ? call.target->Get(*call.type) : nullptr;
    } else {
      for (Object* at = owner.Get(); at && !component; at = at->Parent()) {
        component = at->Get(*call.type);
      }
    }
    auto where = [&] {
      return (owner ? owner->Path() : "") + " calls " + std::string(call.type->Name()) + "." +
             std::string(call.operation->name);
    };
    if (!component) {
      LogWarning(where() + ", which is not there");
      continue;
    }
    FrameLoop::Guard(
        [&] { call.operation->call(*component, call.passesValue ? value : call.argument); }, where);
  }
}
