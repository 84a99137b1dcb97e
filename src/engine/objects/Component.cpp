/*
 * Passes a component's own switch on to its object, which starts or stops it as the hierarchy
 * allows.
 */
#include "engine/objects/Component.h"

#include "engine/objects/Object.h"

void Component::SetEnabled(bool enabled) {
  if (switchedOn_ == enabled) return;
  switchedOn_ = enabled;
  // Under a hidden object only the switch is kept; Activate reads it later.
  if (enabled && object_->IsActive()) {
    object_->Start(*this);
  } else if (!enabled) {
    object_->Stop(*this);
  }
}

bool Component::IsActive() const { return object_->IsActive(); }
void Component::SetActive(bool active) { object_->SetActive(active); }
