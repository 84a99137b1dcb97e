/*
 * Calls the callback given to Setup when the object is disabled; without one nothing happens.
 */
#include "core/components/ActionWhenDisable.h"

REGISTER_COMPONENT(ActionWhenDisable);

void ActionWhenDisable::disabled() {
  if (callback_) callback_(GetObject());
}
